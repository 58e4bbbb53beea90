import { track } from '@/analytics'
import { logFailure } from '@/api'
import { AppConfig } from '@/config'
import { credentials } from '@/platform/credentials'
import { defaultStorage, type SavedAccount } from '@/storage'

import { getProfileCredentialsFromKeychain } from './credentials'
import { encryptData, fromBase64, randomKey, toBase64 } from './encryption'

const KEY_SERVICE = `${AppConfig.APP_NAME}:keychainProfiles`

/** Made once for each installation. Without it the copy can't be read. */
async function findKey() {
  const known = await credentials.get(KEY_SERVICE)
  if (known) return fromBase64(known.secret)
  const key = randomKey()
  await credentials.set(KEY_SERVICE, { username: AppConfig.APP_NAME, secret: toBase64(key) })
  return key
}

async function readProfile({ id }: SavedAccount) {
  const entry = await getProfileCredentialsFromKeychain(id)
  return entry && { id, ...entry }
}

async function copy(accounts: readonly SavedAccount[]) {
  const profiles = await Promise.all(accounts.map(readProfile))
  if (accounts.length > 0) defaultStorage.set('keychainProfiles', await encryptData(profiles, await findKey()))
  else defaultStorage.remove('keychainProfiles')
  track('Keychain Moved to Secure Storage')
}

let newest: Promise<void> = Promise.resolve()

/** Keeps an enciphered copy of what the saved accounts sign in with. The one made last is that of the latest list. */
export function copyCredentials(accounts: readonly SavedAccount[]) {
  newest = newest.then(() => copy(accounts)).catch((error) => logFailure('[CREDENTIALS]', error))
  return newest
}
