import { accountStorage, type SavedAccount } from '@/storage'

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

/** An account that no PIN or fingerprint guards any more. Kiosk mode ends with it: nobody could leave it again. */
export function takeQuickLoginAway(parts: SessionParts, account: SavedAccount) {
  parts.accounts.guardWith('password', account)
  leaveKioskMode(parts, account.id)
}
