import { reaction } from 'mobx'

import { isSessionEnd, kelvoraAPI, logFailure } from '@/api'
import { observeFields } from '@/state'

import type { FileOwner } from './fileRecords'
import { type NewUpload, UploadItem } from './UploadItem'

export interface Uploader {
  /** The store of the account that is at work; null while nobody is signed in. */
  readonly account: FileOwner
  getApiToken(): string | null
}

/** The files of the whole app on their way, one after the other. Each waits for the account that it belongs to. */
export class UploadStore {
  uploads: readonly UploadItem[] = []
  /** The connection in which one is being sent. */
  private running: number | null = null
  private readonly uploader: Uploader

  constructor(uploader: Uploader) {
    this.uploader = uploader
    observeFields(this, { except: ['uploader'] })
  }

  get account() {
    return this.uploader.account
  }

  /** In the place of an upload that has the same id, or behind all others. */
  queueUpload(upload: NewUpload) {
    const item = new UploadItem(upload, this.account)
    const former = this.findUploadById(upload.uploadId)
    this.uploads = former ? this.uploads.map((known) => (known === former ? item : known)) : [...this.uploads, item]
    former?.cancelHandle()
    // The copy doesn't wait for its turn to be sent. Whoever needs it learns of a failure.
    item.keep().catch(() => {})
    this.goOn()
    return item
  }

  retryUploadById(uploadId: string) {
    this.findUploadById(uploadId)?.wait()
    this.goOn()
  }

  keepOnDeviceById(uploadId: string) {
    this.findUploadById(uploadId)?.keepOnDevice()
    this.goOn()
  }

  /** Takes it off the list. If it's being sent, the next one waits for its end. */
  cancelUploadById(uploadId: string) {
    const item = this.findUploadById(uploadId)
    if (!item) return
    this.uploads = this.uploads.filter((known) => known !== item)
    item.cancelHandle()
  }

  findUploadById(uploadId: string) {
    return this.uploads.find((item) => item.uploadId === uploadId)
  }

  /** Whoever signs in again finds their form as it was, and its files go on. Ends when the returned function is called. */
  start() {
    return reaction(
      () => this.account?.id,
      () => {
        for (const item of this.uploads) if (this.isOwn(item) && isSessionEnd(item.failure)) item.wait()
        this.goOn()
      },
    )
  }

  private isOwn({ owner }: UploadItem) {
    return owner !== null && owner.id === this.account?.id
  }

  private goOn() {
    for (const item of this.uploads) if (item.isOfflineEntry && item.status === 'waiting') void this.keep(item)
    void this.sendNext()
  }

  private async keep(item: UploadItem) {
    item.start()
    try {
      await item.keep()
      if (!item.stored) item.finish(null)
    } catch (error) {
      logFailure('[UPLOADS]', error)
      item.fail(error)
    }
  }

  private async sendNext() {
    const isNext = (item: UploadItem) => item.status === 'waiting' && !item.isOfflineEntry && this.isOwn(item)
    const item = this.uploads.find(isNext)
    const { connection } = kelvoraAPI
    if (this.running === connection || !item) return
    // It may be wanted on the device by now.
    const isMeant = () => item.status === 'uploading' && !item.isOfflineEntry
    this.setRunning(connection)
    item.start()
    try {
      const stored = await item.send({
        apiToken: this.uploader.getApiToken(),
        processorkey: item.processorkey,
        statusCallback: (percent) => item.setProgress(percent),
        cancelHandle(cancel) {
          item.cancelHandle = cancel
        },
      })
      if (isMeant()) item.finish(stored)
    } catch (error) {
      logFailure('[UPLOADS]', error)
      if (isMeant()) {
        if (connection === kelvoraAPI.connection && this.isOwn(item)) item.fail(error)
        // Its session has ended under it.
        else item.wait()
      }
    }
    if (this.running === connection) this.setRunning(null)
    void this.sendNext()
  }

  private setRunning(connection: number | null) {
    this.running = connection
  }
}
