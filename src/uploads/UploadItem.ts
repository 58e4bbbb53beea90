import { makeAutoObservable, observableRef } from 'mobx'

import type { ProcessorKey, StoredFile } from '@/files'
import { i18n } from '@/i18n'

/** How often a file is tried before the user had better pick it again. */
const ATTEMPTS = 3

export interface NewUpload {
  uploadId: string
  fileName: string
  /** As a picker gives it. Whoever has picked the file releases it. */
  filePath: string
  fileType?: string | undefined
  processorkey?: ProcessorKey
  /** The file belongs to an entry that waits on this device, and waits with it. */
  isOfflineEntry?: boolean
  /** Why it can't be sent at all. It is shown until the user takes it away. */
  refusal?: string | undefined
}

export type UploadStatus = 'waiting' | 'uploading' | 'done' | 'failed'

/** One file on its way. */
export class UploadItem {
  readonly uploadId: string
  readonly fileName: string
  readonly filePath: string
  readonly fileType: string
  readonly processorkey: ProcessorKey | undefined
  readonly isOfflineEntry: boolean
  status: UploadStatus = 'waiting'
  /** In whole percent. */
  progress = 0
  canRetry = true
  errorMessage = ''
  /** Once it is done. Of a file that waits on this device, the id is a temporary one and the address a path. */
  stored: StoredFile | null = null
  cancelHandle = () => {}
  private uploadAttempts = 0

  constructor({ uploadId, fileName, filePath, refusal, ...upload }: NewUpload) {
    this.uploadId = uploadId
    this.fileName = fileName
    this.filePath = filePath
    this.fileType = upload.fileType ?? 'application/octet-stream'
    this.processorkey = upload.processorkey
    this.isOfflineEntry = upload.isOfflineEntry ?? false
    if (refusal) {
      this.status = 'failed'
      this.errorMessage = refusal
      this.canRetry = false
    }
    makeAutoObservable<this, 'uploadAttempts'>(this, {
      stored: observableRef,
      cancelHandle: false,
      uploadAttempts: false,
    })
  }

  get isUnderWay() {
    return this.status === 'waiting' || this.status === 'uploading'
  }

  wait() {
    this.status = 'waiting'
    this.progress = 0
  }

  start() {
    this.status = 'uploading'
    this.uploadAttempts += 1
  }

  setProgress(percent: number) {
    this.progress = percent
  }

  finish(stored: StoredFile) {
    this.status = 'done'
    this.stored = stored
  }

  fail() {
    this.status = 'failed'
    if (this.uploadAttempts >= ATTEMPTS) this.canRetry = false
    this.errorMessage = i18n.t(
      this.canRetry
        ? 'components.form.file-upload-field.connection-dropped'
        : 'components.form.file-upload-field.remove-and-retry',
    )
  }
}
