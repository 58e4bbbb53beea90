/*
 * Feeds broken and ill-fitting texts to `readDamaged` and to `SecureStorage`, whose stored texts
 * lie in the `storedTexts` map of the double. The storage tests fill that map before they read.
 * `get` marks a record that it can't read in full, and the next `set` acts on that mark, so the
 * order of these calls matters. The marks are shared by all instances, which is why each test has
 * an account id of its own.
 */
import { storedTexts } from '@/platform/key-value/double'

import { readDamaged } from './readDamaged'
import { accountStorage, defaultStorage } from './SecureStorage'

/**
 * The escaped quotes, the comma and the brackets inside `data` must not be taken for the record's
 * own when the text is split.
 */
const queue = [
  { id: 1, data: '{"rows":[{"Note":"a \\"b\\", c"}]}', synced: false },
  { id: 2, data: '{"rows":[]}', synced: false },
]
const settings = { activeWidgets: ['forms'], kioskMode: true, lastHealthKitSyncTime: 1700, offlineQueue: queue }
const text = JSON.stringify({ ...settings, offlineUser: { user: { id: 7 } } })

test('of a record that is cut off anywhere, what is whole is read and nothing else', () => {
  for (let end = 1; end < text.length; end++) {
    const read = Object.entries(readDamaged(text.slice(0, end)) ?? {})
    for (const [name, value] of read) {
      const whole: unknown = JSON.parse(text)[name]
      // A list may lack its last items, so it is compared with as many of the whole one. Any other
      // value must be complete: 1700 cut to 17 would fail here.
      expect(Array.isArray(whole) ? whole.slice(0, value.length) : whole).toEqual(value)
    }
    // The commas behind the first three members. Once one is in the slice, the member before it is
    // complete and has to be read, so reading too little fails as well.
    const places = [text.indexOf(',"kioskMode'), text.indexOf(',"last'), text.indexOf(',"offlineQueue')]
    expect(read.length).toBeGreaterThanOrEqual(places.filter((place) => place < end).length)
  }
  // Ends inside the `data` text of the second entry, so only the first is whole.
  const cutInSecond = text.indexOf('"id":2') + 20
  expect(readDamaged(text.slice(0, cutInSecond))).toEqual({ ...settings, offlineQueue: queue.slice(0, 1) })
  // What the write had not reached yet is what had stood there before.
  expect(readDamaged(`${text.slice(0, cutInSecond)}\0\0,"x":[1]}]}`)).toMatchObject({ offlineQueue: queue.slice(0, 1) })
})

test('a damaged record stays on the device when what could be read of it is written', () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  // The cut falls in the name `offlineUser`; the members before it are whole.
  const damaged = text.slice(0, -30)
  storedTexts.set('kelvora5', new Map([['settings', damaged]]))
  const storage = accountStorage(5)
  const read = storage.get('settings')
  expect([read?.kioskMode, storage.isDamaged('settings')]).toEqual([true, true])
  // Because `get` has marked the record, `set` first copies the old text to a key with
  // ".unreadable." in it.
  storage.set('settings', read ?? {})
  expect([storage.get('settings')?.kioskMode, storage.isDamaged('settings')]).toEqual([true, false])
  expect([...(storedTexts.get('kelvora5')?.values() ?? [])]).toContain(damaged)
})

test('what another version has written otherwise costs nothing else, and stays on the device', () => {
  jest.spyOn(console, 'log').mockImplementation()
  const accounts = [
    { id: '5', url: 'https://a/b', username: 'anna', type: 'retina', pinEnabled: true, later: [1] },
    'ben',
  ]
  const kept = { kioskMode: 'yes', activeWidgets: ['forms'], offlineQueue: [null, 7, ...queue], offlineUser: null }
  storedTexts.set('default', new Map([['accounts', JSON.stringify(accounts)]]))
  storedTexts.set(
    'kelvora6',
    new Map([
      ['settings', JSON.stringify(kept)],
      ['entry/3', '7'],
      ['entry/4', 'null'],
    ]),
  )
  const storage = accountStorage(6)

  // The id '5' becomes a number, the unknown type falls back to 'password', `active` gets its
  // default, and 'ben' is dropped.
  expect(defaultStorage.get('accounts')).toEqual([
    { id: 5, url: 'https://a/b', username: 'anna', type: 'password', active: false, pinEnabled: true, later: [1] },
  ])
  expect(storage.get('settings')).toMatchObject({ activeWidgets: ['forms'], offlineQueue: queue })
  expect(storage.get('settings')).not.toHaveProperty('kioskMode')
  // One that can't be read isn't one that has gone.
  expect([storage.get('entry/3'), storage.get('entry/4')]).toEqual([undefined, null])
  // The new record holds nothing of the old one, so the old text can only be found where `set` has
  // put it aside.
  storage.set('settings', {})
  expect([...(storedTexts.get('kelvora6')?.values() ?? [])]).toContain(JSON.stringify(kept))

  storage.set('settings', JSON.parse(JSON.stringify({ ...kept, kioskMode: true, offlineQueue: [null, ...queue] })))
  expect([storage.get('settings')?.kioskMode, storage.isDamaged('settings')]).toEqual([true, false])
})

test('an answer that the device has kept is there as far as it is what it should be', () => {
  jest.spyOn(console, 'log').mockImplementation()
  const row = { 0: { City: 'Merrin' } }
  const kept = {
    offlineFiles: { '1|a.pdf': '1|/copies/a.pdf', '2|b.pdf': ['/copies/b.pdf'] },
    // Downloads that had failed in an older version.
    offlineFormData: [{ id: '3', name: 'Training' }, { name: 'Wellness' }],
    offlineDatabases: [{ id: 4, name: 'Venues', formsInUse: '3', records: [{ id: 5, rows: row }, { id: 6 }] }],
    offlineUser: { permissions: [] },
    offlineAthletesInCurrentGroup: [{ id: 7, firstName: null, lastName: 'Lund', avatarId: 8 }, 'Ben'],
  }
  storedTexts.set('kelvora7', new Map([['settings', JSON.stringify(kept)]]))
  // What lacks a required part is left out, such as the form without an id or the user record
  // without `user`. Where the shape has a default, that steps in: `firstName` null becomes an
  // empty text.
  expect(accountStorage(7).get('settings')).toEqual({
    offlineFiles: { '1|a.pdf': '1|/copies/a.pdf' },
    offlineFormData: [{ id: 3, name: 'Training', schema: '', translations: '' }],
    offlineDatabases: [
      { id: 4, name: 'Venues', formsInUse: [], schema: '', suggestions: [], records: [{ id: 5, rows: row }] },
    ],
    offlineAthletesInCurrentGroup: [{ id: 7, firstName: '', lastName: 'Lund', avatarId: 8 }],
  })
})
