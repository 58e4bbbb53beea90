import { storedTexts } from '@/platform/key-value/double'

import { readDamaged } from './readDamaged'
import { accountStorage } from './SecureStorage'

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
      expect(Array.isArray(whole) ? whole.slice(0, value.length) : whole).toEqual(value)
    }
    const places = [text.indexOf(',"kioskMode'), text.indexOf(',"last'), text.indexOf(',"offlineQueue')]
    expect(read.length).toBeGreaterThanOrEqual(places.filter((place) => place < end).length)
  }
  const cutInSecond = text.indexOf('"id":2') + 20
  expect(readDamaged(text.slice(0, cutInSecond))).toEqual({ ...settings, offlineQueue: queue.slice(0, 1) })
  // What the write had not reached yet is what had stood there before.
  expect(readDamaged(`${text.slice(0, cutInSecond)}\0\0,"x":[1]}]}`)).toMatchObject({ offlineQueue: queue.slice(0, 1) })
})

test('a damaged record stays on the device when what could be read of it is written', () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  const damaged = text.slice(0, -30)
  storedTexts.set('kelvora5', new Map([['settings', damaged]]))
  const storage = accountStorage(5)
  const read = storage.get('settings')
  expect([read?.kioskMode, storage.isDamaged('settings')]).toEqual([true, true])
  storage.set('settings', read ?? {})
  expect([storage.get('settings')?.kioskMode, storage.isDamaged('settings')]).toEqual([true, false])
  expect([...(storedTexts.get('kelvora5')?.values() ?? [])]).toContain(damaged)
})
