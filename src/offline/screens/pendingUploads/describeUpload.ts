import type { IconName } from '@/components'
import { formatMonthAndDay, formatTime, type Translate, type TranslationKey } from '@/i18n'
import type { OfflineEntryError, OfflineQueueEntry } from '@/storage'

import { listRefusals } from '../../failures'
import { readEvent } from '../../queue/queuedEntry'

const ERROR_TEXTS = {
  noPermission: 'screens.offline-pending-uploads-screen.event-error-permission',
  schemaMismatch: 'screens.offline-pending-uploads-screen.event-error-version',
  saveError: 'screens.offline-pending-uploads-screen.event-error-uploading',
  maybeSaved: 'screens.offline-pending-uploads-screen.maybe-saved',
  gone: 'screens.form.entry-gone.title',
  locked: 'screens.offline-pending-uploads-screen.event-error-uploading',
} as const

const REASONS = {
  noPermission: 'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-permission',
  schemaMismatch: 'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-version',
  saveError: 'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-generic',
  maybeSaved: 'screens.form.maybe-saved.message',
  gone: 'screens.form.entry-gone.message',
  locked: 'screens.form.locked-meanwhile',
} as const

const ERROR_TITLES: Partial<Record<OfflineEntryError, TranslationKey>> = {
  maybeSaved: 'screens.form.maybe-saved.title',
  gone: 'screens.form.entry-gone.title',
}

/** What only the user can decide is a question, and no error. */
export const titleOfError = ({ error }: OfflineQueueEntry) =>
  (error && ERROR_TITLES[error]) ?? 'screens.offline-pending-uploads-screen.event-error-uploading-popup-title'

const MARKS: Readonly<Record<'failed' | 'synced' | 'waiting', { name: IconName; color: string }>> = {
  failed: { name: 'close-circle', color: 'text-danger-500' },
  synced: { name: 'check-circle', color: 'bg-brand-400' },
  waiting: { name: 'progress-upload', color: 'bg-brand-400' },
}

/** Of the athletes in a group. */
function namesOf({ athletes = [], groupUserIds }: OfflineQueueEntry, userIds: readonly number[] | undefined) {
  if (!userIds || athletes.length !== groupUserIds.length) return undefined
  return athletes.filter((_, index) => userIds.includes(groupUserIds[index] ?? -1)).join(', ')
}

/** Whose entries the server has refused, where it has taken those of others in their group. */
function refusedNames(entry: OfflineQueueEntry) {
  const userIds = entry.refused?.map(({ userId }) => userId)
  const isPart = entry.error && userIds && userIds.length < entry.groupUserIds.length
  return isPart ? namesOf(entry, userIds) : undefined
}

/** Of a group, those whom the question is about. */
function askedNames(entry: OfflineQueueEntry) {
  const { error, goneUserIds, similarIds = {} } = entry
  if (error === 'gone') return namesOf(entry, goneUserIds)
  return error === 'maybeSaved' ? namesOf(entry, Object.keys(similarIds).map(Number)) : undefined
}

/** What has become of an entry, and when. Coaches also learn whom it is about. */
export function describeUpload(entry: OfflineQueueEntry, { isCoach, t }: { isCoach: boolean; t: Translate }) {
  const { created, updated, synced, error, athletes } = entry
  const names = refusedNames(entry)
  const time = Math.max(created, updated)
  const when = { date: formatMonthAndDay(time), time: formatTime(time) }
  const state = error ? 'failed' : synced ? 'synced' : 'waiting'
  const text = synced ? 'synced' : updated > created ? 'last-updated' : 'last-entered'
  const lines = [
    t(`screens.offline-pending-uploads-screen.${text}`, when),
    error && t(names ? 'screens.form.partly-saved.title' : ERROR_TEXTS[error]),
    // Last: those of a whole squad are cut off.
    isCoach && (names || askedNames(entry) || athletes?.join(', ')),
  ]
  return { mark: MARKS[state], subtitle: lines.filter(Boolean).join('\n') }
}

/** Why an entry could not be sent, in the server's own words where there are any. */
export function explainError(entry: OfflineQueueEntry, formName: string, t: Translate) {
  const { error, errorReason, refused = [] } = entry
  const textOf = (kind = error) => t(REASONS[kind ?? 'saveError'], { formName })
  const refusals = refused.flatMap((refusal) => {
    const name = namesOf(entry, [refusal.userId])
    const own = refusal.error === 'saveError' && refusal.errorReason
    return name ? { name, reason: own || textOf(refusal.error) } : []
  })
  if (refusals.length > 0) {
    const names = refusedNames(entry)
    const what = names && t('screens.form.partly-saved.message', { names })
    return [what, listRefusals(refusals)].filter(Boolean).join('\n\n')
  }
  const question = [askedNames(entry), textOf()].filter(Boolean).join('\n\n')
  return error === 'saveError' && errorReason ? `${question} ${errorReason}` : question
}

/** What its user can do with an entry that could not be sent; nothing with one that the device has damaged. */
export function adviceOn(entry: OfflineQueueEntry) {
  try {
    readEvent(entry)
  } catch {
    return undefined
  }
  // No correction answers a question, or opens a lock.
  const isToBeCorrected = entry.error === 'saveError' || entry.error === 'schemaMismatch'
  return isToBeCorrected ? 'may-be-corrected' : 'may-be-read'
}

/** Why an entry can't be opened now; nothing when it can. One that needs the user always can. */
export function findObstacle({ error, synced, isGroupEntry }: OfflineQueueEntry, isOfflineMode: boolean) {
  if (error && !synced) return null
  if (!synced && !isOfflineMode) return 'offline-awaiting-sync-event-popup'
  if (synced && isOfflineMode) return 'offline-synced-event-popup'
  return isGroupEntry ? 'offline-group-entry-edit' : null
}
