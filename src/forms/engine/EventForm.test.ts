/*
 * Checks how an `EventForm` writes entries, reads them back and judges whether a save went
 * through, with a double in place of the server. A test sets the answers with `answerRequests`,
 * calls the form, and looks at the result or at `sentRequests`. The small `form` with one number
 * field is shared, while two tests build forms of their own for texts that a form can't show. The
 * requests are forgotten before each test, so index 0 is that test's first one.
 */
import { addHours } from 'date-fns'

import { kelvoraAPI } from '@/api'
import { answerRequests, sentRequests } from '@/platform/http/double'

import { Event } from './Event'
import { isUnreadColumn } from './entryFormat'
import { EventForm } from './EventForm'
import { klFormToSimpleJSON } from './klFormToSimpleJSON'
import { isList } from './values'

const form = new EventForm(
  klFormToSimpleJSON({
    id: 12,
    name: 'Wellness',
    children: [{ children: [{ children: [{ value: { name: 'Sleep', formItemType: 'Whole Number' } }] }] }],
  }),
)

// The site set here is the start of the expected paths. The list of requests is emptied in place,
// because an import can't be assigned anew.
beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  sentRequests.length = 0
})

/**
 * The start is the current time to the nearest quarter, so entries made right after each other
 * normally share it. The search for saved entries below relies on that.
 */
const entryOf = (userId: number, sleep: number) => {
  const event = form.getDefaultEvent(userId, 1, 5)
  event.setValues({ values: { Sleep: sleep } })
  return event
}

// These answers name no user, so the ids are matched to the entries by their place: 100 for user 7
// and 101 for user 9.
test('a group is saved in one call, marked as entered in a grid', async () => {
  answerRequests(() => ({ body: [{ id: 100 }, { id: 101 }] }))
  await expect(form.saveEvents({ events: [entryOf(7, 8), entryOf(9, 6)] })).resolves.toEqual([100, 101])

  expect(sentRequests).toHaveLength(1)
  expect(sentRequests[0]).toMatchObject({
    path: '/site/api/v2/event/saveAll',
    body: {
      events: [
        { event: { type: 'event', value: { entryMode: 1, userId: '7', formId: '12', rows: { 0: { Sleep: '8' } } } } },
        { event: { type: 'event', value: { entryMode: 1, userId: '9', formId: '12', rows: { 0: { Sleep: '6' } } } } },
      ],
      metadata: { type: '0' },
    },
  })
})

/**
 * An entry as the server would hold it: written like one that is sent, but under the given id
 * instead of -1.
 */
const valueOf = (id: number, sleep: number) => ({ ...form.getEventAsKLJSON({ event: entryOf(7, sleep) }).value, id })

describe('a profile', () => {
  // The same person's profile on another form comes first in each answer, so a lookup that ignored
  // the form would find id 3 and fail the tests.
  const other = { ...valueOf(3, 5), formId: 3 }

  /** Keeps what is saved, or only says so. */
  function keepProfile(profile: object | null, isKept = true) {
    let kept = profile
    answerRequests(({ path, body }) => {
      if (path.endsWith('/findAll')) return { body: { profiles: [other, ...(kept ? [kept] : [])] } }
      const { formData } = Object(body)
      // A first save comes with id -1 and gets 42, while a later one keeps its id. With `isKept`
      // false the answer is the same but nothing changes, so only reading the profile again can
      // tell the two apart.
      if (isKept) kept = { ...formData, id: formData.id > 0 ? formData.id : 42 }
      return {}
    })
  }

  test('is saved under its own id, and given as the server has it', async () => {
    keepProfile(null)
    const profile = await form.saveProfileEvent({ event: entryOf(7, 8) })
    // This entry has no id of its own either. The form finds 42 by asking first, and sends the
    // change under that id.
    expect(profile).toMatchObject({ id: 42, values: { Sleep: 8 } })
    // Whoever opened it before the server had one changes that one, too.
    expect(await form.saveProfileEvent({ event: entryOf(7, 9) })).toMatchObject({ id: 42, values: { Sleep: 9 } })
  })

  // In the first case there is no profile afterwards. In the second Sleep was to go from 8 to 9
  // and is still 8, so none of the changed fields was taken.
  test.each([null, valueOf(42, 8)])('that the server then has as before (%#) was not saved', async (profile) => {
    keepProfile(profile, false)
    await expect(form.saveProfileEvent({ event: entryOf(7, 9) })).rejects.toMatchObject({ success: false })
  })
})

test('what an entry holds that the app cannot show or read goes back with it, until something else is entered', () => {
  // Squad and Event will hold answers that are none of their options. Squad is left alone and must
  // go back as it came, while Event gets a new answer that must win over the old one.
  const items = [
    { name: 'Height', formItemType: 'Number' },
    { name: 'Emergency contact', formItemType: 'Phone' },
    { name: 'Since', formItemType: 'Date', properties: { matrix: 'true' } },
    { name: 'Growth', formItemType: 'Subtract' },
    { name: 'Squad', formItemType: 'Dropdown', options: ['Juniors', 'Seniors'] },
    { name: 'Event', formItemType: 'Dropdown', options: ['Sprint', 'Relay'] },
    { name: 'Stars', formItemType: 'Rating', multipleRecords: true },
  ]
  const schema = {
    id: 12,
    name: 'About you',
    children: [{ children: [{ children: items.map((value) => ({ value })) }] }],
  }
  const profileForm = new EventForm(klFormToSimpleJSON(schema))
  const kept = {
    'Emergency contact': '555 0100',
    Squad: 'Under 16',
    Since: '5',
    Since_dateformatstring_: '01/02/202712:00',
  }
  const row = { Height: '180.0', ...kept, Growth: '2.0', Stars: '4', Event: 'Marathon' }
  const value = { id: 3, userId: 7, formId: 12, rows: { 0: row } }
  // `read` gives null for an entry without rows. The blank entry is there for the type, and would
  // fail the expectations on what is written.
  const event = new Event(profileForm.read({ type: 'event', value }) ?? profileForm.getDefaultEvent(7, 7, 5))
  expect(event.values).toMatchObject({ Squad: null, Event: null })
  // `setValues` clears the fields it isn't given, so Squad has no value here. Its old text can
  // only come from what was set aside on reading.
  event.setValues({ values: { Height: '181', Event: 'Relay' } })
  expect(profileForm.write(event).value.rows[0]).toMatchObject({ Height: '181.0', ...kept, Event: 'Relay' })
  // The stored result of a Subtract field is the exception: it isn't sent back like the other
  // texts.
  expect(profileForm.write(event).value.rows[0]).not.toHaveProperty('Growth')
})

/**
 * A form with one plain number field and a table whose columns are the given names.
 */
const contacts = (...names: string[]) => {
  const columns = names.map((name) => ({ name, formItemType: 'Single Line Text', multipleRecords: true }))
  const fields = [{ name: 'Back squat', formItemType: 'Number' }, ...columns]
  const children = [{ children: [{ children: fields.map((value) => ({ value })) }] }]
  return new EventForm(klFormToSimpleJSON({ id: 12, name: 'About you', children }))
}

// Telephone stands only in rows that have a Name, so it is treated as part of the table and goes
// with its row. Kit also stands in a row without a Name, so it stays under its row number: 'Bat'
// remains in row 1 even though that contact is deleted.
test('what was entered under names that the form had once goes back with the entry, in tables with its row', () => {
  const former = { 'Max. Squat': '180', Tested: '5', Tested_dateformatstring_: '01/02/202712:00' }
  const rows = {
    0: { ...former, _datetimestring_: '01/02/2027', 'entered-by-user': 'Ana', Name: 'Ana', Telephone: '1', Kit: 'Bag' },
    1: { Name: 'Ben', Telephone: '2', Kit: 'Bat' },
    2: { Name: 'Cem', Telephone: '3', Kit: 'Cap' },
    3: { Kit: 'Disc' },
  }
  const contactForm = contacts('Name', 'Mobile')
  const read = contactForm.read({ type: 'event', value: { id: 3, userId: 7, formId: 12, rows } })
  const event = new Event(read ?? contactForm.getDefaultEvent(7, 7, 5))
  const [table] = contactForm.tables
  // Ben's row is deleted, and Cem has no name any more.
  const cells = Object.entries(event.values).filter(([name]) => isUnreadColumn(name))
  expect(cells.map(([name]) => name)).toEqual(table?.unreadKeys.filter((key) => key in event.values))
  // Unread columns are lists with one text for each row, so deleting the second row must shorten
  // them like the visible columns. They also have to be passed to `setValues`, which would clear
  // them otherwise.
  const moved = cells.map(([name, texts]) => [name, isList(texts) ? [texts[0], texts[2]] : texts])
  event.setValues({ values: { ...Object.fromEntries(moved), Name: ['Ana', ''], Mobile: ['', ''], 'Back squat': 190 } })
  const written = contactForm.write(event).value.rows
  expect(written[0]).toMatchObject({ ...former, 'Back squat': '190.0', Name: 'Ana', Telephone: '1', Kit: 'Bag' })
  // Not every unknown name in the first row is the name of a former field: this one must not
  // return as such a text.
  expect(written[0]).not.toHaveProperty('entered-by-user')
  // Nobody knows whether what the fourth row holds alone belongs to the contacts.
  expect({ ...written, 0: undefined }).toEqual({
    0: undefined,
    1: { Kit: 'Bat' },
    2: { Kit: 'Cap' },
    3: { Kit: 'Disc' },
  })
})

test("previous entries are those before the server's time, and missing for who has none", async () => {
  const json = form.getEventAsKLJSON({ event: entryOf(7, 8) })
  answerRequests(() => ({ body: [json, null] }))
  const previous = await form.getPreviousMultipleEvents({ unixTime: 1000, userIds: [7, 9], offset: 50 })
  // The null for user 9 leaves no gap in the list.
  expect(previous).toEqual([expect.objectContaining({ userId: 7, values: { Sleep: 8 } })])
  // The offset is added to the time that is asked about: 1000 + 50.
  expect(sentRequests[0]?.body).toEqual({ userIds: [7, 9], formId: 12, today: 1050 })
})

// Only an id above 0 proves a save. The first four answers have none, which becomes NaN, and '-1'
// is the mark of an entry that the server doesn't have.
test.each([['<!DOCTYPE html><title>Maintenance</title>'], [null], [undefined], [{}], [{ id: '-1' }]])(
  'an entry to whose save %j is answered was not saved',
  async (body) => {
    answerRequests(() => ({ body }))
    await expect(form.saveEvent({ event: entryOf(7, 8) })).rejects.toMatchObject({ success: false })
  },
)

test('an entry is found on the server by its person, times and typed values, unless that is another one', async () => {
  const [event, changed] = [entryOf(7, 8), entryOf(7, 9)]
  // The ids become 100 for another person, 101 for the changed value, and 102 and 103 for two
  // equal copies. They are texts here, yet come back as numbers.
  const stored = [entryOf(9, 8), changed, event, event].map((entry, index) => ({
    type: 'event',
    value: { ...form.getEventAsKLJSON({ event: entry }).value, id: String(100 + index) },
  }))
  answerRequests(() => ({ body: stored }))
  // 102 is held by another entry, so the second copy is found. Nothing similar is looked for once
  // an entry itself is found.
  expect(await form.findSavedEvents({ events: [event], offset: 50, heldIds: [102] })).toEqual({
    ids: [103],
    similarIds: [null],
  })
  // An id is given out once, so three equal entries share two copies. The third finds only 101,
  // with the same person and start but Sleep 9, and that is reported as similar, not as saved.
  expect(await form.findSavedEvents({ events: [event, event, event], heldIds: [] })).toEqual({
    ids: [102, 103, null],
    // Somebody may have corrected it.
    similarIds: [null, null, 101],
  })
  // What was there before it was sent is somebody else's.
  const later = event.with({ enteredOnTime: addHours(event.updatedAt, 1) })
  // 102 and 103 are held, and 101 was saved about an hour before this entry was entered. That is
  // more than the minute that is allowed, so it isn't similar either.
  expect(await form.findSavedEvents({ events: [later], heldIds: [102, 103] })).toEqual({
    ids: [null],
    similarIds: [null],
  })
  // Only the first search had an offset. A start of 1,000,000 would become 1,000,050 and be
  // searched from 940,050 to 1,060,050, a minute to either side.
  const start = event.startTime.getTime() + 50
  expect(sentRequests[0]?.body).toEqual({ userIds: [7], formId: 12, start: start - 60_000, end: start + 60_000 })
})
