export interface HttpRequest {
  /** Scheme and host, without a path. */
  origin: string
  path: string
  method: string
  headers: Readonly<Record<string, string>>
  /** A record is sent as JSON, a text as it stands, null as no body. */
  body?: unknown
  query?: Readonly<Record<string, unknown>> | null
  /** Whether the platform's cookie store takes part. */
  withCredentials: boolean
  /** Milliseconds. */
  timeout: number
}

export interface HttpReply {
  status: number
  /** Names in lower case. */
  headers: Readonly<Record<string, string>>
  /** Decoded when it is JSON, else text; undefined when empty. */
  body: unknown
}

/** `tooLate` also stands for a server that could not be reached. */
export type NoAnswerReason = 'unknownHost' | 'insecure' | 'tooLate'

/** Why a request gave no reply with a status from 200 to 299. It never holds anything of the request. */
export class HttpFailure extends Error {
  override name = 'HttpFailure'
  /** Missing when no answer arrived. */
  readonly reply: HttpReply | undefined
  /** The body as received or, without a reply, the platform's description of the failure. */
  readonly rawText: string
  /** Why no answer arrived, where the system tells. */
  readonly reason: NoAnswerReason | undefined

  constructor(rawText: string, reply?: HttpReply, reason?: NoAnswerReason) {
    super(reply ? `The server answered with status ${reply.status}` : rawText)
    this.rawText = rawText
    this.reply = reply
    this.reason = reason
  }
}

export interface HttpClient {
  /** Rejects with an `HttpFailure` for every other status and when no answer arrives. */
  send(request: HttpRequest): Promise<HttpReply>
}
