import {
  appFailure,
  IFileUploadService,
  inTime,
  kelvoraAPI,
  PATIENCE,
  uploadFile,
  type UploadStatusReply,
  withHttps,
} from '@/api'
import type { StoredFile } from '@/storage'

/** How the server treats an uploaded file. */
export const PROCESSOR_KEYS = {
  KEY_CSV: 'csv-key',
  KEY_PLAIN_TEXT: 'plain-text-key',
  KEY_IMAGE: 'image-key',
  KEY_DOCUMENT: 'document-key',
  KEY_MOTION: 'motion-key',
  KEY_AVATAR: 'avatar-key',
  KEY_MESSAGE_ATTACHMENT: 'message-attachment-key',
  KEY_HRM_TOLVANE_FILE: 'hrm-tolvane-file-key',
  KEY_SRM_TOLVANE_FILE: 'srm-tolvane-file-key',
  KEY_TIMESERIES: 'time-series',
  KEY_STREAMING_CSV: 'streaming-csv',
} as const

export type ProcessorKey = (typeof PROCESSOR_KEYS)[keyof typeof PROCESSOR_KEYS]

export interface LocalFile {
  fileName: string
  filePath: string
  /** Of its content, as "image/jpeg". */
  fileType: string
}

export interface UploadOptions {
  /** The user's, for version 1 of the server's interface. */
  apiToken: string | null
  processorkey?: ProcessorKey | undefined
  /** Gets whole percent. */
  statusCallback?: (percent: number) => void
  /** Gets, at once, what to call when nobody wants the upload any more. */
  cancelHandle?: (cancel: () => void) => void
  /** What has to be done before the file can be sent. The server has time for others meanwhile. */
  prepare?: () => Promise<void>
  /** Asked when its turn has come: the server may have got the file meanwhile. */
  findStored?: () => StoredFile | undefined
  /** Hears first of what the server has made of it. */
  noteStored?: (stored: StoredFile) => void
}

/** How long the server may take with a file that it has got, and how often it is asked. */
const PROCESSING_TIME = 60_000
const STATUS_PAUSE = 500
/** A line can die without a word. After so many silent checks the upload gives up, and the next one gets its turn. */
const SILENCE_CHECK = 10_000
const SILENT_CHECKS = 12
/** For an upload that nobody waits for. */
const FEWEST_SILENT_CHECKS = 2

/** The server has one upload status for each session, so there is one upload at a time in it, whoever asks for it. */
let last: { connection: number; upload: Promise<unknown> } = { connection: -1, upload: Promise.resolve() }

/** Sends a file. Rejects with a `RequestError` unless the server says that it has it. */
export async function uploadFormFile(file: LocalFile, options: UploadOptions): Promise<StoredFile> {
  const { connection } = kelvoraAPI
  const upload = new FileUpload(file, options, connection)
  options.cancelHandle?.(() => upload.cancel())
  await upload.prepare()
  const result = (connection === last.connection ? last.upload : Promise.resolve()).then(() => upload.run())
  last = { connection, upload: result.catch(() => {}) }
  return result
}

class FileUpload {
  private isCancelled = false
  private stopPreparing = () => {}
  /** In percent. */
  private sent = 0
  private readonly file: LocalFile
  private readonly options: UploadOptions
  /** The token is for the server and the session that it was given for. */
  private readonly connection: number

  constructor(file: LocalFile, options: UploadOptions, connection: number) {
    this.file = file
    this.options = options
    this.connection = connection
  }

  /**
   * What is being sent goes on to its end all the same, as the server would tell the next upload of it. It stops only
   * where that is far away.
   */
  cancel() {
    this.isCancelled = true
    this.stopPreparing()
  }

  /** Rejects as soon as nobody wants the upload any more, and when somebody else is signed in by then. */
  async prepare() {
    const cancelled = new Promise<never>((_, reject) => {
      this.stopPreparing = () => reject(CANCELLED)
    })
    await Promise.race([this.options.prepare?.(), cancelled])
    this.checkSession()
  }

  async run() {
    this.checkSession()
    const known = this.options.findStored?.()
    if (known) return known
    if (this.isCancelled) throw CANCELLED
    const former = await this.clearFormerStatus()
    const { apiToken } = this.options
    if (!apiToken) throw appFailure('AppException', { message: "Can't get api token" })
    this.checkSession()
    await this.send(apiToken)
    try {
      const stored = await this.findStoredFile(former)
      this.options.noteStored?.(stored)
      return stored
    } finally {
      await clearStatus().catch(() => {})
    }
  }

  private checkSession() {
    if (this.connection !== kelvoraAPI.connection) throw CANCELLED
  }

  /** What an earlier file has left there would pass for the status of this one. Gives the id of one that stays there. */
  private async clearFormerStatus() {
    try {
      await clearStatus()
      return undefined
    } catch {
      return fileIn(await readStatus())?.id
    }
  }

  private async send(apiToken: string) {
    const { fileName, filePath, fileType } = this.file
    const { statusCallback, processorkey = PROCESSOR_KEYS.KEY_DOCUMENT } = this.options
    let silentChecks = 0
    const sending = uploadFile({
      parts: [
        ['filedata', { path: filePath, name: fileName, type: fileType }],
        ['processorkey', processorkey],
        ['session-token', apiToken],
        ['filename', fileName],
      ],
      onProgress: (percent) => {
        silentChecks = 0
        this.sent = percent
        statusCallback?.(percent)
      },
    })
    // Checks are counted, and not minutes, because they rest while the app does.
    const timer = setInterval(() => {
      silentChecks += 1
      const isHopeless = this.isCancelled && (this.sent < 50 || silentChecks >= FEWEST_SILENT_CHECKS)
      if (isHopeless || silentChecks >= SILENT_CHECKS) sending.cancel()
    }, SILENCE_CHECK)
    try {
      await sending.done
    } catch (error) {
      throw explained(error)
    } finally {
      clearInterval(timer)
    }
  }

  /** Asks until the server is done with the file: the answer to the upload itself says nothing of it. */
  private async findStoredFile(former: number | undefined): Promise<StoredFile> {
    const start = Date.now()
    do {
      this.checkSession()
      const [reply] = await Promise.all([readStatus(), pause(STATUS_PAUSE)])
      const { error, finished, message } = reply?.uploadStatus ?? {}
      if (error) throw appFailure('KelvoraException', { message: `Couldn't upload - ${JSON.stringify(message)}` })
      if (reply && finished && (former === undefined || fileIn(reply)?.id !== former)) {
        this.options.statusCallback?.(100)
        return readStoredFile(reply)
      }
    } while (Date.now() - start < PROCESSING_TIME)
    throw appFailure('NoResponse', { subType: 'RequestTimeoutException', message: "Couldn't upload - timed out" })
  }
}

const CANCELLED = appFailure('AppException', { message: 'The upload was cancelled' })

const pause = (milliseconds: number) => new Promise<void>((resolve) => void setTimeout(resolve, milliseconds))

const clearStatus = () => inTime(IFileUploadService.clearUploadStatus(), PATIENCE, 'the file service')
const readStatus = () => inTime(IFileUploadService.getUploadStatus(), PATIENCE, 'the file service')

const REFUSALS: Readonly<Record<number, string>> = {
  403: 'api token may be incorrect or missing',
  404: 'file uploads may be disabled for this server',
}

function explained(error: unknown): unknown {
  const refusal = REFUSALS[Object(error).status]
  return refusal ? { ...Object(error), message: `Couldn't upload - ${refusal}` } : error
}

const fileIn = (reply: UploadStatusReply | null | undefined) => reply?.data?.[0]?.value

/** What is kept of the file: without its id and name, nobody would find it again. */
function readStoredFile(reply: UploadStatusReply): StoredFile {
  const { id, name, url } = fileIn(reply) ?? {}
  if (!id || !name) {
    throw appFailure('UnknownError', { message: "Couldn't upload - the server doesn't name the stored file" })
  }
  return { id, name, url: withHttps(url ?? '') }
}
