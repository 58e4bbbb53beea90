import { isSessionEnd } from '@/api'
import { i18n } from '@/i18n'
import { observeFields } from '@/state'
import type { StoredFile } from '@/storage'

import { type AddedFile, FileMissing, FileNotKept } from './AddedFile'
import type { FileOwner } from './fileRecords'
import { type ProcessorKey, uploadFormFile, type UploadOptions } from './uploadFormFile'

/** How often a file is tried before the user had better pick it again. */
const ATTEMPTS = 3

export interface NewUpload {
  uploadId: string
  fileName: string
  /** As a picker gives it. Whoever has picked the file releases it. */
  filePath: string
  fileType?: string | undefined
  processorkey?: ProcessorKey
  /** Of an entry: it has a copy and a record on this device. */
  added?: AddedFile
  /** The file belongs to an entry that waits on this device, and waits with it. */
  isOfflineEntry?: boolean
  /** Why it can't be sent at all. It is shown until the user takes it away. */
  refusal?: string | undefined
}

export type UploadStatus = 'waiting' | 'uploading' | 'done' | 'failed'

/** One file on its way. */
export class UploadItem {
  readonly uploadId: string
  /** In whose name it is sent. */
  readonly owner: FileOwner
  readonly fileName: string
  readonly filePath: string
  readonly fileType: string
  readonly processorkey: ProcessorKey | undefined
  isOfflineEntry: boolean
  status: UploadStatus = 'waiting'
  /** In whole percent. */
  progress = 0
  canRetry = true
  errorMessage = ''
  failure: unknown = null
  /** Once the server has it. */
  stored: StoredFile | null = null
  cancelHandle = () => {}
  private readonly added: AddedFile | undefined
  private readonly isRefused: boolean
  private uploadAttempts = 0

  constructor({ uploadId, fileName, filePath, refusal, added, ...upload }: NewUpload, owner: FileOwner) {
    this.uploadId = uploadId
    this.owner = added?.owner ?? owner
    this.fileName = fileName
    this.filePath = filePath
    this.fileType = upload.fileType ?? 'application/octet-stream'
    this.processorkey = upload.processorkey
    this.added = added
    this.isOfflineEntry = upload.isOfflineEntry ?? false
    this.isRefused = Boolean(refusal)
    if (refusal) {
      this.status = 'failed'
      this.errorMessage = refusal
      this.canRetry = false
    }
    observeFields(this, { except: ['added', 'cancelHandle', 'uploadAttempts', 'isRefused'] })
  }

  get isUnderWay() {
    return this.status === 'waiting' || this.status === 'uploading'
  }

  wait() {
    this.status = 'waiting'
    this.failure = null
    this.errorMessage = ''
    this.progress = 0
  }

  /** The entry is to wait on this device after all, and the file with it. */
  keepOnDevice() {
    if (this.isOfflineEntry || this.isRefused || this.stored) return
    this.isOfflineEntry = true
    this.wait()
    this.cancelHandle()
  }

  start() {
    this.status = 'uploading'
    this.uploadAttempts += 1
  }

  /** Rejects unless there is a copy on this device. */
  async keep() {
    if (!this.isRefused) await this.added?.keep()
  }

  send(options: UploadOptions) {
    return this.added ? this.added.send(options) : uploadFormFile(this, options)
  }

  setProgress(percent: number) {
    this.progress = percent
  }

  /** What waits on the device is done without the server. */
  finish(stored: StoredFile | null) {
    this.status = 'done'
    this.stored = stored
  }

  fail(failure: unknown) {
    this.status = 'failed'
    this.failure = failure
    if (isSessionEnd(failure)) {
      // It goes by itself after the next sign-in.
      this.uploadAttempts -= 1
      this.errorMessage = i18n.t('components.form.file-upload-field.signed-out')
      return
    }
    if (failure instanceof FileMissing) {
      this.canRetry = false
      this.errorMessage = failure.message
      return
    }
    if (this.uploadAttempts >= ATTEMPTS) this.canRetry = false
    const first = failure instanceof FileNotKept ? 'not-kept' : 'connection-dropped'
    this.errorMessage = i18n.t(`components.form.file-upload-field.${this.canRetry ? first : 'remove-and-retry'}`)
  }
}
