/*
 * Saves one account's password, asks for two copies back to back, and decrypts what is stored with
 * the key from the credential double.
 */
import { storedCredentials } from '@/platform/credentials/double'
import { defaultStorage } from '@/storage'

import { saveProfileCredentialsInKeychain } from './credentials'
import { copyCredentials } from './credentialsCopy'
import { decryptData, fromBase64 } from './encryption'

const account = {
  id: 1,
  type: 'password',
  active: true,
  url: 'https://demo.example.com/northside',
  username: 'anna',
} as const

test('the copy is that of the latest accounts, under a key that only the credential store has', async () => {
  await saveProfileCredentialsInKeychain(1, account, 'pool-1')
  // Not awaited: the calls are chained, so this removal ends before the next call writes its copy.
  void copyCredentials([])
  await copyCredentials([account, { ...account, id: 2 }])
  const copy = defaultStorage.get('keychainProfiles')!
  const key = fromBase64(storedCredentials.get('kelvora:keychainProfiles')!.secret)
  // Nothing was saved for id 2, so null holds its place.
  expect(await decryptData(copy, key)).toEqual([{ ...account, password: 'pool-1' }, null])
  await copyCredentials([])
  expect(defaultStorage.get('keychainProfiles')).toBeUndefined()
})
