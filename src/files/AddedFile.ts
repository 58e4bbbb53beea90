import { logFailure } from '@/api'
import { i18n } from '@/i18n'
import { type PickedFile, pickers } from '@/platform/pickers'
import type { StoredFile } from '@/storage'

import { cacheFile, hasFile, placeForCopy } from './cachedCopies'
import { type FileOwner, recordFile, storedFileOf } from './fileRecords'
import { filePair, getFileInfo } from './fileValue'
import { type LocalFile, uploadFormFile, type UploadOptions } from './uploadFormFile'

/** The last of the temporary ids that files have until the server gives them one. */
const LAST_TEMPORARY_ID = 999_999

/** The file is neither on this device nor, as far as is known here, on the server. */
export class FileMissing extends Error {
  override name = 'FileMissing'
}

/** The device couldn't copy a file that was picked. */
export class FileNotKept extends Error {
  override name = 'FileNotKept'
}

/**
 * A file that somebody has added. From the pick on it goes by one name, whoever holds it: the pair of a temporary id and
 * the path of its copy. Its record tells what has become of it, and outlives screens, sessions and the app.
 */
export class AddedFile implements LocalFile {
  readonly pair: string
  readonly owner: FileOwner
  readonly fileName: string
  readonly filePath: string
  readonly fileType: string
  private readonly pickedPath: string | undefined
  private copying: Promise<void> | undefined

  constructor(owner: FileOwner, pair: string, picked?: Pick<PickedFile, 'path' | 'type'>) {
    const { fileFullName, filePath, fileType } = getFileInfo(pair)
    this.pair = pair
    this.owner = owner
    this.fileName = fileFullName
    this.filePath = filePath
    this.fileType = picked?.type || fileType
    this.pickedPath = picked?.path
  }

  static pick(owner: FileOwner, picked: Pick<PickedFile, 'name' | 'path' | 'type'>) {
    const pair = filePair(Math.floor(Math.random() * LAST_TEMPORARY_ID) + 1, placeForCopy(picked.name))
    return new AddedFile(owner, pair, picked)
  }

  /** Copies what was picked: it can be gone with the app, and so can the right to read it. Rejects when it's nowhere. */
  keep() {
    this.copying ??= this.copy().catch((error: unknown) => {
      this.copying = undefined
      throw error
    })
    return this.copying
  }

  /** The one way to the server for whatever an entry names. What has arrived before isn't sent again. */
  send(options: UploadOptions): Promise<StoredFile> {
    return uploadFormFile(this, {
      ...options,
      prepare: () => this.keep(),
      findStored: () => storedFileOf(this.owner, this.pair),
      // Before anybody hears of it: the app may end at any moment.
      noteStored: (stored) => recordFile(this.owner, this.pair, stored),
    })
  }

  private async copy() {
    const { fileName, filePath, owner, pair, pickedPath } = this
    if (storedFileOf(owner, pair) || (filePath && (await hasFile(filePath)))) return
    if (pickedPath === undefined) throw new FileMissing(i18n.t('errors.file-missing', { fileName }))
    // Before there is a copy: if the app ended now, nobody would ever delete it.
    const isRecorded = recordFile(owner, pair, null)
    if (!(await cacheFile({ fileName, fileUrl: pickedPath, path: filePath }))) throw new FileNotKept()
    // A device that is almost full refuses a write now and then.
    if (isRecorded === false) recordFile(owner, pair, null)
    pickers.release(pickedPath).catch((error: unknown) => logFailure('[FILES] What was picked is still here', error))
  }
}
