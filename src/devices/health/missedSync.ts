import { startOfYesterday } from 'date-fns'

import { accountStorage, type SavedAccount, type SecureStorage } from '@/storage'

import { lastEvening } from './days'

/** Something is missing that the background should have brought. The account need not be open, as with the phone locked. */
export function noteMissedSync(account: SavedAccount | null) {
  if (!account) return
  const storage = accountStorage(account.id)
  // An earlier one reaches further back.
  if (!storage.get('missedHealthSync')) storage.set('missedHealthSync', Date.now())
}

/** All has arrived that there was at that time. */
export function noteFinishedSync(storage: SecureStorage, time: number) {
  storage.set('finishedHealthSync', time)
  storage.remove('missedHealthSync')
}

/** An evening's sync brings two days. What was missing from before them still is. */
export function noteEveningSync(account: SavedAccount | null) {
  if (!account) return
  const storage = accountStorage(account.id)
  if ((missedSyncOf(storage) ?? Infinity) >= startOfYesterday().getTime()) noteFinishedSync(storage, Date.now())
}

/**
 * Since when something is missing; nothing when all has arrived. On an evening when the phone was off nobody could note
 * that: the last sync that has finished tells.
 */
export function missedSyncOf(storage: SecureStorage) {
  const missed = storage.get('missedHealthSync')
  const finished = storage.get('finishedHealthSync')
  const isOverdue = finished !== undefined && finished < lastEvening().getTime()
  return isOverdue ? Math.min(finished, missed ?? finished) : missed
}
