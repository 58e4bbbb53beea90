import { logFailure } from '@/api'
import { accountStorage, type ProfileCredentials, type SavedAccount } from '@/storage'

import { hasLostCredentials, updateProfileCredentialsInKeychain } from './credentials'
import type { SessionParts } from './SessionParts'

/** The account's settings are written by their holder while they are open, else straight to the account's store. */
function leaveKioskMode({ storage }: SessionParts, accountId: number) {
  const accountStore = accountStorage(accountId)
  if (storage.storage?.id === accountStore.id) {
    storage.openSettings?.setMultipleSettings({ account: { kioskMode: false } })
    return
  }
  const settings = accountStore.get('settings')
  if (settings?.kioskMode) accountStore.set('settings', { ...settings, kioskMode: false })
}

/** A coach's device that a team shares, by what is stored of it. What the device can't open now may be one. */
export function isKioskAccount(accountId: number) {
  try {
    return accountStorage(accountId).get('settings')?.kioskMode ?? false
  } catch (error) {
    logFailure('[STORAGE]', error)
    return true
  }
}

/**
 * From now on the account asks for its password. False when the device doesn't take that now: then all stays as it is, or
 * what is stored would sign anybody in.
 */
export async function requirePassword(
  { accounts }: Pick<SessionParts, 'accounts'>,
  account: SavedAccount,
  changes: Partial<ProfileCredentials> = {},
) {
  const isAsked = await updateProfileCredentialsInKeychain(account.id, {
    passwordRequired: true,
    persistentToken: '',
    ...changes,
  })
  // A phone restored from a backup knows its accounts, but none of their PINs.
  if (!isAsked && !(await hasLostCredentials(account.id))) return false
  accounts.guardWith('password', account)
  return true
}

/** As `requirePassword`, by the account's own user. Kiosk mode ends with it: nobody could leave it again. */
export async function dropQuickLogin(
  parts: SessionParts,
  account: SavedAccount,
  changes?: Partial<ProfileCredentials>,
) {
  if (!(await requirePassword(parts, account, changes))) return false
  leaveKioskMode(parts, account.id)
  return true
}
