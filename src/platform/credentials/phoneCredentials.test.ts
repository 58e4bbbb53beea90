/*
 * Checks what reading a credential does once its key is gone, which differs between Android and
 * iOS. The real store runs against a pretended keychain and pretended notes, both held in maps
 * that outlive a single test. Each test first calls loseKey, which leaves an unreadable entry, one
 * failed read and a later clock.
 */
import { Platform } from 'react-native'

import { credentials } from './index'

/** What the phone keeps: an entry is readable as long as its key is the one that it was written with. */
const mockEntries = new Map<string, { username: string; password: string; key: number }>()
/**
 * Names start with "mock" because Jest lifts jest.mock calls to the top and lets their factories
 * use outside variables only under such names.
 */
let mockKey = 1
const mockNotes = new Map<string, string>()

jest.mock('react-native-keychain', () => ({
  ACCESSIBLE: {},
  async getGenericPassword({ service }: { service: string }) {
    const found = mockEntries.get(service)
    if (found && found.key !== mockKey) throw new Error('Decryption failed: Authentication tag verification failed.')
    return found ?? false
  },
  resetGenericPassword: async ({ service }: { service: string }) => mockEntries.delete(service),
  async setGenericPassword(username: string, password: string, { service }: { service: string }) {
    mockEntries.set(service, { username, password, key: mockKey })
    return { service }
  },
}))
jest.mock('react-native-mmkv', () => ({
  createMMKV: () => ({
    getString: (key: string) => mockNotes.get(key),
    set: (key: string, text: string) => mockNotes.set(key, text),
    remove: (key: string) => mockNotes.delete(key),
  }),
}))

const anna = { username: 'anna', secret: 'pool-1' }

/**
 * Fails one read at time 0, then moves the clock to 600,000 ms, so that the next failure comes ten
 * minutes after the first.
 */
async function loseKey(system: 'android' | 'ios') {
  jest.replaceProperty(Platform, 'OS', system)
  const now = jest.spyOn(Date, 'now').mockReturnValue(0)
  await credentials.set('kelvora:1', anna)
  mockKey += 1
  await expect(credentials.get('kelvora:1')).rejects.toThrow('Decryption')
  now.mockReturnValue(10 * 60_000)
}

test('an entry that an Android phone never reads again makes room for the next one', async () => {
  await loseKey('android')
  expect(await credentials.get('kelvora:1')).toBeNull()
  await credentials.set('kelvora:1', anna)
  expect(await credentials.get('kelvora:1')).toEqual(anna)
})

test('an iPhone reads its entries again after the first unlocking, however late that is', async () => {
  await loseKey('ios')
  await expect(credentials.get('kelvora:1')).rejects.toThrow('Decryption')
  // The test before leaves the number at 2, so this entry was written with 2, failed under 3 and
  // is readable at 2 again.
  mockKey -= 1
  expect(await credentials.get('kelvora:1')).toEqual(anna)
})
