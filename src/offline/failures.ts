import { readText } from '@/api'
import { MaybeSaved } from '@/forms/engine'
import type { OfflineQueueEntry } from '@/storage'

import { Unsendable } from './queue/Unsendable'

/** The forms engine wraps the failures of its calls. */
export function unwrap(thrown: unknown) {
  const { type, error }: { type?: unknown; error?: unknown } = Object(thrown)
  return type || !error ? thrown : error
}

const read = (thrown: unknown): { type?: unknown; subType?: unknown; status?: unknown; message?: unknown } =>
  Object(unwrap(thrown))

const NO_SESSION = new Set<unknown>(['NotLoggedInException', 'NoApplicationInSessionException'])

/** Nothing can be sent before the user has been signed in again. */
export const isSessionEnd = (thrown: unknown) => NO_SESSION.has(read(thrown).subType)

/** The server, or the way to it, is silent. */
export const isSilence = (thrown: unknown) => read(thrown).type === 'NoResponse'

/** Only a server that has read what was sent can refuse it. */
export const isRefusal = (thrown: unknown) => read(thrown).type === 'KelvoraException' && !isSessionEnd(thrown)

/** For an answer that lacks what was asked for. */
export const missing = (what: string) => ({ type: 'NotOkayResponse', message: `${what} is missing` })

const TOO_LARGE = 413

/** What an entry that can't be sent as it is keeps of its failure; nothing when it will do to try again later. */
export function refusalOf(
  thrown: unknown,
): Pick<OfflineQueueEntry, 'error' | 'errorReason' | 'missingFile' | 'similarIds'> | null {
  if (thrown instanceof MaybeSaved) return { error: 'maybeSaved', similarIds: thrown.similarIds }
  const { subType, status, message } = read(thrown)
  if (!isRefusal(thrown) && !(thrown instanceof Unsendable) && status !== TOO_LARGE) return null
  const error = subType === 'UnauthorizedAccessException' ? 'noPermission' : 'saveError'
  const { missingFile } = thrown instanceof Unsendable ? thrown : {}
  return { error, errorReason: readText(message) ?? '', missingFile }
}
