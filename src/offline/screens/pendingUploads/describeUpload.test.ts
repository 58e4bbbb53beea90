/*
 * Checks the texts that the pending uploads show for entries that failed: the advice, the card's
 * subtitle and the explanation in the dialog. The entries are variants of one waiting entry, and
 * the expected texts are the English ones.
 */
import { i18n } from '@/i18n'
import type { OfflineQueueEntry } from '@/storage'
import { waitingEntry } from '@/storage/entryForTests'

import { adviceOn, describeUpload, explainError } from './describeUpload'

test('nobody is told to open an entry that can no longer be read', () => {
  const data = JSON.stringify({ startTime: 0, finishTime: 0, locked: false, values: { Fatigue: 'Tired' } })
  const entry = { ...waitingEntry, data, error: 'saveError' } as const
  expect(adviceOn(entry)).toBe('may-be-corrected')
  expect(adviceOn({ ...entry, error: 'noPermission' })).toBe('may-be-read')
  // The last nine characters hold the value and both closing braces, so what remains ends after
  // `"Fatigue":` and is no valid JSON.
  expect(adviceOn({ ...entry, data: data.slice(0, -9) })).toBeUndefined()
})

test("what has become of a squad's entry stands above its names, which can fill the card", () => {
  const entry = { ...waitingEntry, athletes: ['Maya Thornton', 'Liam Castro'], error: 'saveError' } as const
  const { subtitle } = describeUpload(entry, { isCoach: true, t: i18n.t })
  // The first line of the subtitle is not judged here, only the order of those after it.
  expect(subtitle.split('\n').slice(1)).toEqual(['Error uploading. Tap to find out more', 'Maya Thornton, Liam Castro'])
})

/**
 * Names and ids belong together by position: user 4 is the second athlete, user 5 the third.
 */
const group = {
  ...waitingEntry,
  athletes: ['Maya Thornton', 'Liam Castro', 'Nora Haugen'],
  groupUserIds: [3, 4, 5],
  isGroupEntry: true,
}

/**
 * The entry as a whole counts as locked, so a differing reason in the result must come from
 * `refused`.
 */
const explain = (refused: OfflineQueueEntry['refused']) =>
  explainError({ ...group, error: 'locked', refused }, 'Wellness', i18n.t)

test('each who was refused for another reason reads their own', () => {
  const refused = [
    { userId: 4, error: 'locked' },
    { userId: 5, error: 'saveError', errorReason: 'The season is over.' },
  ] as const
  expect(explain(refused)).toBe(
    'Not saved: Liam Castro, Nora Haugen. All others are saved.\n\n' +
      'Liam Castro: It was locked after you opened it, so your changes can’t be saved.\n' +
      'Nora Haugen: The season is over.',
  )
  // With a single person refused, the reason stands without a name in front, since the line above
  // has already given it.
  expect(explain(refused.slice(1))).toBe('Not saved: Nora Haugen. All others are saved.\n\nThe season is over.')
})

test('a question about some of a group names them alone', () => {
  // `goneUserIds` lists the users, while `similarIds` has them as keys. Both point to user 4, so
  // the same name is expected from each.
  const questions = [
    { ...group, error: 'gone', goneUserIds: [4] },
    { ...group, error: 'maybeSaved', similarIds: { 4: 7 } },
  ] as const
  for (const entry of questions) {
    expect(describeUpload(entry, { isCoach: true, t: i18n.t }).subtitle).toMatch(/\nLiam Castro$/)
    expect(explainError(entry, 'Wellness', i18n.t)).toMatch(/^Liam Castro\n/)
  }
})
