/*
 * Queues the files of freshly fetched databases and stores them on the device under the account's
 * settings. Adding databases only appends to one promise chain, so the caller doesn't wait. Each
 * link checks, when its turn comes, that the same account is open and downloading is allowed.
 */
import { logFailure, withApiToken } from '@/api'
import { cacheFile, deleteFile, filePair, getFileInfo, getFileUrlByIdandEventId, hasFile } from '@/files'
import { askServer } from '../askServer'
import type { CurrentStorage } from '@/storage'
import type { OfflineStore } from '../OfflineStore'
import type { FetchedDatabase } from './CopySource'
import type { KeptForms } from './KeptForms'

/** Copies of the files that database records hold. They arrive one after the other, behind everything else. */
export class FileCopies {
  /**
   * The end of the chain. Every link catches its own failure, so one lost file doesn't stop those
   * behind it.
   */
  private last: Promise<unknown> = Promise.resolve()
  private readonly current: CurrentStorage
  private readonly kept: KeptForms
  private readonly offline: OfflineStore

  constructor(current: CurrentStorage, kept: KeptForms, offline: OfflineStore) {
    this.current = current
    this.kept = kept
    this.offline = offline
  }

  add(databases: readonly FetchedDatabase[]) {
    const isOpen = this.kept.whileOpen()
    for (const { copy, filePairs } of databases) {
      for (const pair of filePairs) {
        this.last = this.last
          // One that is left out now is looked for again at the next refresh.
          .then(() => (isOpen() && this.offline.mayDownload ? this.keep(pair, copy.id, isOpen) : undefined))
          .catch((error: unknown) => logFailure('[OFFLINE] A file of a database', error))
      }
    }
  }

  private async keep(pair: string, databaseId: number, isOpen: () => boolean) {
    const token = this.offline.getApiToken()
    const copy = this.current.kept?.offlineFiles[pair]
    // An entry in the settings isn't enough: if its file has gone from the device, it is fetched
    // again.
    if (!token || (copy && (await hasFile(getFileInfo(copy).filePath)))) return
    const { id, fileFullName } = getFileInfo(pair)
    const address = await askServer(this.offline, getFileUrlByIdandEventId(id, databaseId))
    if (!isOpen()) return
    const path = await cacheFile({ fileName: fileFullName, fileUrl: withApiToken(address, token) })
    if (!path) return
    // The account may have closed during the download. No entry would then point to the file, so
    // it is deleted.
    if (isOpen())
      this.current.keep({ offlineFiles: { ...this.current.kept?.offlineFiles, [pair]: filePair(id, path) } })
    else await deleteFile(path)
  }
}
