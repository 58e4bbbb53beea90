import { accountStorage, type SavedAccount, type SecureStorage } from '@/storage'

/** The account need not be open: with the phone locked, nobody can be signed in. */
export function noteMissedSync(account: SavedAccount | null) {
  if (!account) return
  const storage = accountStorage(account.id)
  // An earlier one reaches further back.
  if (!storage.get('missedHealthSync')) storage.set('missedHealthSync', Date.now())
}

/** Since when something is missing; nothing when all has arrived. */
export const missedSyncOf = (storage: SecureStorage) => storage.get('missedHealthSync')

export const forgetMissedSync = (storage: SecureStorage) => storage.remove('missedHealthSync')
