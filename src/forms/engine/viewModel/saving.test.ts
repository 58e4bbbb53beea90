/*
 * Runs saves of a form from its typed values to what leaves the device, with a double in place of
 * the network. A test sets how requests are answered, opens a view model, calls `handleSave` with
 * values and settings, and then reads the recorded requests, the queue or the form's own state.
 * Online saves end up in `sentRequests`, offline ones in `queue`; both are shared by the tests and
 * emptied before each. The order of requests matters throughout, since a save may first look for
 * an entry that an earlier try has left on the server.
 */
import { type EventJSON, kelvoraAPI } from '@/api'
import { answerRequests, HttpFailure, sentRequests } from '@/platform/http/double'

import { column, entryOf, openViewModel, saveSettings } from './formForTests'
import type { EntryToQueue } from './saving'
import { EntryGone } from './SentEntries'

/**
 * Months count from zero, so this is 4 March 2024, 09:00 in the local time zone.
 */
const start = new Date(2024, 2, 4, 9)
const times = { __startTime: start, __finishTime: new Date(2024, 2, 4, 10) }

/** Keeps queued entries as the device would: as text, by their ids. */
const queue = new Map<number, Omit<EntryToQueue, 'eventValues'> & { data: Record<string, unknown> }>()

function saveEntryToQueue({ eventValues, ...entry }: EntryToQueue) {
  // The round trip through text cuts the tie to the event, so later changes to the draft can't
  // reach what is queued. Saving again under the same id replaces the entry.
  queue.set(Number(entry.existingId), { ...entry, data: JSON.parse(JSON.stringify(eventValues)) })
}

/**
 * The first entry of an empty queue gets 1000, well apart from the server ids used here, such as
 * 42 or 77.
 */
const online = saveSettings({ saveEntryToQueue, newQueueId: () => 1000 + queue.size })
const offline = { ...online, isOfflineEntry: true }

/**
 * Keeps the last two parts of a path, so that a read of entry 42 shows as `event/42`.
 */
const operations = () => sentRequests.map(({ path }) => path.split('/').slice(-2).join('/'))

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  // An imported binding can't be assigned, so the shared array is emptied in place.
  sentRequests.length = 0
  queue.clear()
  jest.spyOn(console, 'warn').mockReturnValue()
})

test('an entry that cannot be read back after its save is changed by the next save, not doubled', async () => {
  const form = openViewModel([{ name: 'Note', formItemType: 'Single Line Text' }])
  // The save gets its id, but the read that follows fails. That failure is logged and not thrown,
  // because the entry is already stored.
  answerRequests(({ method }) => (method === 'GET' ? { status: 500 } : { body: { id: '42' } }))

  await form.handleSave({ ...times, Note: 'a' }, online)
  expect(form.eventId).toBe(42)
  expect(operations()).toEqual(['event/saveIEvent', 'event/42'])

  await form.handleSave({ ...times, Note: 'b' }, online)
  // Requests 0 and 1 are the first save and its failed read, so 2 is the second save. Without the
  // id 42 it would create another entry.
  expect(sentRequests[2]?.body).toMatchObject({ event: { value: { id: '42', rows: { 0: { Note: 'b' } } } } })
})

test('an entry that is read back keeps its times, though the server gives them by another clock', async () => {
  const form = openViewModel([])
  const hour = 3_600_000
  // By the server's clock the entry starts at 10:00. Read with an offset of one hour, that is
  // 09:00 again, the time that was entered.
  const stored = { id: '42', userId: 1, formId: 12, rows: { 0: {} }, startTime: Number(start) + hour }
  answerRequests(({ method }) => ({
    body:
      method === 'GET' ? { type: 'event', value: { ...stored, finishTime: stored.startTime + hour } } : { id: '42' },
  }))
  await form.handleSave(times, saveSettings({ offset: hour }))
  expect(form.draftEvent.startTime).toEqual(start)
})

test('an entry whose answer was lost is looked for, and changed by the next save', async () => {
  const form = openViewModel([{ name: 'Note', formItemType: 'Single Line Text' }])
  const saved: object[] = []
  answerRequests(({ path, body }) => {
    if (path.endsWith('InTimeRange')) return { body: saved }
    if (path.endsWith('/77')) return { body: saved[0] }
    const { event } = Object(body)
    // The entry is stored before the connection breaks, so the server has it under 77 while the
    // form has learned no id.
    saved.push({ ...event, value: { ...event.value, id: '77' } })
    throw new HttpFailure('The connection was lost.')
  })
  await expect(form.handleSave({ ...times, Note: 'a' }, online)).rejects.toMatchObject({ success: false })
  await expect(form.handleSave({ ...times, Note: 'b' }, online)).rejects.toMatchObject({ success: false })
  // Leaves out the first save. The second try searches the time range, reads the entry it finds,
  // and then saves. Its answer is lost as well, which is why both calls reject.
  expect(operations().slice(1)).toEqual(['event/getEventsForUsersOnFormInTimeRange', 'event/77', 'event/saveIEvent'])
  expect(sentRequests[3]?.body).toMatchObject({ event: { value: { id: '77', rows: { 0: { Note: 'b' } } } } })
})

test('an entry of the server that is corrected here can still be the one that waits here without an answer', async () => {
  const fields = [{ name: 'Note', formItemType: 'Single Line Text' }]
  const ids: number[] = []
  // A plain array with an `add` stands in for the set of ids, so an id that is added twice would
  // show up twice.
  const heldIds = Object.assign(ids, { add: (added: Iterable<number>) => void ids.push(...added) })
  answerRequests(({ method, body }) =>
    method === 'GET' ? { status: 500 } : { body: { id: Object(body).event.value.id > 0 ? '42' : '43' } },
  )
  const savedEvent = entryOf({ Note: 'a' }, { id: 42 })
  await openViewModel(fields, { savedEvent }).handleSave({ ...times, Note: 'b' }, saveSettings({ heldIds }))
  await openViewModel(fields).handleSave({ ...times, Note: 'b' }, saveSettings({ heldIds }))
  // Held ids are left out when a lost entry is looked for. Correcting 42 must not add it, or a
  // waiting entry that had arrived as 42 could no longer be matched. The new entry 43 is added.
  expect([...ids]).toEqual([43])
})

test('an entry that was deleted elsewhere says so, and can become a new one with all that was typed', async () => {
  const savedEvent = entryOf({ Note: 'a' }, { id: 42 })
  const form = openViewModel([{ name: 'Note', formItemType: 'Single Line Text' }], { savedEvent })
  answerRequests(({ body, method }) => {
    const isNew = Number(Object(body).event?.value.id) < 0
    // Three answers: a read finds nothing, a new entry with its negative id is stored as 43, and a
    // change to 42 is refused. The refusal alone doesn't say why; the empty read after it turns it
    // into `EntryGone`.
    return { body: method === 'GET' ? null : isNew ? { id: '43' } : { __is_rpc_exception__: true, type: 'Exception' } }
  })
  await expect(form.handleSave({ ...times, Note: 'b' }, online)).rejects.toThrow(EntryGone)
  // Takes the ids of users, not of entries, because in a group entry some may be gone while others
  // remain.
  form.becomeNew([form.userId])
  await form.handleSave({ ...times, Note: 'b' }, online)
  expect(form.eventId).toBe(43)
})

test('a refused save rejects and leaves the entry new', async () => {
  const form = openViewModel([])
  answerRequests(() => ({ status: 500 }))
  await expect(form.handleSave(times, online)).rejects.toMatchObject({ success: false })
  // The save works on a copy of the draft and hands it to the form after the server has answered,
  // so a rejection leaves the form as it was.
  expect(form.isNewEvent).toBe(true)
})

test('what an ended session has refused was never there, unless an earlier try may have arrived', async () => {
  const form = openViewModel([{ name: 'Note', formItemType: 'Single Line Text' }])
  const ended = { __is_rpc_exception__: true, type: 'NotLoggedInException', value: {} }
  // Every save here is refused, and the test compares the requests alone, so the rejections are
  // swallowed.
  const save = (Note: string) => form.handleSave({ ...times, Note }, online).catch(() => {})
  const refuse = () => answerRequests(({ path }) => ({ body: path.endsWith('InTimeRange') ? [] : ended }))
  refuse()
  await save('a')
  await save('b')
  // A refusal for want of a session proves that nothing was stored, so the second save goes out
  // without a search.
  expect(operations()).toEqual(['event/saveIEvent', 'event/saveIEvent'])

  // A plain 500 leaves open whether the entry arrived. From here on a search has to come first,
  // and a later refusal by the ended session doesn't settle that doubt.
  answerRequests(() => ({ status: 500 }))
  await save('b')
  refuse()
  await save('b')
  await save('b')
  // The first three requests are the saves before the doubt arose. The two tries after it make a
  // search and a save each.
  expect(operations().slice(3)).toEqual([
    'event/getEventsForUsersOnFormInTimeRange',
    'event/saveIEvent',
    'event/getEventsForUsersOnFormInTimeRange',
    'event/saveIEvent',
  ])
})

test("saved twice without a connection, an entry stays one, under the server's id", async () => {
  const fields = [{ name: 'Note', formItemType: 'Single Line Text' }]
  const form = openViewModel(fields, { params: { isOfflineEntry: true } })
  await form.handleSave({ ...times, Note: 'a' }, offline)
  await form.handleSave({ ...times, Note: 'b' }, offline)
  expect(queue.size).toBe(1)
  expect(form.eventId).toBe(1000)
  // 1000 is the id in the queue. The entry itself still has -1, as the server doesn't know it yet.
  expect(queue.get(1000)?.data).toMatchObject({ id: -1, startTime: start.getTime(), values: { Note: 'b' } })

  // Reopened from the queue after the server gave it 77: the queue id still decides which queued
  // entry is replaced, while the data carries the server's id.
  const reopened = openViewModel(fields, {
    params: { isOfflineEntry: true, eventId: 1000 },
    savedEvent: entryOf({ Note: 'b' }, { id: 77 }),
  })
  await reopened.handleSave({ ...times, Note: 'c' }, offline)
  expect(queue.size).toBe(1)
  expect(queue.get(1000)?.data).toMatchObject({ id: 77, values: { Note: 'c' } })
})

test('a form knows its entry before that waits here, and forgets it when the device has no room', async () => {
  const form = openViewModel([], { params: { isOfflineEntry: true } })
  const known: (number | null)[] = []
  const refuse = () => {
    // Runs in the middle of the save, so it sees the id that the form was given before the entry
    // was stored. After the error the form goes back to the id it had before, here null.
    known.push(form.queueId)
    throw new Error('No space left')
  }
  const settings = { ...offline, saveEntryToQueue: refuse }
  await expect(form.handleSave(times, settings)).rejects.toThrow('No space left')
  expect([...known, form.queueId]).toEqual([1000, null])
})

test.each([
  [String(new Date(2024, 2, 5, 8, 30).getTime()), new Date(2024, 2, 5, 12)],
  ['', new Date(2024, 5, 1, 12)],
])('a date field %j that overrides the time of the entry', async (day, startTime) => {
  // With the date left blank, a new entry falls back to today. The fixed clock makes that 1 June
  // 2024, and noon of that day the expected start.
  jest.useFakeTimers({ now: new Date(2024, 5, 1, 8) })
  const form = openViewModel([{ name: 'Test.Day', formItemType: 'Date' }], {
    properties: { 'date-override': 'Test.Day' },
    params: { isOfflineEntry: true },
  })
  // Form values come under escaped names, while the setting holds the plain `Test.Day`. The day is
  // found only if the setting's name is escaped before the lookup.
  await form.handleSave({ ...times, 'Test|!dot!|Day': day }, offline)
  expect(form.draftEvent.startTime).toEqual(startTime)
  expect(form.draftEvent.finishTime.getHours()).toBe(13)
  jest.useRealTimers()
})

test('a stored entry keeps its time, until the date field gives it another day', async () => {
  const savedEvent = entryOf({ Day: null })
  const form = openViewModel([{ name: 'Day', formItemType: 'Date' }], {
    properties: { 'date-override': 'Day' },
    params: { isOfflineEntry: true },
    savedEvent,
  })
  // A blank date counts as 0, which for a stored entry means that no other day was entered, so the
  // times from the form stay.
  await form.handleSave({ ...times, Day: '' }, offline)
  expect(form.draftEvent.startTime).toEqual(start)
  const day = new Date(2024, 2, 5, 8, 30)
  await form.handleSave({ ...times, Day: String(day.getTime()) }, offline)
  // Only the day is taken from the field: 08:30 on 5 March becomes noon of that day.
  expect(form.draftEvent.startTime).toEqual(new Date(2024, 2, 5, 12))
})

/** Keeps what is sent, and gives it back. */
function startServer() {
  const entries = new Map<string, EventJSON>()
  answerRequests(({ path, body }) => {
    // Whatever isn't a group save is taken as a read by the last part of the path. A missing entry
    // gives null, which is how the form recognizes one that was deleted.
    if (!path.endsWith('saveAll')) return { body: entries.get(path.split('/').at(-1) ?? '') ?? null }
    const sent: { event: EventJSON }[] = Object(body).events
    return {
      body: sent.map(({ event }) => {
        // New entries come with a negative id and are numbered from 50 by the size of the map;
        // known ones keep their id.
        const id = Number(event.value.id) > 0 ? event.value.id : 50 + entries.size
        entries.set(String(id), { ...event, value: { ...event.value, id } })
        return { id }
      }),
    }
  })
  // The live map, so that a test can delete or change entries behind the form's back.
  return entries
}

test.each([
  ['slow', -24],
  ['fast', 24],
])('an entry is open until its form locks, also on a device whose clock is a day %s', async (_, hours) => {
  const now = new Date(2027, 0, 4, 14).getTime()
  // On the fast device it is 14:00 on 5 January, past the 20:00 at which an entry of the 4th
  // locks. By the server's time six hours are left.
  jest.useFakeTimers({ now: now + hours * 3_600_000 })
  const value = { id: '42', userId: 1, formId: 12, rows: { 0: { Note: 'a' } }, updatedAt: now }
  // One answer serves both the save, which needs `id`, and the read, which needs `type` and
  // `value`. The date header tells the server's time.
  answerRequests(() => ({ body: { type: 'event', value, id: '42' }, headers: { date: new Date(now).toUTCString() } }))
  const form = openViewModel([{ name: 'Note' }], { properties: { save_and_lock_time: '20:00' } })
  await form.handleSave({ ...times, Note: 'a' }, online)
  expect(form.isLocked).toBe(false)
  // Offline there is no answer to take a time from, so the entry is stamped with the server's time
  // as the device has worked it out.
  await form.handleSave({ ...times, Note: 'b' }, offline)
  expect(form.isLocked).toBe(false)
  jest.useRealTimers()
})

describe('a group entry', () => {
  const fields = [
    { name: 'Mood', formItemType: 'Single Line Text' },
    column('Set'),
    column('Reps'),
    column('Load', { formItemType: 'Calculation' }),
  ]
  // The outer lists go by athlete, in the order of `userIds`. The first has three sets but two
  // reps, the second one set but two reps, so their tables end after two rows and one.
  const values = {
    ...times,
    Mood: ['good', ''],
    Set: [['1', '2', '3'], ['1']],
    Reps: [
      ['8', '6'],
      ['5', '5'],
    ],
    // An added row holds a blank until it is calculated.
    Load: [['40.5', ' '], [' ']],
  }
  const params = { isGroupEntry: true, userIds: [3, 4] }

  test('is saved as one entry for each athlete, whose table ends with its shortest column', async () => {
    answerRequests(() => ({ body: [{ id: 50 }, { id: 51 }] }))
    const form = openViewModel(fields, { params })
    await form.handleSave(values, online)

    const startTime = String(start.getTime())
    expect(sentRequests).toHaveLength(1)
    expect(sentRequests[0]?.body).toMatchObject({
      events: [
        {
          event: {
            value: {
              userId: '3',
              startTime,
              rows: { 0: { Mood: 'good', Set: '1', Reps: '8', Load: '40.5' }, 1: { Set: '2', Reps: '6', Load: '' } },
            },
          },
        },
        { event: { value: { userId: '4', startTime, rows: { 0: { Mood: null, Set: '1', Reps: '5' } } } } },
      ],
    })
  })

  test('that was saved for some is saved for the others by the next try', async () => {
    // One id for two entries: athlete 3 is saved, and 4 counts as refused without a reason.
    answerRequests(() => ({ body: [{ id: 50 }] }))
    const form = openViewModel(fields, { params })
    await expect(form.handleSave(values, online)).rejects.toMatchObject({ refusals: new Map([[4, undefined]]) })
    answerRequests(({ path }) => ({ body: path.endsWith('saveAll') ? [{ id: 51 }] : [] }))
    await form.handleSave(values, online)
    // Athlete 3 is not sent again, since that entry is stored and unchanged.
    expect(sentRequests.at(-1)?.body).toMatchObject({ events: [{ event: { value: { id: '-1', userId: '4' } } }] })
  })

  test('of which one was deleted elsewhere saves that one anew, and leaves the others as they are', async () => {
    const entries = startServer()
    const form = openViewModel(fields, { params })
    await form.handleSave(values, online)
    expect(form.isNewEvent).toBe(false)
    entries.delete('51')
    // Changes the mood of athlete 4 alone, whose entry is the one that was deleted.
    const corrected = { ...values, Mood: ['good', 'tired'] }
    await expect(form.handleSave(corrected, online)).rejects.toMatchObject({ userIds: [4] })
    form.becomeNew([4])
    expect(form.isNewEvent).toBe(false)
    await form.handleSave(corrected, online)
    const { body } = sentRequests.findLast(({ path }) => path.endsWith('saveAll'))!
    // `toMatchObject` also compares the length of an array, so this shows that athlete 3 isn't
    // sent a second time.
    expect(Object(body).events).toMatchObject([
      { event: { value: { id: '-1', userId: '4', rows: { 0: { Mood: 'tired' } } } } },
    ])
  })

  test('holds what is saved last, also from a device whose clock is slow', async () => {
    const entries = startServer()
    const form = openViewModel(fields, { params })
    await form.handleSave(values, online)
    const { type, value } = entries.get('50')!
    const rows = { ...value.rows, 0: { ...value.rows[0], Mood: 'tired' } }
    // Somebody else's change, stamped a minute ahead of this device. Compared by time it would win
    // over what is typed next, so an online save counts as the latest whatever the clock says.
    entries.set('50', { type, value: { ...value, rows, updatedAt: String(Date.now() + 60_000) } })
    await form.handleSave({ ...values, Mood: ['better', ''] }, online)
    expect(entries.get('50')?.value.rows[0]).toMatchObject({ Mood: 'better' })
  })

  test('keeps the rows that were added, though columns that group entry leaves out have none for them', async () => {
    answerRequests(() => ({ body: [{ id: 50 }, { id: 51 }] }))
    // The hidden column has one row for athlete 3. If it counted towards the shortest column, the
    // second row with set 2 and 6 reps would be cut off.
    const form = openViewModel([...fields, column('Grade', { properties: { 'show-in-group-mode': 'No' } })], {
      params,
    })
    await form.handleSave({ ...values, Grade: [['A'], ['B']] }, online)
    const rows = { 0: { Set: '1', Reps: '8', Grade: 'A' }, 1: { Set: '2', Reps: '6' } }
    expect(sentRequests[0]?.body).toMatchObject({ events: [{ event: { value: { rows } } }, {}] })
  })

  test('waits in the queue as one, with a value for each athlete', async () => {
    const form = openViewModel(fields, { params: { ...params, isOfflineEntry: true } })
    await form.handleSave(values, offline)
    await form.handleSave(values, offline)
    // The second save reuses the queue id of the first, hence one element. Blanks have become
    // null, and the columns are cut to the rows of each athlete, just as for an online save.
    expect([...queue.values()]).toEqual([
      expect.objectContaining({
        groupUserIds: [3, 4],
        data: expect.objectContaining({
          values: {
            Mood: ['good', null],
            Set: [['1', '2'], ['1']],
            Reps: [['8', '6'], ['5']],
            Load: [['40.5', null], [null]],
          },
        }),
      }),
    ])
  })
})
