/*
 * Checks how a correction is laid over the entry that the server holds by now. Each case starts
 * from the same entry as last sent, changes some values here and others there, and looks at what
 * would be sent. The server's answer is faked, while merging, locks and reading the stored entry
 * run as they do in the app. Instead of an entry the result can be a reason not to send, or null
 * when nothing is left to send.
 */
import { kelvoraAPI } from '@/api'
import { answerRequests } from '@/platform/http/double'

import type { EventRecord } from '../Event'
import { entryOf, openViewModel } from './formForTests'
import { overStored } from './overStored'
import { NOTHING_SENT, type SentNote } from './SentEntries'

const { selectedForm: form } = openViewModel([
  { name: 'Minutes', formItemType: 'Number' },
  { name: 'Effort', formItemType: 'Number' },
  { name: 'Load', formItemType: 'Calculation' },
  { name: 'Treated By', formItemType: 'Related Event Summary' },
  // The app doesn't show it.
  { name: 'Grade', formItemType: 'Rating' },
])
const HOUR = 3_600_000
/**
 * The id must be above 0, because an entry without one is returned untouched before the server is
 * asked.
 */
const before = entryOf({ Minutes: 30, Effort: 5, Load: 150 }, { id: 42, formId: 12 })

/** What goes to the server, where it has this by now. */
async function correct(
  values: object,
  there: Partial<EventRecord> | null,
  known: Partial<SentNote> = { arrived: [before] },
) {
  // With null for what is there, the server answers with nothing, which stands for a deleted
  // entry.
  const stored = there && form.write(before.with({ updatedAt: new Date(), ...there }))
  answerRequests(() => ({ body: stored }))
  const merged = await overStored(
    before.with({ values: { ...before.values, ...values } }),
    { ...NOTHING_SENT, ...known },
    {
      form,
      offset: 0,
      typedAt: Date.now(),
      // Load follows from the merged values, so 40 minutes at effort 6 give 240, a sum that
      // neither side had.
      recalculate: async (event) =>
        event.with({
          values: { ...event.values, Load: Number(event.values['Minutes']) * Number(event.values['Effort']) },
        }),
    },
  )
  // Wrapped in an object, a reason or null can be compared in the same way as merged values.
  if (merged === null || typeof merged === 'string') return { instead: merged }
  return { ...merged.values, ...merged.unread, isLocked: merged.locked }
}

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
})

test.each<[string, object, Partial<EventRecord> | null, object]>([
  [
    'what others have changed, and the sum of both changes',
    { Minutes: 40 },
    { values: { Minutes: 30, Effort: 6, Load: 180 } },
    { Minutes: 40, Effort: 6, Load: 240 },
  ],
  [
    'no summary of linked entries that could not be worked out',
    { Minutes: 40, 'Treated By': 'Greta' },
    { values: { ...before.values, 'Treated By': 'Greta\nMartin' } },
    { Minutes: 40, 'Treated By': 'Greta\nMartin' },
  ],
  ['what the app does not show', { Minutes: 40, Load: 200 }, { unread: { Grade: '4' } }, { Minutes: 40, Grade: '4' }],
  [
    'nothing once more that is there already',
    { Minutes: 40, Load: 200 },
    { values: { Minutes: 40, Effort: 5, Load: 200 } },
    { instead: null },
  ],
  ['nothing into an entry that somebody has locked', { Minutes: 40 }, { locked: true }, { instead: 'locked' }],
  ['nothing into an entry that somebody has deleted', { Minutes: 40 }, null, { instead: 'gone' }],
])('a correction takes %s to the server', async (_, values, there, sent) => {
  const merged = await correct(values, there)
  expect(merged).toMatchObject(sent)
})

// A lock among the versions sent from here doesn't count as somebody else's. The mark in the
// result comes from the server's entry, so an old lock from here doesn't close it again.
test('what was locked from here can be corrected, and stays open once somebody has unlocked it', async () => {
  const known = { arrived: [before.with({ locked: true })] }
  expect(await correct({ Minutes: 40 }, { locked: true }, known)).toMatchObject({ Minutes: 40, isLocked: true })
  expect(await correct({ Minutes: 40 }, { locked: false }, known)).toMatchObject({ Minutes: 40, isLocked: false })
})

test.each([
  ['stays where others have entered something else before it was typed', 1, 40],
  ['gives way to what others have entered since', -1, 50],
])('a correction whose answer was lost %s, whatever is typed later', async (_, minutesLater, Minutes) => {
  const values = { ...before.values, Minutes: 40 }
  // The server's entry is an hour old, and the lost correction lies a minute after or before it.
  // Only changes newer than the stored entry win over it: after it Minutes stays 40, before it the
  // server's 50 wins. Effort is typed now and wins both times.
  const lost = before.with({ values, updatedAt: new Date(Date.now() - HOUR + minutesLater * 60_000) })
  const there = { values: { ...before.values, Minutes: 50 }, updatedAt: new Date(Date.now() - HOUR) }
  // What is given here replaces the helper's default as a whole, so the version that arrived has
  // to be named again.
  const known = { arrived: [before], corrections: [lost] }
  expect(await correct({ Minutes: 40, Effort: 6 }, there, known)).toMatchObject({ Minutes, Effort: 6 })
})

test('where nobody knows what was sent, all that is here counts as a correction', async () => {
  const there = { values: { Minutes: 20, Effort: 6, Load: 120 }, unread: { Grade: '4' } }
  // With no sent version, the server's entry serves as the starting point of the comparison.
  // Effort 5 therefore counts as typed here and replaces the 6, although nobody changed it; Grade,
  // unknown to the form, is kept.
  expect(await correct({ Minutes: 40 }, there, { arrived: [] })).toMatchObject({
    Minutes: 40,
    Effort: 5,
    Grade: '4',
  })
})
