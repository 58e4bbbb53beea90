import { storedCredentials } from '@/platform/credentials/double'
import { device } from '@/platform/device/double'

import { removeLeftoverCredentials } from './credentials'

test('what a removed app left goes, but nothing of this installation, and nothing else', async () => {
  // An account of the version before has a time for its id, and one of this version a larger number.
  const leftovers = ['kelvora:1000', 'kelvora:4503599627370503']
  const others = ['kelvora:2000', 'kelvora:keychainProfiles', 'shared/kelvora:migration:7', 'kelvora1000-mmkv:no-auth']
  for (const name of [...leftovers, ...others]) storedCredentials.set(name, { username: '', secret: '' })
  device.installedAt = async () => 1500
  await removeLeftoverCredentials()
  expect([...storedCredentials.keys()]).toEqual(others)
})
