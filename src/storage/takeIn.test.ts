/*
 * Joins two stores with takeIn and reads back what the first one then holds. The first test covers
 * plain entries, settings that both stores have, and the emptied second store. The second feeds in
 * settings text that breaks off midway.
 */
import { openStore } from '@/platform/key-value'

import { takeIn } from './takeIn'

test('a store that can be opened again has the entries of both, and a kiosk that has begun meanwhile', () => {
  const own = openStore('own')
  own.set('settings', JSON.stringify({ activeWidgets: ['own'], kioskMode: false, offlineQueue: [{ id: 1 }] }))
  own.set('entry/2', 'own')
  const other = openStore('other')
  const kiosk = { kioskMode: true, kioskFormIds: ['9'], kioskExpectedEntryRules: [] }
  other.set('settings', JSON.stringify({ activeWidgets: [], ...kiosk, offlineQueue: [{ id: 3 }] }))
  other.set('entry/4', 'other')
  takeIn(own, other)
  // Its own activeWidgets win, but the other's running kiosk beats its own false. The other's
  // queue comes first, so 3 stands before 1.
  expect(JSON.parse(own.get('settings') ?? '')).toEqual({
    activeWidgets: ['own'],
    ...kiosk,
    offlineFiles: {},
    offlineQueue: [{ id: 3 }, { id: 1 }],
  })
  expect([own.get('entry/2'), own.get('entry/4'), other.keys()]).toEqual(['own', 'other', []])
})

test('what can be read of damaged settings is joined, too', () => {
  const own = openStore('damaged')
  own.set('settings', '{"kioskMode":true,"offlineQueue":[{"id":1},{"id":2')
  const other = openStore('whole')
  other.set('settings', '{"offlineQueue":[{"id":3}]}')
  takeIn(own, other)
  expect(JSON.parse(own.get('settings') ?? '')).toMatchObject({ kioskMode: true, offlineQueue: [{ id: 3 }, { id: 1 }] })
  // The key ends in the time of writing, so only its beginning can be checked.
  expect(own.keys()).toContainEqual(expect.stringMatching(/^settings\.unreadable\./))
})
