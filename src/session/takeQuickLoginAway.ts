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

/**
 * From now on the account asks for its password. False when the device doesn't take that now: then all stays as it is, or
 * what is stored would sign anybody in.
 */
export async function dropQuickLogin(
  parts: SessionParts,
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
  takeQuickLoginAway(parts, account)
  return true
}

/** An account that no PIN or fingerprint guards any more. Kiosk mode ends with it: nobody could leave it again. */
export function takeQuickLoginAway(parts: SessionParts, account: SavedAccount) {
  parts.accounts.guardWith('password', account)
  leaveKioskMode(parts, account.id)
}
