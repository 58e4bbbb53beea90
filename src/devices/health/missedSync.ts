import { startOfYesterday } from 'date-fns'

import { logFailure } from '@/api'
import { accountStorage, type SavedAccount, type SecureStorage } from '@/storage'

import { lastEvening } from './days'

/** Nothing while the device can't open the account's store, as before a phone is unlocked for the first time. */
export function lookInto(account: SavedAccount | null) {
  try {
    return account && accountStorage(account.id)
  } catch (error) {
    logFailure('[HEALTHKIT]', error)
    return null
  }
}

/** Something is missing that the background should have brought. The account need not be open, as with the phone locked. */
export function noteMissedSync(account: SavedAccount | null) {
  const storage = lookInto(account)
  if (!storage) return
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
  const storage = lookInto(account)
  if (!storage) return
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
