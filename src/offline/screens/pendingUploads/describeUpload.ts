import type { IconName } from '@/components'
import { formatMonthAndDay, formatTime, type Translate } from '@/i18n'
import type { OfflineQueueEntry } from '@/storage'

const ERROR_TEXTS = {
  noPermission: 'screens.offline-pending-uploads-screen.event-error-permission',
  schemaMismatch: 'screens.offline-pending-uploads-screen.event-error-version',
  saveError: 'screens.offline-pending-uploads-screen.event-error-uploading',
} as const

const REASONS = {
  noPermission: 'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-permission',
  schemaMismatch: 'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-version',
  saveError: 'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-generic',
} as const

const MARKS: Readonly<Record<'failed' | 'synced' | 'waiting', { name: IconName; color: string }>> = {
  failed: { name: 'close-circle', color: 'text-danger-500' },
  synced: { name: 'check-circle', color: 'bg-brand-400' },
  waiting: { name: 'progress-upload', color: 'bg-brand-400' },
}

/** What has become of an entry, and when. */
export function describeUpload({ created, updated, synced, error }: OfflineQueueEntry, t: Translate) {
  const time = Math.max(created, updated)
  const when = { date: formatMonthAndDay(time), time: formatTime(time) }
  const state = error ? 'failed' : synced ? 'synced' : 'waiting'
  const text = synced ? 'synced' : updated > created ? 'last-updated' : 'last-entered'
  return {
    mark: MARKS[state],
    subtitle: error ? t(ERROR_TEXTS[error]) : t(`screens.offline-pending-uploads-screen.${text}`, when),
  }
}

/** Why an entry could not be sent, in the server's own words where there are any. */
export function explainError({ error, errorReason }: OfflineQueueEntry, formName: string, t: Translate) {
  const reason = t(REASONS[error ?? 'saveError'], { formName })
  return error === 'saveError' && errorReason ? `${reason} ${errorReason}` : reason
}

/** Why an entry can't be opened now; nothing when it can. */
export function findObstacle({ synced, isGroupEntry }: OfflineQueueEntry, isOnline: boolean) {
  if (!synced && isOnline) return 'offline-awaiting-sync-event-popup'
  if (synced && !isOnline) return 'offline-synced-event-popup'
  return isGroupEntry ? 'offline-group-entry-edit' : null
}
