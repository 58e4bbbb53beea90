import { logFailure, withApiToken } from '@/api'
import { cacheFile, deleteFile, filePair, getFileInfo, getFileUrlByIdandEventId, hasFile } from '@/files'
import { askServer } from '../askServer'
import type { OfflineStore } from '../OfflineStore'
import type { FetchedDatabase } from './CopySource'
import type { KeptForms } from './KeptForms'

/** Copies of the files that database records hold. They arrive one after the other, behind everything else. */
export class FileCopies {
  private last: Promise<unknown> = Promise.resolve()
  private readonly kept: KeptForms
  private readonly offline: OfflineStore

  constructor(kept: KeptForms, offline: OfflineStore) {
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
    const copy = this.kept.settings?.offlineFiles[pair]
    if (!token || (copy && (await hasFile(getFileInfo(copy).filePath)))) return
    const { id, fileFullName } = getFileInfo(pair)
    const address = await askServer(this.offline, getFileUrlByIdandEventId(id, databaseId))
    if (!isOpen()) return
    const path = await cacheFile({ fileName: fileFullName, fileUrl: withApiToken(address, token) })
    if (!path) return
    if (isOpen())
      this.kept.change({ offlineFiles: { ...this.kept.settings?.offlineFiles, [pair]: filePair(id, path) } })
    else await deleteFile(path)
  }
}
