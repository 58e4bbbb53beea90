import { i18n } from '@/i18n'
import { waitingEntry } from '@/storage/entryForTests'

import { adviceOn, describeUpload } from './describeUpload'

test('nobody is told to open an entry that can no longer be read', () => {
  const data = JSON.stringify({ startTime: 0, finishTime: 0, locked: false, values: { Fatigue: 'Tired' } })
  const entry = { ...waitingEntry, data, error: 'saveError' } as const
  expect(adviceOn(entry)).toBe('may-be-corrected')
  expect(adviceOn({ ...entry, error: 'noPermission' })).toBe('may-be-read')
  expect(adviceOn({ ...entry, data: data.slice(0, -9) })).toBeUndefined()
})

test("what has become of a squad's entry stands above its names, which can fill the card", () => {
  const entry = { ...waitingEntry, athletes: ['Maya Thornton', 'Liam Castro'], error: 'saveError' } as const
  const { subtitle } = describeUpload(entry, { isCoach: true, t: i18n.t })
  expect(subtitle.split('\n').slice(1)).toEqual(['Error uploading. Tap to find out more', 'Maya Thornton, Liam Castro'])
})
