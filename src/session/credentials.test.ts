import { storedCredentials } from '@/platform/credentials/double'

import { removeLeftoverCredentials } from './credentials'

test("what a removed app left goes, but not what the former apps hand over, nor a store's key", async () => {
  for (const name of ['kelvora:7', 'kelvora:keychainProfiles', 'shared/kelvora:migration:7', 'kelvora7-mmkv:no-auth']) {
    storedCredentials.set(name, { username: '', secret: '' })
  }
  await removeLeftoverCredentials()
  expect([...storedCredentials.keys()]).toEqual(['shared/kelvora:migration:7', 'kelvora7-mmkv:no-auth'])
})
