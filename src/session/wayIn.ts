import type { ProfileCredentials, SavedAccount } from '@/storage'

import { hasBiometrics, hasDeviceTokens, hasPin, isSSOLike } from './AccountsStore'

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

/** A provider's users have nothing on the device that could tell them from others. */
export const canSignInOffline = (account: Pick<SavedAccount, 'type'> | null) =>
  account?.type !== 'SSO' && account?.type !== 'oAuth'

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
  if (account.type === 'SSO') return 'singleSignOn'
  if (account.type === 'oAuth') return 'oAuth'
  // What the former app handed over is no password that its user could type here.
  return account.type === 'persistent' && !isOnline ? 'connection' : 'password'
}
