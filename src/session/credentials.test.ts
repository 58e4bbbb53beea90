import { storedCredentials } from '@/platform/credentials/double'
import { device } from '@/platform/device/double'

import { removeLeftoverCredentials } from './credentials'

test('what a removed app left goes, but nothing of this installation, and nothing else', async () => {
  const others = ['kelvora:2000', 'kelvora:keychainProfiles', 'shared/kelvora:migration:7', 'kelvora1000-mmkv:no-auth']
  for (const name of ['kelvora:1000', ...others]) storedCredentials.set(name, { username: '', secret: '' })
  // An update whose version looks for the stores in another place.
  await removeLeftoverCredentials()
  expect(storedCredentials.has('kelvora:1000')).toBe(true)

  device.installedAt = async () => 1500
  await removeLeftoverCredentials()
  expect([...storedCredentials.keys()]).toEqual(others)
})
