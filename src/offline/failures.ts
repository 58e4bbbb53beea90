import { appFailure, isNamed, isRefusal, readText, SESSION_END } from '@/api'
import { EntryGone, EntryLocked, MaybeSaved, PartlySaved } from '@/forms/engine'
import type { OfflineQueueEntry } from '@/storage'

import type { OfflineStore } from './OfflineStore'
import { Unsendable } from './queue/Unsendable'

/** For an answer that lacks what was asked for. */
export const missing = (what: string) => appFailure('NotOkayResponse', { message: `${what} is missing` })

const UNREACHABLE = {
  offline: appFailure('NetworkException'),
  connecting: appFailure('NoResponse'),
  signedOut: SESSION_END,
} as const

/** What a step that needs the server fails with while it can't be asked. A press that leads nowhere tells it. */
export const unreachable = ({ trouble }: Pick<OfflineStore, 'trouble'>) => UNREACHABLE[trouble ?? 'connecting']

/** Why the entries of several people were refused: once where it's the same for all of them. */
export function listRefusals(refusals: readonly { name: string; reason: string }[]) {
  const reasons = [...new Set(refusals.map(({ reason }) => reason))]
  if (reasons.length < 2) return reasons.join('')
  const namesFor = (text: string) => refusals.flatMap(({ name, reason }) => (reason === text ? name : [])).join(', ')
  return reasons.flatMap((reason) => (reason ? `${namesFor(reason)}: ${reason}` : [])).join('\n')
}

/** What an entry that can't be sent as it is keeps of its failure; nothing when it will do to try again later. */
export function refusalOf(
  thrown: unknown,
): Pick<OfflineQueueEntry, 'error' | 'errorReason' | 'goneUserIds' | 'missingFile' | 'refused' | 'similarIds'> | null {
  if (thrown instanceof MaybeSaved) return { error: 'maybeSaved', similarIds: thrown.similarIds }
  if (thrown instanceof EntryGone) return { error: 'gone', goneUserIds: thrown.userIds }
  if (thrown instanceof EntryLocked) return { error: 'locked' }
  if (thrown instanceof Unsendable) {
    return { error: 'saveError', errorReason: thrown.message, missingFile: thrown.missingFile }
  }
  if (thrown instanceof PartlySaved) {
    const refused = [...thrown.refusals].map(([userId, refusal]) => {
      const { error, errorReason } = refusalOf(refusal) ?? {}
      return { userId, error, errorReason }
    })
    const first = refused.find(({ error }) => error === 'locked') ?? refused.find(({ error }) => error)
    return first ? { error: first.error, errorReason: first.errorReason, refused } : null
  }
  if (!isRefusal(thrown)) return null
  const error = isNamed(thrown, 'UnauthorizedAccessException') ? 'noPermission' : 'saveError'
  return { error, errorReason: readText(Object(thrown).message) ?? '' }
}
