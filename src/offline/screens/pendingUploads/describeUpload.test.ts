import { i18n } from '@/i18n'
import { waitingEntry } from '@/storage/entryForTests'

import { adviceOn, describeUpload, explainError } from './describeUpload'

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

test('a question about some of a group names them alone', () => {
  const group = {
    ...waitingEntry,
    athletes: ['Maya Thornton', 'Liam Castro'],
    groupUserIds: [3, 4],
    isGroupEntry: true,
  }
  const questions = [
    { ...group, error: 'gone', goneUserIds: [4] },
    { ...group, error: 'maybeSaved', similarIds: { 4: 7 } },
  ] as const
  for (const entry of questions) {
    expect(describeUpload(entry, { isCoach: true, t: i18n.t }).subtitle).toMatch(/\nLiam Castro$/)
    expect(explainError(entry, 'Wellness', i18n.t)).toMatch(/^Liam Castro\n/)
  }
})
