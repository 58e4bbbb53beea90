import { HttpFailure, type HttpReply, type NoAnswerReason } from '@/platform/http'

import type { RequestError, RpcExceptionBody } from './records'
import { isRecord } from './shapes'

/**
 * What the server's exceptions mean for whoever asked. All others are a refusal as well: it has looked at it, and said no.
 */
const KINDS = {
  NotLoggedInException: 'sessionEnd',
  NoApplicationInSessionException: 'sessionEnd',
  IncorrectUsernamePasswordException: 'credentialRefusal',
  IncorrectDeviceIdOrTokenException: 'credentialRefusal',
  DeviceTokenExpiredException: 'credentialRefusal',
  PasswordLoginProhibitedException: 'credentialRefusal',
  // The server says so before it looks at anything.
  NoSuchApplicationException: 'unheard',
  TooManyFailedLoginAttemptsException: 'unheard',
  InactiveAccountException: 'refusal',
  LoginException: 'refusal',
  MagicLinkTokenExpiredException: 'refusal',
  MagicLinkTokenInvalidException: 'refusal',
  UnauthorizedAccessException: 'refusal',
  /** The app says so itself, where the device has no copy of a user who signs in without a connection. */
  NotOkayResponse: 'refusal',
} as const

const KIND_OF: ReadonlyMap<unknown, (typeof KINDS)[ServerException]> = new Map(Object.entries(KINDS))

type ServerException = keyof typeof KINDS

/** What people read a text of its own about, by the type of the failure. The server has more exceptions than these. */
export interface FailureNames {
  KelvoraException: ServerException
  NotOkayResponse: 'TemporaryOutageException'
  NoResponse: (typeof NO_RESPONSE)[NoAnswerReason]
  NetworkException: never
  UnknownError: never
  AppException: 'NoPermissionsException' | 'StorageException' | 'EntryGoneException' | 'ReportGoneException'
}

type Phrases = readonly (readonly [phrase: string, subType: ServerException])[]

const NO_RESPONSE = {
  unknownHost: 'KelvoraSiteURLNotFoundException',
  insecure: 'AppTransportSecurityPolicyException',
  tooLate: 'RequestTimeoutException',
} as const satisfies Record<NoAnswerReason, string>

/** What a `LoginException` is about, by its words. */
const REFUSED_LOGIN: Phrases = [
  ['Username or password incorrect', 'IncorrectUsernamePasswordException'],
  ['too many failed login attempts', 'TooManyFailedLoginAttemptsException'],
  ['not allowed to login via a password', 'PasswordLoginProhibitedException'],
  ['Device id or token incorrect', 'IncorrectDeviceIdOrTokenException'],
  ['Your account is not active', 'InactiveAccountException'],
  ['Device token has expired', 'DeviceTokenExpiredException'],
  ['Magic Link token is invalid', 'MagicLinkTokenInvalidException'],
  ['Magic Link token has expired', 'MagicLinkTokenExpiredException'],
]

/** What the newer interface says of a right or a session that is missing. Its other codes tell nothing to act on. */
const REFUSED_RESOURCE: Readonly<Record<string, ServerException>> = {
  unauthorizedAccess: 'UnauthorizedAccessException',
  notLoggedIn: 'NotLoggedInException',
}

/** Turns whatever went wrong with a request into the one record that callers branch on. */
export function classifyRequestError(thrown: unknown): RequestError {
  const failure = withoutHeaders(thrown)
  return { success: false, ...describe(failure), error: failure }
}

function describe(failure: unknown): Pick<RequestError, 'type'> & Partial<RequestError> {
  if (isAPIv3Error(failure)) {
    const { errors } = failure.reply.body
    const first = Array.isArray(errors) ? errors[0] : undefined
    const subType = REFUSED_RESOURCE[String(first?.errorCode)]
    return subType
      ? { type: 'KelvoraException', subType, exception: failure, message: first?.message }
      : { ...notOkay(failure.reply, failure.rawText), subType: 'TemporaryOutageException' }
  }
  if (isKLException(failure)) {
    const message = failure.value?.detailMessage
    return { type: 'KelvoraException', subType: exceptionSubType(failure.type, message), exception: failure, message }
  }
  if (!isTransportError(failure)) return { type: 'UnknownError', message: messageOf(failure) }
  if (!failure.reply) {
    const { reason, rawText } = failure
    return { type: 'NoResponse', subType: reason && NO_RESPONSE[reason], message: rawText }
  }
  const outage = contains(failure.reply.body, 'Temporary Outage')
  return { ...notOkay(failure.reply, failure.rawText), subType: outage ? 'TemporaryOutageException' : undefined }
}

function notOkay({ status, body }: HttpReply, message: string) {
  return { type: 'NotOkayResponse', status, response: { status, body }, message } as const
}

function exceptionSubType(type: string | undefined, detail: unknown) {
  if (type === 'LoginException') return firstMatch(REFUSED_LOGIN, detail) ?? type
  if (type === 'Exception' && contains(detail, 'unregistered server error type')) {
    return 'UnregisteredServerErrorException'
  }
  return type
}

/** An answer's headers may hold a session token, and failures get logged and kept. */
function withoutHeaders(failure: unknown) {
  if (!isTransportError(failure) || !failure.reply) return failure
  return new HttpFailure(failure.rawText, { ...failure.reply, headers: {} })
}

/** A refusal of the newer interface, which lists what was wrong. */
function isAPIv3Error(failure: unknown): failure is HttpFailure & {
  reply: { body: { errors: { errorCode?: string; message?: string }[] } }
} {
  if (!isRecord(failure) || !isRecord(failure['reply'])) return false
  const { body } = failure['reply']
  return isRecord(body) && Boolean(body['errors'])
}

/** How the older interface reports a failure inside an answer that looks successful. */
function isKLException(value: unknown): value is RpcExceptionBody {
  return isRecord(value) && Boolean(value['__is_rpc_exception__'])
}

function isTransportError(value: unknown): value is HttpFailure {
  return value instanceof HttpFailure
}

function messageOf(failure: unknown) {
  return isRecord(failure) && typeof failure['message'] === 'string' ? failure['message'] : undefined
}

function firstMatch(phrases: Phrases, text: unknown) {
  return phrases.find(([phrase]) => contains(text, phrase))?.[1]
}

function contains(text: unknown, phrase: string) {
  return typeof text === 'string' && text.toLowerCase().includes(phrase.toLowerCase())
}

/** A failure that the app itself raises, in the form of the server's. */
export const appFailure = <Type extends keyof FailureNames>(
  type: Type,
  details: { subType?: FailureNames[Type]; message?: string } = {},
): RequestError => ({ success: false, type, ...details })

/** For what fails because nobody is signed in, before the server has said so. */
export const SESSION_END = appFailure('KelvoraException', { subType: 'NotLoggedInException' })

/** For the few places that look for one failure of all. A name that none has doesn't compile. */
export const isNamed = (thrown: unknown, name: FailureNames[keyof FailureNames]) => Object(thrown).subType === name

/**
 * For what somebody has asked who has left since. They may come back to the form that they were writing, and for that the
 * answer is lost like any other. It is told to nobody: somebody else may be there.
 */
export const WHO_ASKED_HAS_LEFT: RequestError = { ...appFailure('NoResponse'), subType: 'WhoAskedHasLeftException' }

export const isForNobody = (thrown: unknown) => Object(thrown).subType === WHO_ASKED_HAS_LEFT.subType

/** Also what stands before the server refuses what is too large for it. */
const TOO_LARGE = 413

function kindOf(thrown: unknown) {
  const { type, subType, status }: { type?: unknown; subType?: unknown; status?: unknown } = Object(thrown)
  if (type === 'NoResponse') return 'silence'
  if (type === 'KelvoraException') return KIND_OF.get(subType) ?? 'refusal'
  return status === TOO_LARGE ? 'refusal' : 'disturbance'
}

/** Nothing goes on before another sign-in. */
export const isSessionEnd = (thrown: unknown) => kindOf(thrown) === 'sessionEnd'

/** The server, or the way to it, is silent. */
export const isSilence = (thrown: unknown) => kindOf(thrown) === 'silence'

/** The server itself has answered, and not something that stands before it. */
export const isServerAnswer = (thrown: unknown) => !['silence', 'disturbance'].includes(kindOf(thrown))

/** The server is down or out of reach. Whatever the app itself has failed at is none of it. */
export const isOutage = (thrown: unknown) =>
  !isForNobody(thrown) && (isSilence(thrown) || (Object(thrown).type === 'NotOkayResponse' && !isServerAnswer(thrown)))

/** The server has looked at what it was asked, and said no. */
export const isRefusal = (thrown: unknown) => ['refusal', 'credentialRefusal'].includes(kindOf(thrown))

/** The server refuses the password or token itself. After any other failure the same one may still work. */
export const isCredentialRefusal = (thrown: unknown) => kindOf(thrown) === 'credentialRefusal'

/** The server's own words may be a whole entry, and a parser quotes the text that it stumbles over. */
const QUOTING = new Set<unknown>(['KelvoraException', 'NotOkayResponse', 'SyntaxError'])

/** The one way to write about a failure: its kind and status, never the request and nothing of the answer. */
export function logFailure(tag: string, error: unknown) {
  if (isForNobody(error)) return
  const { name, type = name, subType, status, message } = isRecord(error) ? error : { message: error }
  console.warn(tag, { type, subType, status, ...(!QUOTING.has(type) && { message }) })
}
