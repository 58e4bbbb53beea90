/*
 * Runs the phone's store against fakes of the keystore, the files and the platform, to show which
 * texts outlive a keystore that fails, forgets or has lost a lock. The fakes' maps and flags stand
 * for the device and outlive `startApp`, which drops what the modules hold in memory, such as the
 * locks in use. So a test changes the fakes, and whether it calls `startApp` before opening again
 * decides if the keystore is asked at all.
 */
import type { OpenKeyValueStore } from './contract'
import type { formerPlaces as FormerPlaces } from './formerPlaces'

let openStore: OpenKeyValueStore
let formerPlaces: typeof FormerPlaces

/** What the phone keeps while the app starts again and again. */
const mockFiles = new Map<string, { encryptionKey?: string; texts: Map<string, string> }>()
const mockKeystore = new Map<string, string>()
/** The entries that the keystore fails at. */
let mockBroken = /^$/
/**
 * Reading still works while this is set.
 */
let mockIsReadOnly = false
/** As Android's does while it fails: each entry that it is asked for seems to have lost its key, and goes. */
let mockForgets = false
/**
 * One object that tests change in place, so modules that are loaded already see the new system
 * too.
 */
const mockPlatform = { OS: 'ios' }

function mockNameOf(entry: string, { keychainService }: { keychainService: string }) {
  const name = `${keychainService}/${entry}`
  // `/^$/` fails nothing, since a name has at least its slash.
  if (mockBroken.test(name)) throw new Error('The keystore is busy')
  return name
}

jest.mock('react-native', () => ({ Platform: mockPlatform }))
jest.mock('expo-secure-store', () => ({
  getItem(entry: string, options: { keychainService: string }) {
    const name = mockNameOf(entry, options)
    if (mockForgets) mockKeystore.delete(name)
    return mockKeystore.get(name) ?? null
  },
  setItem(entry: string, text: string, options: { keychainService: string }) {
    if (mockIsReadOnly || mockForgets) throw new Error('The keystore takes nothing')
    mockKeystore.set(mockNameOf(entry, options), text)
  },
}))
jest.mock('react-native-mmkv', () => ({
  existsMMKV: (id: string) => mockFiles.has(id),
  createMMKV({ id, encryptionKey = '' }: { id: string; encryptionKey?: string }) {
    // A file keeps the key that it was first opened with; '' stands for none.
    const file = mockFiles.get(id) ?? { encryptionKey, texts: new Map<string, string>() }
    mockFiles.set(id, file)
    // The engine can't tell a wrong key, and damages what it then writes to.
    if (file.encryptionKey !== encryptionKey) throw new Error(`${id} was opened with the key of another file`)
    return {
      getString: (key: string) => file.texts.get(key),
      set: (key: string, text: string) => file.texts.set(key, text),
      getAllKeys: () => [...file.texts.keys()],
      remove: (key: string) => file.texts.delete(key),
      clearAll: () => file.texts.clear(),
    }
  },
}))
jest.mock('../crypto', () => jest.requireActual('../crypto/double'))

const openAccount = () => openStore('kelvora1', { encrypted: true, keychainService: 'kelvora1-mmkv' })

/** What the script knew is gone. */
function startApp() {
  jest.resetModules()
  // Both come from the same fresh registry, so what a test pushes to `formerPlaces` is in the very
  // list that `openStore` reads.
  openStore = jest.requireActual<{ openStore: OpenKeyValueStore }>('./index').openStore
  formerPlaces = jest.requireActual<{ formerPlaces: typeof FormerPlaces }>('./formerPlaces').formerPlaces
}

beforeEach(() => {
  mockFiles.clear()
  mockKeystore.clear()
  mockBroken = /^$/
  mockPlatform.OS = 'ios'
  startApp()
})

test('an encrypted store keeps its texts behind a key of its own', () => {
  openAccount().set('settings', 'of 1')
  openStore('kelvora2', { encrypted: true }).set('settings', 'of 2')
  openStore('default').set('accounts', 'of all')
  expect([openAccount().get('settings'), openAccount().isNew]).toEqual(['of 1', false])

  // The notes about keystore failures have a file too, which is empty here and would add another
  // ''.
  const keys = [...mockFiles.values()].filter(({ texts }) => texts.size > 0).map(({ encryptionKey }) => encryptionKey)
  expect(keys).toEqual([expect.stringMatching(/^.{32}$/), expect.stringMatching(/^.{32}$/), ''])
  expect(new Set(keys).size).toBe(3)
})

test('a keystore that fails costs no store', () => {
  openAccount().set('settings', 'with entries that wait')
  mockBroken = /./
  // The lock is still in memory, so the broken keystore isn't asked before the restart.
  expect(openAccount().get('settings')).toBe('with entries that wait')
  startApp()
  expect(openAccount).toThrow('busy')
  mockBroken = /^$/
  expect(openAccount().get('settings')).toBe('with entries that wait')

  // As Android does after a single failure.
  mockKeystore.delete('kelvora1-mmkv/storeKey')
  // The copy still gives the lock. Writing it back to the first place fails quietly, and succeeds
  // at the start after that.
  mockIsReadOnly = true
  startApp()
  expect(openAccount().get('settings')).toBe('with entries that wait')
  mockIsReadOnly = false
  startApp()
  expect(openAccount().get('settings')).toBe('with entries that wait')
  expect(mockKeystore.has('kelvora1-mmkv/storeKey')).toBe(true)
})

describe('on an Android phone', () => {
  const MINUTE = 60_000
  const now = jest.spyOn(Date, 'now')

  beforeEach(() => {
    mockPlatform.OS = 'android'
    now.mockReturnValue(0)
    openAccount().set('settings', 'before')
    // Fails the lock and its copy, but neither the probe nor the "-next" service, where the store
    // can go on.
    mockBroken = /^kelvora1-mmkv(?:-copy)?\//
    startApp()
  })
  afterAll(() => now.mockRestore())

  // The failures at 0 and 9 minutes are noted and thrown. At 10 minutes the span since the first
  // reaches the limit, so the lock counts as lost and a second file takes 'after'.
  const failForTenMinutes = () => {
    expect(openAccount).toThrow('busy')
    now.mockReturnValue(9 * MINUTE)
    expect(openAccount).toThrow('busy')
    now.mockReturnValue(10 * MINUTE)
    openAccount().set('settings', 'after')
  }

  test('a keystore that never recovers locks nobody out', () => {
    failForTenMinutes()
    now.mockReturnValue(24 * 60 * MINUTE)
    startApp()
    expect(openAccount().get('settings')).toBe('after')
  })

  test('one that recovers gives the store back, with what another one has taken meanwhile', () => {
    failForTenMinutes()
    mockBroken = /^$/
    // Both at once would part what belongs together.
    expect(openAccount().get('settings')).toBe('after')
    startApp()
    // Held in a variable, since `meanwhile` is given at one opening per start. Clearing it also
    // ends the note that the lock was lost.
    const account = openAccount()
    expect([account.get('settings'), account.meanwhile?.get('settings')]).toEqual(['before', 'after'])
    account.meanwhile?.clear()
    startApp()
    expect(openAccount().meanwhile).toBeUndefined()
  })

  test('one that deletes what it is asked for keeps a copy', () => {
    mockBroken = /^$/
    mockForgets = true
    // The first entry goes, then the probe can't be written, which throws before the copy is asked
    // for.
    for (let time = 0; time < 3; time++) expect(openAccount).toThrow('takes nothing')
    mockForgets = false
    expect(openAccount().get('settings')).toBe('before')
  })

  test('two failures with days between them are two', () => {
    expect(openAccount).toThrow('busy')
    // More than an hour after the last failure the count begins anew; otherwise 48 hours would
    // pass for a lost lock.
    now.mockReturnValue(48 * 60 * MINUTE)
    expect(openAccount).toThrow('busy')
    mockBroken = /^$/
    expect(openAccount().get('settings')).toBe('before')
  })
})

test('a store without its key is put aside, and the account goes on in a new one', () => {
  openAccount().set('settings', 'before the backup')
  const file = [...mockFiles.values()].find(({ texts }) => texts.has('settings'))
  mockKeystore.clear()
  // The time is part of a new file's id, so 5 keeps it apart from the old file.
  jest.spyOn(Date, 'now').mockReturnValue(5)
  startApp()
  openAccount().set('settings', 'after it')
  expect(openAccount().get('settings')).toBe('after it')
  expect(file?.texts.get('settings')).toBe('before the backup')
})

test('what the version before has kept is read once, when it can be read', () => {
  let isReadable = false
  formerPlaces.push((name) => {
    if (!isReadable) throw new Error('Not now')
    return name === 'kelvora1' ? { settings: 'of the version before' } : undefined
  })
  // Throws before the file is made, so the next opening still finds the store new and reads again.
  expect(openAccount).toThrow('Not now')
  isReadable = true
  expect(openAccount().get('settings')).toBe('of the version before')
  openAccount().set('settings', 'changed')
  expect(openAccount().get('settings')).toBe('changed')
  expect(openStore('kelvora2').isNew).toBe(true)
})
