import { waitingEntry } from '@/storage/entryForTests'

import { adviceOn } from './describeUpload'

test('nobody is told to open an entry that can no longer be read', () => {
  const data = JSON.stringify({ startTime: 0, finishTime: 0, locked: false, values: { Fatigue: 'Tired' } })
  const entry = { ...waitingEntry, data, error: 'saveError' } as const
  expect(adviceOn(entry)).toBe('may-be-corrected')
  expect(adviceOn({ ...entry, error: 'noPermission' })).toBe('may-be-read')
  expect(adviceOn({ ...entry, data: data.slice(0, -9) })).toBeUndefined()
})
