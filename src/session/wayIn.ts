import { logFailure } from '@/api'
import { accountStorage, type ProfileCredentials, type SavedAccount } from '@/storage'

import { hasBiometrics, hasDeviceTokens, hasPin } from './AccountsStore'
import { isSSOLike, proofOf } from './accountTypes'
import { isKioskAccount } from './dropQuickLogin'

/** What leads into a saved account next. */
export type WayIn =
  /** It guards what is stored, which then signs in. */
  | 'pin'
  | 'biometrics'
  /** The stored password or token signs in by itself. */
  | 'stored'
  /** The person types it, or gives it to the site's provider. */
  | 'password'
  | 'singleSignOn'
  | 'oAuth'
  /** Nothing does before there is a connection. */
  | 'connection'
  /** Nothing does before somebody has signed in here with a connection. */
  | 'none'

/**
 * A provider's users have nothing on the device that could tell them from others. At a kiosk their PIN does, or a team in a
 * gym without reception would stand before a closed door.
 */
export const canSignInOffline = (account: SavedAccount | null) =>
  !account ||
  proofOf(account).anew === 'password' ||
  ((hasPin(account) || hasBiometrics(account)) && isKioskAccount(account.id))

/** Whether the device has what its user needs for working without the server, once they have shown who they are. */
export function canWorkOffline(account: SavedAccount) {
  try {
    return canSignInOffline(account) && Boolean(accountStorage(account.id).get('settings')?.offlineUser?.user)
  } catch (error) {
    logFailure('[STORAGE]', error)
    return false
  }
}

/** Its user came by a link, and has typed no password here since. Servers take such a link once. */
export const hasOnlyLink = (stored: ProfileCredentials | null) =>
  Boolean(stored?.linkToken) && stored?.linkToken === stored?.password

/** Where the device itself compares what it keeps, the server's tokens don't matter. */
const canUseStored = (account: SavedAccount, stored: ProfileCredentials, isOnline: boolean) =>
  !isOnline ||
  !isSSOLike(account) ||
  (hasDeviceTokens(account) && Boolean(stored.sessionToken && stored.persistentToken))

/** `stored` are the account's credentials: a phone restored from a backup knows its accounts, but nothing else of them. */
export function findWayIn(account: SavedAccount, stored: ProfileCredentials | null, isOnline: boolean): WayIn {
  if (!isOnline && !stored) return 'none'
  if (!isOnline && !canSignInOffline(account)) return 'connection'

  if (stored && canUseStored(account, stored, isOnline)) {
    if (hasPin(account) && stored.pinCode) return 'pin'
    if (hasBiometrics(account)) return 'biometrics'
    // The version before took the PIN away when somebody signed out, and nothing else: what it had guarded is still there.
    if (!stored.passwordRequired && !hasPin(account)) return 'stored'
  }
  return findWayInAnew(account, isOnline)
}

/** For whoever can't use what is stored, or can't show the PIN, finger or face that guards it. */
export function findWayInAnew(account: SavedAccount, isOnline: boolean) {
  // What a former app or a provider has handed over is no password that somebody could type here.
  if (!isOnline && isSSOLike(account)) return 'connection'
  return proofOf(account).anew
}
