import { isSessionEnd } from '@/api'
import { i18n } from '@/i18n'
import { observeFields } from '@/state'

import type { ProcessorKey, StoredFile } from './uploadFormFile'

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
  readonly accountId: number | null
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
  /** Once it is done. Of a file that waits on this device, the id is a temporary one and the address a path. */
  stored: StoredFile | null = null
  cancelHandle = () => {}
  private readonly isRefused: boolean
  private uploadAttempts = 0

  constructor({ uploadId, fileName, filePath, refusal, ...upload }: NewUpload, accountId: number | null) {
    this.uploadId = uploadId
    this.accountId = accountId
    this.fileName = fileName
    this.filePath = filePath
    this.fileType = upload.fileType ?? 'application/octet-stream'
    this.processorkey = upload.processorkey
    this.isOfflineEntry = upload.isOfflineEntry ?? false
    this.isRefused = Boolean(refusal)
    if (refusal) {
      this.status = 'failed'
      this.errorMessage = refusal
      this.canRetry = false
    }
    observeFields(this, { except: ['cancelHandle', 'uploadAttempts', 'isRefused'] })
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

  setProgress(percent: number) {
    this.progress = percent
  }

  finish(stored: StoredFile) {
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
    if (this.uploadAttempts >= ATTEMPTS) this.canRetry = false
    const first = this.isOfflineEntry ? 'not-kept' : 'connection-dropped'
    this.errorMessage = i18n.t(`components.form.file-upload-field.${this.canRetry ? first : 'remove-and-retry'}`)
  }
}
