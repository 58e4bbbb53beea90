import { reaction } from 'mobx'

import { isSessionEnd, logFailure } from '@/api'
import { observeFields } from '@/state'

import { cacheFile, deleteFile } from './cachedCopies'
import { type StoredFile, uploadFormFile } from './uploadFormFile'
import { type NewUpload, UploadItem } from './UploadItem'

export interface Uploader {
  /** The account that is at work; null while nobody is signed in. */
  readonly accountId: number | null
  getApiToken(): string | null
}

/** The last of the temporary ids that files have until the server gives them one. */
const LAST_TEMPORARY_ID = 999_999

/** The files of the whole app on their way, one after the other. Each belongs to the account that began it. */
export class UploadStore {
  uploads: readonly UploadItem[] = []
  private running: UploadItem | null = null
  private readonly uploader: Uploader

  constructor(uploader: Uploader) {
    this.uploader = uploader
    observeFields(this, { except: ['uploader'] })
  }

  /** In the place of an upload that has the same id, or behind all others. */
  queueUpload(upload: NewUpload) {
    const item = new UploadItem(upload, this.uploader.accountId)
    const former = this.findUploadById(upload.uploadId)
    this.uploads = former ? this.uploads.map((known) => (known === former ? item : known)) : [...this.uploads, item]
    former?.cancelHandle()
    void this.sendNext()
    return item
  }

  retryUploadById(uploadId: string) {
    this.findUploadById(uploadId)?.wait()
    void this.sendNext()
  }

  keepOnDeviceById(uploadId: string) {
    this.findUploadById(uploadId)?.keepOnDevice()
    void this.sendNext()
  }

  /** Stops it, too, and takes a finished one off the list. */
  cancelUploadById(uploadId: string) {
    const item = this.findUploadById(uploadId)
    if (!item) return
    this.uploads = this.uploads.filter((known) => known !== item)
    item.cancelHandle()
  }

  findUploadById(uploadId: string) {
    return this.uploads.find((item) => item.uploadId === uploadId)
  }

  /**
   * Whoever signs in again finds their form as it was, and its files go on. Anybody else gets none of them. Ends when the
   * returned function is called.
   */
  start() {
    return reaction(
      () => this.uploader.accountId,
      (accountId) => accountId !== null && this.goOn(accountId),
    )
  }

  private goOn(accountId: number) {
    for (const item of this.uploads) {
      if (item.accountId !== accountId) this.cancelUploadById(item.uploadId)
      else if (isSessionEnd(item.failure)) item.wait()
    }
    void this.sendNext()
  }

  private async sendNext() {
    const item = this.uploads.find(({ status }) => status === 'waiting')
    if (this.running || !item || item.accountId !== this.uploader.accountId) return
    this.setRunning(item)
    item.start()
    try {
      const stored = await (item.isOfflineEntry ? this.keep(item) : this.send(item))
      // It may be wanted in the other place by now, and waits for that.
      if (item.status === 'uploading') item.finish(stored)
    } catch (error) {
      logFailure('[UPLOADS]', error)
      if (this.uploader.accountId === null) item.wait()
      else if (item.status === 'uploading') item.fail(error)
    }
    this.setRunning(null)
    void this.sendNext()
  }

  private send(item: UploadItem) {
    return uploadFormFile(item, {
      apiToken: this.uploader.getApiToken(),
      processorkey: item.processorkey,
      statusCallback: (percent) => item.setProgress(percent),
      cancelHandle(cancel) {
        item.cancelHandle = cancel
      },
    })
  }

  private async keep(item: UploadItem): Promise<StoredFile> {
    const path = await cacheFile({
      fileName: item.fileName,
      fileUrl: item.filePath,
      onProgress: (percent) => item.setProgress(percent),
    })
    if (!path) throw new Error('The file could not be copied')
    if (!this.uploads.includes(item)) {
      await deleteFile(path)
      throw new Error('The file is no longer wanted')
    }
    return { id: Math.floor(Math.random() * LAST_TEMPORARY_ID) + 1, name: item.fileName, url: path }
  }

  private setRunning(item: UploadItem | null) {
    this.running = item
  }
}
