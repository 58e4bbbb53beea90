/*
 * Drives `SettingsStore` against key-value texts in memory and compares what it holds with what it
 * has written. A second `SettingsStore` on the same texts plays the restarted app. Failures of the
 * device are played by making `get` or `set` of one store's map throw, so that map must exist
 * before it is spied on.
 */
import { storedTexts } from '@/platform/key-value/double'
import { accountStorage } from '@/storage'
import { waitingEntry } from '@/storage/entryForTests'

import { SettingsStore } from './SettingsStore'

const coachWidgets = () => ['currentGroup', 'favoriteDashboards', 'reports']
/**
 * A missing store or key gives null instead of a parse error.
 */
const stored = (store: string, key = 'settings') => JSON.parse(storedTexts.get(store)?.get(key) ?? 'null')
/**
 * Puts a new map in place of the whole store, so a spy on the former map would no longer see
 * anything.
 */
const store = (name: string, text: string) => storedTexts.set(name, new Map([['settings', text]]))

beforeEach(() => {
  storedTexts.clear()
  jest.spyOn(console, 'log').mockImplementation()
})

test('settings survive a restart, each part in its own store', () => {
  const settings = new SettingsStore(coachWidgets)
  settings.openAccount(accountStorage(7))
  settings.setSetting('displayListsAsGrid', true)
  settings.setMultipleSettings({ account: { kioskMode: true, offlineQueue: [waitingEntry] } })

  const restarted = new SettingsStore(coachWidgets)
  expect(restarted.settings.app.displayListsAsGrid).toBe(true)
  // Until an account is opened, the account part holds the defaults alone.
  expect(restarted.settings.account.kioskMode).toBe(false)
  restarted.openAccount(accountStorage(7))
  expect(restarted.settings.account).toMatchObject({
    activeWidgets: coachWidgets(),
    initialised: true,
    kioskMode: true,
    offlineQueue: [waitingEntry],
  })
  expect(stored('default')).not.toHaveProperty('kioskMode')
})

test('no account receives what belongs to another or to nobody', () => {
  store('kelvora8', JSON.stringify({ offlineQueue: [waitingEntry], keyOfALaterVersion: 1 }))
  const settings = new SettingsStore(coachWidgets)
  // Nobody is signed in, so this stays in memory, and opening account 7 replaces the account part
  // along with it.
  settings.setSetting('kioskMode', true)
  settings.openAccount(accountStorage(7))
  settings.setSetting('kioskFormIds', ['5'])
  settings.openAccount(accountStorage(8))
  // Unknown keys are read into the settings and written back with them, so they outlast the
  // rewrite on opening.
  expect(stored('kelvora8')).toMatchObject({ offlineQueue: [waitingEntry], kioskMode: false, keyOfALaterVersion: 1 })
  expect(stored('kelvora8')).not.toHaveProperty('kioskFormIds')

  settings.openAccount(null)
  // Without a store the account part falls back to the defaults, and the two records on the device
  // stay as they were.
  expect(settings.settings.account).toMatchObject({ initialised: undefined, offlineQueue: undefined })
  expect(stored('kelvora7')).toMatchObject({ kioskFormIds: ['5'] })
  expect(stored('kelvora8')).toMatchObject({ offlineQueue: [waitingEntry] })
  expect(stored('kelvora7')).not.toHaveProperty('keyOfALaterVersion')
})

describe('a record that cannot be read', () => {
  beforeEach(() => jest.spyOn(console, 'warn').mockImplementation())

  test('is kept under another key before anything takes its place', () => {
    // Cut off in the middle, so it can't be parsed.
    const broken = '{"offlineQueue":[{"id":1,"data":"'
    store('kelvora7', broken)
    const settings = new SettingsStore(coachWidgets)
    settings.openAccount(accountStorage(7))
    expect(settings.setSetting('kioskMode', true)).toBe(true)
    expect(stored('kelvora7')).toMatchObject({ activeWidgets: coachWidgets(), kioskMode: true })
    // Looks through the values, as the key under which the text is kept doesn't matter here.
    expect([...(storedTexts.get('kelvora7')?.values() ?? [])]).toContain(broken)
  })

  test('stays in its place when it cannot be kept elsewhere', () => {
    const text = JSON.stringify({ offlineQueue: [waitingEntry] })
    const texts = new Map([['settings', text]])
    storedTexts.set('kelvora7', texts)
    const get = jest.spyOn(texts, 'get').mockImplementation(() => {
      throw new Error('The device is busy')
    })
    const settings = new SettingsStore(coachWidgets)
    settings.openAccount(accountStorage(7))
    // The change is refused by the device but still holds in memory, as the next line shows.
    expect(settings.setSetting('kioskMode', true)).toBe(false)
    expect(settings.settings.account.kioskMode).toBe(true)
    get.mockRestore()
    expect([...texts]).toEqual([['settings', text]])

    // The last save failed and the account is the same, so `openAccount` reads nothing and saves
    // what is in memory. The old text must still be there under some key.
    settings.openAccount(accountStorage(7))
    expect([...texts.values()]).toContain(text)
  })
})

test('an entry that the full device could not take outlives a renewed sign-in', () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const settings = new SettingsStore(coachWidgets)
  settings.openAccount(accountStorage(7))
  // Opening the account has already written its record, so the map to spy on exists.
  const set = jest.spyOn(storedTexts.get('kelvora7') ?? new Map(), 'set').mockImplementation(() => {
    throw new Error('No space left')
  })
  expect(settings.setSetting('offlineQueue', [waitingEntry])).toBe(false)
  set.mockRestore()
  // Reading the record again would lose the entry, which is in memory alone. As the last save
  // failed, it is written now instead.
  settings.openAccount(accountStorage(7))
  expect(stored('kelvora7')).toMatchObject({ offlineQueue: [waitingEntry] })
})

test("a changed setting writes none of the server's copies, which the version before had among the settings", () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const forms = { offlineFormData: [{ id: 3, name: 'Training', schema: '{}', translations: '' }] }
  store('kelvora7', JSON.stringify(forms))
  const texts = storedTexts.get('kelvora7') ?? new Map()
  // Opening saves the copies first, so that is the write that fails. `savedCopies` stays null, and
  // the settings are then written with the forms still among them.
  const set = jest.spyOn(texts, 'set').mockImplementationOnce(() => {
    throw new Error('No space left')
  })
  new SettingsStore(coachWidgets).openAccount(accountStorage(7))
  expect(stored('kelvora7')).toMatchObject(forms)

  // This time the copies get their own record, and the settings are written without them.
  const settings = new SettingsStore(coachWidgets)
  settings.openAccount(accountStorage(7))
  set.mockClear()
  expect(settings.setSetting('kioskMode', true)).toBe(true)
  // The copies are unchanged since their last save, so the one write is that of the settings,
  // without the form's name.
  expect(set.mock.calls).toEqual([['settings', expect.not.stringContaining('Training')]])

  const restarted = new SettingsStore(coachWidgets)
  restarted.openAccount(accountStorage(7))
  // The restarted store puts the two records together again.
  expect(restarted.settings.account).toMatchObject({ ...forms, kioskMode: true })
})

test('what changes many times in a row is written once, and to the account that it belongs to', () => {
  jest.useFakeTimers()
  const settings = new SettingsStore(coachWidgets)
  settings.openAccount(accountStorage(7))
  const set = jest.spyOn(storedTexts.get('kelvora7') ?? new Map(), 'set')
  // The second call restarts the pause, so both changes share one write, 50 ms after the last of
  // them.
  settings.setSoon({ offlineFiles: { '1|a': '1|b' } })
  settings.setSoon({ offlineQueue: [waitingEntry] })
  // Readers see the change at once; only the writing waits.
  expect(settings.settings.account.offlineQueue).toEqual([waitingEntry])
  jest.advanceTimersByTime(50)
  expect(set).toHaveBeenCalledTimes(1)
  expect(stored('kelvora7')).toMatchObject({ offlineFiles: { '1|a': '1|b' }, offlineQueue: [waitingEntry] })

  settings.setSoon({ offlineFiles: {} })
  // The waiting change is written before the store is switched, so it reaches account 7.
  settings.openAccount(accountStorage(8))
  expect(stored('kelvora7')).toMatchObject({ offlineFiles: {}, offlineQueue: [waitingEntry] })
  // That write has also cleared the timer, so nothing of account 7 can arrive in account 8 later.
  jest.runAllTimers()
  expect(stored('kelvora8')).toMatchObject({ offlineFiles: {} })
  expect(stored('kelvora8')).not.toHaveProperty('offlineQueue')
  jest.useRealTimers()
})
