/*
 * Drives the offline queue, with the platform replaced by doubles, against a demonstration site,
 * and checks what the site ends up with. A test saves entries while there is no connection,
 * regains it through `sendAll`, and then compares the site's entries and calls with what the queue
 * says of its own. Lost answers, refusals, and changes by other people are brought about through
 * `site.control` and `changeStored`, and the end of the app through `restart`. The helpers share
 * `running`, `login` and `schema`, which are set anew before each test. As `restart` replaces
 * `running`, a queue has to be reached through that variable and not kept from before.
 */
import { addMonths, format } from 'date-fns'

import { type FormSchema, FormType, IEventService, IFormService, type LoginResult } from '@/api'
import { AddedFile, cacheFile, getFileInfo, hasFile } from '@/files'
import {
  asTyped,
  type Event,
  type EntryToQueue,
  EventForm,
  getFormattedEventData,
  klFormToSimpleJSON,
  NOTHING_SENT,
  sortStrings,
  typedHere,
} from '@/forms/engine'
import { storedTexts, watchStores } from '@/platform/key-value/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { startedUploads, storedFiles } from '@/platform/transfer/double'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../tests/demonstrationSite'
import { startOffline, until } from '../startForTests'
import { formatOfflineQueueEntryAsEvent, openFormOf, readEvent } from './queuedEntry'

/**
 * This only tells the compiler. The function has to be there as a global where the tests run, and
 * takes zone names such as 'Europe/Vienna'.
 */
declare const travelTo: (timeZone: string) => void

/**
 * The id by which the site knows the form. It is used for fetching the form, for listing its
 * entries and for changing it through `site.control`.
 */
const INJURY_REPORT = 104
const ATHLETES = [11, 12]

// Counts for the hooks as well. A test may go through several rounds of sending, and the wait for
// a lost answer is part of that.
jest.setTimeout(30_000)

/**
 * One site serves the whole run and is reset before each test, whereas the sign-in and the app are
 * made anew.
 */
let site: Awaited<ReturnType<typeof startDemonstrationSite>>
let login: LoginResult
let running: ReturnType<typeof start>

/**
 * Reads `login` when it is called, so somebody must have signed in before.
 */
const start = () => startOffline(login)

/**
 * Stops the old app before the new one starts, so that two don't work on the same stores. The
 * stores aren't cleared, and so the new one begins with what the old one had written down by then.
 */
function restart() {
  running.stop()
  running = start()
}

/**
 * Waits for the run to end, not for success: an entry with an error such as 'maybeSaved' or
 * 'locked' no longer counts as one to send, or the tests that expect these errors would hang here.
 * The connection stays afterwards, so a test whose next change is to wait must call
 * `loseConnection` first.
 */
const sendAll = async () => {
  regainConnection()
  await until(
    () => running.offline.isOnline && running.queue.getEntriesToSync().length === 0 && !running.sync.isRunning,
  )
}

/**
 * Fetched right after the reset. Entries are made with this copy even when a test changes the form
 * on the site later, which gives a device that still has the former form.
 */
let schema: FormSchema

/** An entry as a form gives it to the queue. */
function entryOf(values: Event['values'], more: Partial<EntryToQueue> = {}): EntryToQueue {
  // `more` is spread last and replaces what is built here. A test that passes its own
  // `eventValues` therefore gives `{}` as `values`, which then has no effect.
  const form = new EventForm(klFormToSimpleJSON(schema))
  const { id } = login.user
  const eventValues = form.getDefaultEvent(id, id, 1)
  eventValues.setValues({ values })
  return {
    eventValues: typedHere(eventValues, form.formFields),
    formSchema: schema,
    existingId: null,
    isEmbeddedEvent: false,
    embeddedEventIds: [],
    isGroupEntry: false,
    groupUserIds: [],
    sent: NOTHING_SENT,
    ...more,
  }
}

/**
 * Gives the queued entry at once, without a promise, so its `id` can be used in the next line.
 * With an `existingId` the entry of that id is changed; otherwise a new one is added.
 */
const save = (values: Event['values'], more?: Partial<EntryToQueue>) =>
  running.queue.saveEntryToQueue(entryOf(values, more))

/** What the site holds of the entries made here, in the order in which it got them. */
async function storedEntries() {
  // A description has to begin with 'Test', or the entry goes unnoticed here. The ids are compared
  // as numbers, since as texts '10' would come before '9'.
  const entries = (await IEventService.getEventsOnForm(INJURY_REPORT)) ?? []
  return entries
    .flatMap(({ value }) => (value.rows['0']?.['Description']?.startsWith('Test') ? [value] : []))
    .toSorted((first, second) => Number(first.id) - Number(second.id))
}

/**
 * Sorted by text and not by arrival, so expected lists have to be in that order, too.
 */
const storedDescriptions = async () =>
  (await storedEntries()).map(({ rows }) => rows['0']?.['Description']).toSorted(sortStrings)

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  await site.control('reset', {})
  storedTexts.clear()
  storedFiles.clear()
  // Has to come before the form is fetched and before `start`, which needs the result.
  login = await signInToDemonstrationSite('martin.osei')
  schema = (await IFormService.getById(FormType.EVENT, INJURY_REPORT))!
  running = start()
  // Comes last, so that what a test saves waits until it regains the connection. What a test
  // itself asks of `IEventService` still reaches the site, and `changeStored` relies on that.
  loseConnection()
})

afterEach(() => running.stop())

test('an entry survives the end of the app, is changed in its place, and is sent once', async () => {
  const { id } = save({ Description: 'Test a' })
  save({ Description: 'Test b' })
  restart()
  save({ Description: 'Test c' }, { existingId: id })
  restart()
  // 'Test c' stands where 'Test a' was, ahead of 'Test b': a change keeps the entry's place.
  expect(running.queue.queue.map(({ data }) => JSON.parse(data ?? '').values.Description)).toEqual(['Test c', 'Test b'])
  await sendAll()
  // Another start and another round would send again whatever was not written down as sent.
  restart()
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test b', 'Test c'])
  // The content goes once the site has it, but the record stays, so that the queue's id still
  // leads to the site's.
  expect(running.queue.find(id)).toMatchObject({ synced: true, data: null, eventId: expect.any(Number) })
})

test('an entry whose answer was lost is looked for first, also after a restart', async () => {
  // With 'reply' the site does save the entry and just its answer is lost. Sending again without
  // looking would make a second one.
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  const { id } = save({ Description: 'Test a' })
  regainConnection()
  await until(() => running.queue.find(id)?.unproven?.length)
  restart()
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test a'])
  expect(await site.callsOf('event/saveIEvent')).toHaveLength(1)
})

/** Beyond the next change of the clocks. */
const day = addMonths(new Date(), 6)
/** As somebody else would, or the same person on another device. */
async function changeStored(changes: Record<string, string>, locked = false) {
  // Takes the entry with the lowest id, which must have arrived already, or there are no rows to
  // spread. The whole entry is written back with `changes` over its first row. As `locked` is
  // false unless given, a call with `{}` also unlocks.
  const [stored] = await storedEntries()
  await IEventService.saveIEvent({
    type: 'event',
    value: { ...stored!, locked, rows: { 0: { ...stored!.rows['0'], ...changes } } },
  })
}

test('an entry that was corrected elsewhere after a lost answer is sent only when the user says that it is another one', async () => {
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  const { id } = save({ Description: 'Test a' })
  regainConnection()
  // `unproven` is filled while the call is still under way, so it doesn't show that the answer is
  // lost. Once the run is over as well, the entry is on the site and can be changed there.
  await until(() => running.queue.find(id)?.unproven?.length && !running.sync.isRunning)
  await changeStored({ Description: 'Test b' })
  restart()
  await sendAll()
  expect(running.queue.find(id)).toMatchObject({ error: 'maybeSaved', synced: false })

  // `true` says that the entry found on the site is this one: it counts as sent and 'Test b'
  // stays. `false`, as in the next test, has it sent as another.
  running.queue.settleSimilar(id, true)
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test b'])
  expect(running.queue.find(id)).toMatchObject({ synced: true })
  // The entry here, and the correction. Written once more, that would look newer than what is typed meanwhile.
  expect(await site.callsOf('event/saveIEvent')).toHaveLength(2)
})

test('what one entry is not, another that waits may be', async () => {
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  const first = save({ Description: 'Test a' })
  regainConnection()
  await until(() => running.queue.find(first.id)?.unproven?.length && !running.sync.isRunning)
  await changeStored({ Description: 'Test b' })
  loseConnection()
  // The error keeps the first entry out of the next round, so that the second meets 'Test b'
  // alone.
  running.queue.update(first.id, () => ({ error: 'noPermission' }))

  // Of the same minute, and sent without an answer as well. It never arrived.
  const entry = entryOf({ Description: 'Test c' })
  // The entry must share these times to be taken for a possible match, as the site is searched by
  // a range of time.
  const { startTime, finishTime } = readEvent(first)
  entry.eventValues.setValues({ startTime, finishTime })
  const { id } = running.queue.saveEntryToQueue({
    ...entry,
    sent: { ...NOTHING_SENT, unproven: [entry.eventValues] },
  })
  await sendAll()
  expect(running.queue.find(id)).toMatchObject({ error: 'maybeSaved' })
  running.queue.settleSimilar(id, false)
  await sendAll()

  // Gives the first entry another try. That the second was said not to be 'Test b' must not rule
  // it out for the first, so the question comes again.
  running.queue.refreshEntries()
  await sendAll()
  expect(running.queue.find(first.id)).toMatchObject({ error: 'maybeSaved' })
  running.queue.settleSimilar(first.id, true)
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test b', 'Test c'])
})

/** The form as staff have extended it, for use outside the app, and what one of them has entered there. */
function withUnshownField() {
  // Copied through JSON, because `schema` has to stay the form as the device knows it.
  const [
    {
      children: [first, ...others],
    },
  ] = JSON.parse(JSON.stringify(schema.children))
  // The new field takes over whatever else a field needs from the first one of its section, and
  // differs in name and type.
  const value = { ...first.children[0].value, name: 'Grade', formItemType: 'Rating', multipleRecords: false }
  return { sections: [{ ...first, children: [...first.children, { value }] }, ...others], Grade: '4' }
}

test('a correction that has waited changes only what was changed here', async () => {
  const { id } = save({ Description: 'Test a' })
  await sendAll()
  loseConnection()
  // `added` is what remains, `{ Grade: '4' }`. The device's form has no such field, so a
  // correction that sent the whole entry as known here would lose it.
  const { sections, ...added } = withUnshownField()
  await site.control('form', { id: INJURY_REPORT, sections })
  await changeStored({ 'Confidential Notes': 'No stairs', ...added })
  save({ Description: 'Test b' }, { existingId: id })
  await sendAll()
  const [entry] = await storedEntries()
  expect(entry?.rows['0']).toMatchObject({ Description: 'Test b', 'Confidential Notes': 'No stairs', ...added })
})

test('a correction that is saved once more with something else takes nothing back that others have changed since', async () => {
  const { id } = save({ Description: 'Test a' })
  await sendAll()
  loseConnection()
  const typed = readEvent(save({ Description: 'Test b' }, { existingId: id }))
  await changeStored({ Description: 'Test c' })
  const more = { 'Confidential Notes': 'No stairs' }
  // The description is still 'Test b', unchanged since the save before, and so it counts as typed
  // before 'Test c' and gives way. The notes are new with this save and are added.
  save({}, { existingId: id, eventValues: typed.with({ values: { ...typed.values, ...more } }) })
  await sendAll()
  const [entry] = await storedEntries()
  expect(entry?.rows['0']).toMatchObject({ Description: 'Test c', ...more })
})

/** So many hours fast. */
const setClock = (hours: number) =>
  jest.spyOn(Date, 'now').mockImplementation(() => new Date().getTime() + hours * 3_600_000)

test('what is typed into an entry whose answer was lost is newer than what others have corrected before', async () => {
  const { eventValues: opened } = entryOf({ Description: 'Test a' })
  // Puts 'Test a' on the site without the queue. With `opened` given as `unproven` below, the
  // queue is then where it would be after a lost answer, without a fault on the site.
  await new EventForm(klFormToSimpleJSON(schema)).saveEvent({ event: opened })
  await changeStored({ Description: 'Test b' })
  const eventValues = opened.with({ values: { ...opened.values, Description: 'Test c' } })
  // Has 'Test c' typed an hour after 'Test b', though the two are moments apart. The mock reads
  // `new Date()`, which a mocked `Date.now` leaves alone, so it doesn't call itself.
  setClock(1)
  const { id } = save({}, { eventValues, sent: { ...NOTHING_SENT, unproven: [opened] } })
  jest.mocked(Date.now).mockRestore()
  await sendAll()
  expect(running.queue.find(id)).toMatchObject({ error: 'maybeSaved' })
  running.queue.settleSimilar(id, true)
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test c'])
})

test.each([
  ['slow', -24, 1, 'Test b'],
  ['fast', 24, -1, 'Test c'],
])(
  'of two corrections the later one counts, also from a device whose clock is a day %s',
  async (_, off, later, latest) => {
    const { id } = save({ Description: 'Test a' })
    await sendAll()
    loseConnection()
    await changeStored({ Description: 'Test c' })
    // With -24 and 1 the correction is typed at -23 hours and sent when the clock shows -24: an
    // hour after now in real time, so 'Test b' wins. With 24 and -1 it is typed at 23 and sent at
    // 24, an hour before now, and 'Test c' stays. Taken as the device's clock has them, both times
    // would give the opposite.
    setClock(off + later)
    save({ Description: 'Test b' }, { existingId: id })
    setClock(off)
    await sendAll()
    jest.mocked(Date.now).mockRestore()
    expect(await storedDescriptions()).toEqual([latest])
  },
)

test('a correction of an entry that somebody has locked waits, and arrives once it is open again', async () => {
  const { id } = save({ Description: 'Test a' })
  await sendAll()
  loseConnection()
  await changeStored({}, true)
  save({ Description: 'Test b' }, { existingId: id })
  await sendAll()
  expect(running.queue.find(id)).toMatchObject({ error: 'locked' })
  expect(await storedEntries()).toMatchObject([{ locked: true, rows: { 0: { Description: 'Test a' } } }])

  // Nothing changes but the lock, which is left off by default. The waiting correction still needs
  // `refreshEntries`, as its error keeps it from being sent.
  await changeStored({})
  running.queue.refreshEntries()
  await sendAll()
  expect(await storedEntries()).toMatchObject([{ locked: false, rows: { 0: { Description: 'Test b' } } }])
})

test('a correction of an entry that was deleted elsewhere is sent as a new one, once the user wants that', async () => {
  const { id } = save({ Description: 'Test a' })
  await sendAll()
  loseConnection()
  const [stored] = await storedEntries()
  await site.control('deleted-entry', { id: stored!.id })
  save({ Description: 'Test b' }, { existingId: id })
  await sendAll()
  expect(running.queue.find(id)).toMatchObject({ error: 'gone' })
  // Another try must not bring the entry back by itself: somebody deleted it on purpose, and it
  // takes `saveAsNew` to write it again.
  running.queue.refreshEntries()
  await sendAll()
  expect(await storedDescriptions()).toEqual([])

  running.queue.saveAsNew(id, login.user.id)
  await sendAll()
  restart()
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test b'])
})

test('the second of two equal entries arrives, though the app ends while it is being sent', async () => {
  save({ Description: 'Test a' })
  await sendAll()
  // The first has left the queue.
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 25 * 60 * 60_000)
  // This start, with the clock 25 hours on, lets the sent entry go. The clock is right again
  // before the second is saved.
  restart()
  jest.mocked(Date.now).mockRestore()
  expect(running.queue.queue).toEqual([])
  // With `true` the entry isn't saved at all, unlike with 'reply'.
  await site.control('fault', { operation: 'event/saveIEvent', drop: true, times: 1 })
  const { id } = save({ Description: 'Test a' })
  await until(() => running.queue.find(id)?.unproven?.length)
  restart()
  await sendAll()
  // The first has the same text and is on the site already. If it passed for the second, there
  // would be one entry here.
  expect(await storedDescriptions()).toEqual(['Test a', 'Test a'])
})

/**
 * Noon in the zone of the moment, so the same call gives another instant after `travelTo`. It also
 * sets the shared `day` itself.
 */
const noon = () => String(day.setHours(12, 0, 0, 0))

test('an entry whose answer was lost is looked for again when the server fails at that', async () => {
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  const failure = { __is_rpc_exception__: true, type: 'DatabaseException' }
  // The search for the entry fails once. If that were taken as having found nothing, the entry
  // would be sent again and be there twice.
  await site.control('fault', { operation: 'event/getEventsForUsersOnFormInTimeRange', body: failure, times: 1 })
  save({ Description: 'Test a' })
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test a'])
})

test('an entry that has flown along opens and arrives as it was typed, and once', async () => {
  travelTo('Europe/Vienna')
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  const { id } = save({ Description: 'Test a', 'Date of Injury': noon() })
  const { startTime } = readEvent(running.queue.find(id)!)
  regainConnection()
  await until(() => running.queue.find(id)?.unproven?.length)
  loseConnection()
  // Typed in Vienna like the first, but not sent until the device is in Los Angeles.
  const { id: otherId } = save({ Description: 'Test b', 'Date of Injury': noon() })
  travelTo('America/Los_Angeles')
  restart()
  const waiting = running.queue.find(otherId)!
  // `noon()` is now noon in Los Angeles, hours after the instant that was typed. The form has to
  // show the same hour of the day, not the same instant.
  expect(asTyped(readEvent(waiting), openFormOf(waiting).formFields).values['Date of Injury']).toBe(noon())
  await sendAll()
  const stored = await storedEntries()
  travelTo('Europe/Vienna')
  // Formatted in Vienna again, where both were typed. date-fns leaves digits in a pattern as they
  // are, so '12:00' is fixed text and `day` gives just the date. Its last noon was in Los Angeles,
  // which is the evening of the same day in Vienna.
  const expected = [format(startTime, 'dd/MM/yyyy'), format(startTime, 'HH:mm'), format(day, 'dd/MM/yyyy12:00')]
  expect(stored.map(({ rows }) => rows['0']?.['Description'])).toEqual(['Test a', 'Test b'])
  expect(
    stored.map(({ rows }) => [
      rows['0']?.['_datetimestring_'],
      rows['0']?.['_starttimestring_'],
      rows['0']?.['Date of Injury_dateformatstring_'],
    ]),
  ).toEqual([expected, expected])
  expect(stored.map((entry) => Number(entry.finishTime) - Number(entry.startTime))).toEqual([3_600_000, 3_600_000])
})

test('an entry that the version before has left keeps its dates', () => {
  travelTo('Europe/Vienna')
  const { eventValues } = entryOf({ 'Date of Injury': noon() })
  const { formFields } = new EventForm(klFormToSimpleJSON(schema))
  // Without this field it isn't known in which zone the entry was typed, so its dates have to come
  // out as they went in.
  const former = eventValues.with({ otherMinutesBehindUTC: undefined })
  expect(asTyped(former, formFields).values['Date of Injury']).toBe(noon())
})

test('what is typed while an entry is being sent is sent, too, under the same id', async () => {
  // The answer to 'Test a' takes 100 ms longer, and 'Test b' is saved under the same id in that
  // time. When the answer comes, it must not mark the newer text as sent.
  await site.control('fault', { operation: 'event/saveIEvent', replyDelay: 100, times: 1 })
  const { id } = save({ Description: 'Test a' })
  regainConnection()
  await until(() => running.queue.find(id)?.unproven?.length)
  save({ Description: 'Test b' }, { existingId: id })
  await sendAll()
  save({ Description: 'Test c' }, { existingId: id })
  await sendAll()
  const [entry, ...others] = await storedEntries()
  expect([entry?.rows['0']?.['Description'], others]).toEqual(['Test c', []])
  expect(running.queue.getQueueItemFromId(Number(entry?.id))?.id).toBe(id)
})

test('an entry that the server refuses says why, and keeps no other from it', async () => {
  const refusal = {
    __is_rpc_exception__: true,
    type: 'LockedException',
    value: { detailMessage: 'The month is closed' },
  }
  await site.control('fault', { operation: 'event/saveIEvent', body: refusal, times: 1 })
  // Meets the next call after the refused one. A 503 says nothing about the entry, so it is tried
  // again and arrives within the same `sendAll`, whereas the refusal stays as an error.
  await site.control('fault', { operation: 'event/saveIEvent', status: 503, times: 1 })
  const [refused] = ['Test a', 'Test b', 'Test c'].map((Description) => save({ Description }))
  await sendAll()
  expect(running.queue.find(refused!.id)).toMatchObject({ error: 'saveError', errorReason: 'The month is closed' })
  expect(await storedDescriptions()).toEqual(['Test b', 'Test c'])
  running.queue.refreshEntries()
  await sendAll()
  expect(await storedDescriptions()).toEqual(['Test a', 'Test b', 'Test c'])
})

test('a server that fails to give a form takes nobody the right to it', async () => {
  const failure = { __is_rpc_exception__: true, type: 'DatabaseException' }
  const { id } = save({ Description: 'Test a' })
  await site.control('fault', { operation: `api/v2/form/0/${INJURY_REPORT}`, body: failure, times: 1 })
  regainConnection()
  // Ends with either outcome, so a wrong error shows in the comparison below and not as a wait
  // that runs out.
  await until(() => running.queue.find(id)?.synced || running.queue.find(id)?.error)
  expect(running.queue.find(id)).toMatchObject({ synced: true })
})

test.each([
  ['schemaMismatch', { fields: { Description: { name: 'What happened' } } }],
  ['noPermission', { isWithdrawn: true }],
] as const)('%s: a form that is another one by now keeps its entries here', async (error, change) => {
  const { id } = save({ Description: 'Test a' })
  await site.control('form', { id: INJURY_REPORT, ...change })
  await sendAll()
  // `data` is null once an entry has been sent. Here it must still be a text, as the site has no
  // copy.
  expect(running.queue.find(id)).toMatchObject({ error, synced: false, data: expect.any(String) })
})

test("a group's entry becomes one for each athlete, with their files, and is linked once", async () => {
  storedFiles.set('/picked/knee', 'a knee')
  const path = await cacheFile({ fileName: 'knee.jpg', fileUrl: '/picked/knee' })
  const treatment = save({ Description: 'Test treatment' })
  // Lists hold one value for each athlete, in the order of `groupUserIds`: 11 gets 'Test a'
  // without a photo, 12 gets 'Test b' with it.
  const { id } = save(
    { Description: ['Test a', 'Test b'], Photo: [null, `5|${path}`] },
    { isGroupEntry: true, groupUserIds: ATHLETES, embeddedEventIds: [treatment.id] },
  )
  await sendAll()
  const stored = (await storedEntries()).filter(({ userId }) => ATHLETES.includes(Number(userId)))
  expect(stored.map(({ rows }) => rows['0']?.['Photo'])).toEqual([null, expect.stringMatching(/^\d+\|knee\.jpg$/)])
  expect(running.queue.find(id)?.eventIds).toEqual(stored.map((entry) => Number(entry.id)))
  expect(await hasFile(path!)).toBe(false)
  // Browsers show it only as what it is.
  expect(startedUploads.at(-1)?.request.parts[0]?.[1]).toMatchObject({ type: 'image/jpeg' })

  // Brings about another run, which would tell the site of the link again if its note had stayed.
  save({ Description: 'Test c' })
  await sendAll()
  const [link, ...others] = await site.callsOf('event/addRelationShips')
  expect(link?.body).toEqual({
    antecendentFormDataId: running.queue.find(id)?.eventId,
    consequenceFormDataIds: [running.queue.find(treatment.id)?.eventId],
  })
  expect(others).toEqual([])
})

test("the ids of a group's entries are written once, not once for each athlete", async () => {
  save({ Description: ['Test a', 'Test b'] }, { isGroupEntry: true, groupUserIds: ATHLETES })
  const set = jest.spyOn(storedTexts.get('kelvora1')!, 'set')
  await sendAll()
  // Other records are written as well, so the key is compared. A write for each athlete would make
  // it 2.
  expect(set.mock.calls.filter(([key]) => key === 'savedEntryIds')).toHaveLength(1)
})

test("somebody who has left the site keeps nobody else's entry from it, and none is there twice", async () => {
  const nobody = 999
  // The one who has left stands between the others, so 14 shows that the sending goes on after a
  // refusal, and 11 to 13 that what came before it counts.
  const athletes = [11, 12, 13, nobody, 14]
  const { id } = save(
    { Description: athletes.map((athlete) => `Test ${athlete}`) },
    {
      isGroupEntry: true,
      groupUserIds: athletes,
    },
  )
  await sendAll()
  expect(running.queue.find(id)).toMatchObject({ error: 'noPermission', synced: false })
  const others = ['Test 11', 'Test 12', 'Test 13', 'Test 14']
  expect(await storedDescriptions()).toEqual(others)
  // Tries the group once more. The four that have arrived must be known by then, or they would be
  // there twice.
  running.queue.refreshEntries()
  await sendAll()
  expect(await storedDescriptions()).toEqual(others)
})

test.each([
  ['some', [11, 12, 13], ['Test d', 'Test c']],
  ['all', [12, 13], ['Test c']],
])('who corrects a group learns why the correction of each is missing when %s are refused', async (_, ids, stored) => {
  // Cuts from the front, so that a person has the same text in both cases: with two ids `slice(1)`
  // leaves 'Test b' for 12 and 'Test c' for 13.
  const textsOf = (texts: readonly string[]) => ({ Description: texts.slice(3 - ids.length) })
  const group = { isGroupEntry: true, groupUserIds: ids }
  const { id } = save(textsOf(['Test a', 'Test b', 'Test c']), group)
  await sendAll()
  loseConnection()
  save(textsOf(['Test d', 'Test e', 'Test f']), { ...group, existingId: id })
  const locked = (await storedEntries()).find(({ userId }) => Number(userId) === 13)
  await IEventService.saveIEvent({ type: 'event', value: { ...locked!, locked: true } })
  // From now on the site no longer lists this person's 'Test b', which is why it isn't among the
  // expected texts. 'Test c' of 13 stays because it is locked.
  await site.control('person', { id: 12, hasLeft: true })
  await sendAll()
  expect(await storedDescriptions()).toEqual(stored.toSorted(sortStrings))
  const refused = [
    { userId: 12, error: 'noPermission' },
    { userId: 13, error: 'locked' },
  ]
  expect(running.queue.find(id)).toMatchObject({ refused })
})

test('a copy goes as soon as nothing names it, also one of the version before, which kept no record', async () => {
  storedFiles.set('/picked/knee', 'a knee')
  const former = await cacheFile({ fileName: 'knee.jpg', fileUrl: '/picked/knee' })
  const { id } = save({ Description: 'Test a', Photo: `5|${former}` })
  restart()
  const added = AddedFile.pick(running.queue.account, { name: 'knee.jpg', path: '/picked/knee', type: 'image/jpeg' })
  await added.keep()
  const copies = () => Promise.all([former!, added.filePath].map(hasFile))
  expect(await copies()).toEqual([true, true])
  // Names the other copy in place of the former one, which nothing needs from here on. The new one
  // has to stay until it has been sent.
  save({ Description: 'Test a', Photo: added.pair }, { existingId: id })
  expect(await copies()).toEqual([false, true])
  await sendAll()
  expect(await copies()).toEqual([false, false])
})

test('a copy goes, too, when the device had no room at first to note that there is one', async () => {
  // The callback takes itself away before it throws, so a single write fails and the later ones
  // succeed.
  watchStores(() => {
    watchStores()
    throw new Error('No space left')
  })
  const photo = pick('knee.jpg')
  const hasCopy = () => storedFiles.has(getFileInfo(photo).filePath)
  await until(hasCopy)
  // An entry without a photo: saving it gives the queue the occasion to find the copy that nothing
  // names.
  save({ Description: 'Test a' })
  await until(() => !hasCopy())
  expect(hasCopy()).toBe(false)
})

function pick(name: string) {
  storedFiles.set(`/picked/${name}`, name)
  const added = AddedFile.pick(running.queue.account, { name, path: `/picked/${name}`, type: 'image/jpeg' })
  // Not waited for, so the pair is returned before the copy need exist. A test that depends on the
  // copy waits until `storedFiles` has it.
  void added.keep()
  return added.pair
}

test('the photo of an entry that cannot be read at the moment stays, and arrives with it later', async () => {
  const photo = pick('knee.jpg')
  await until(() => storedFiles.has(getFileInfo(photo).filePath))
  const { id } = save({ Description: 'Test a', Photo: photo })
  const texts = storedTexts.get('kelvora1')!
  // Bound before the spy is set, or the mock would call itself.
  const read = texts.get.bind(texts)
  const get = jest.spyOn(texts, 'get').mockImplementation((key) => {
    if (key === `entry/${id}`) throw new Error('The device is locked')
    return read(key)
  })
  restart()
  // Saving may clear away copies that nothing names. The unreadable entry is missing from the
  // queue at this moment, yet its photo must not be taken for one of those.
  save({ Description: 'Test b' })
  expect(running.queue.find(id)).toBeUndefined()
  get.mockRestore()
  restart()
  await sendAll()
  const photos = (await storedEntries()).map(({ rows }) => rows['0']?.['Photo'])
  expect(photos).toContainEqual(expect.stringMatching(/^\d+\|knee\.jpg$/))
})

test('a photo that has arrived is in its entry, though the device has no room to note that', async () => {
  save({ Description: 'Test a', Photo: pick('knee.jpg') })
  const texts = storedTexts.get('kelvora1')!
  const write = texts.set.bind(texts)
  jest.spyOn(texts, 'set').mockImplementation((key, text) => {
    // Fails for the records of files alone, so the entry itself can still be written. It has to
    // get the uploaded file's id without such a record.
    if (key.startsWith('file/')) throw new Error('No space left')
    return write(key, text)
  })
  await sendAll()
  const photos = (await storedEntries()).map(({ rows }) => rows['0']?.['Photo'])
  expect(photos).toEqual([expect.stringMatching(/^\d+\|knee\.jpg$/)])
})

test('a photo that is replaced while its entry is being sent is replaced on the server, too', async () => {
  const { id } = save({ Description: 'Test a', Photo: pick('knee.jpg') })
  // Holds the save for half a second, so that the other photo is chosen while the first is on its
  // way.
  await site.control('fault', { operation: 'event/saveIEvent', delay: 500, times: 1 })
  regainConnection()
  await until(() => running.queue.find(id)?.unproven?.length)
  save({ Description: 'Test a', Photo: pick('hip.jpg') }, { existingId: id })
  await sendAll()
  const photos = (await storedEntries()).map(({ rows }) => rows['0']?.['Photo'])
  expect(photos).toEqual([expect.stringMatching(/^\d+\|hip\.jpg$/)])
})

test('an entry that is no longer linked here is not linked on the server either', async () => {
  const treatments = ['Test a', 'Test b'].map((Description) => save({ Description }).id)
  const { id } = save({ Description: 'Test c' }, { embeddedEventIds: treatments })
  await sendAll()
  running.queue.link(id, treatments.slice(0, 1), false)
  // There is still a connection, so the site is told without `sendAll`. A note goes once the site
  // has answered, and an empty list means that the call is done.
  await until(() => running.queue.links.notes.length === 0)
  const linkedIds = treatments.map((treatment) => running.queue.find(treatment)?.eventId)
  const [unlink, ...others] = await site.callsOf('event/removeRelationShips')
  expect(unlink?.body).toEqual({
    antecedentFormDataId: running.queue.find(id)?.eventId,
    consequenceFormDataIds: linkedIds.slice(0, 1),
  })
  expect([others, running.queue.find(id)?.embeddedEventIds]).toEqual([[], treatments.slice(1)])
})

test('a link that is taken out after a lost answer goes on the server, too', async () => {
  const treatment = save({ Description: 'Test a' })
  const { id } = save({ Description: 'Test b' }, { embeddedEventIds: [treatment.id] })
  await site.control('fault', { operation: 'event/addRelationShips', drop: 'reply', times: 1 })
  regainConnection()
  // `isTold` is set before the call goes out, so the end of the run has to be awaited as well.
  await until(() => running.queue.links.notes.some(({ isTold }) => isTold) && !running.sync.isRunning)
  // As the note has `isTold`, it is turned into one that takes the link back. A note that was
  // never told would just be dropped, and the site, which has the link, would keep it.
  running.queue.link(id, [treatment.id], false)
  restart()
  await sendAll()
  expect(await site.callsOf('event/removeRelationShips')).toHaveLength(1)
})

test('what a waiting entry links is told, though the app had ended before that was noted', async () => {
  const { id } = save({ Description: 'Test a' })
  save({ Description: 'Test b' }, { embeddedEventIds: [id] })
  // Leaves the device as if the app had ended between the two writes. The link can now be found
  // just in the waiting entry's own `embeddedEventIds`.
  storedTexts.get('kelvora1')!.delete('linksToTell')
  restart()
  await sendAll()
  expect(await site.callsOf('event/addRelationShips')).toHaveLength(1)
})

test('a record that was sent days ago can be linked by the form that it was made for, and that is still open', async () => {
  const { id } = save({ Description: 'Test a' })
  await sendAll()
  const held = { values: { Treatments: [{ eventId: id, values: {} }] } }
  // Stands for a form that is still open and names the entry by its queue id. `Object` returns
  // what it is given as `any`, so the record's type isn't checked.
  running.queue.account?.set('unfinished/1', Object({ params: { formName: 'Injury' }, before: {}, held }))
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * 24 * 3_600_000)
  // Two days on, a sent entry would leave the queue, as 25 hours are enough in a test above. The
  // open form has to hold it, or its id would no longer lead to the site's.
  running.queue.tidy()
  restart()
  expect(running.queue.idThere(id)).toBe(Number((await storedEntries())[0]?.id))
})

test('among linked entries, one that waits has the time that it was entered for', () => {
  const entry = save({ Description: 'Test a' })
  // The same five hours go into both calls and have to cancel out. Applied in one of them alone,
  // they would move the start by 18,000,000 ms.
  const offset = 5 * 3_600_000
  const linked = getFormattedEventData(formatOfflineQueueEntryAsEvent(entry, offset), [], offset)
  expect(linked?.startTime).toEqual(readEvent(entry).startTime)
})

test('an entry that the device cannot take is not in the queue, and whoever saves it learns that', () => {
  const set = jest.spyOn(storedTexts.get('kelvora1')!, 'set').mockImplementation(() => {
    throw new Error('No space left')
  })
  expect(() => save({ Description: 'Test a' })).toThrow(expect.objectContaining({ subType: 'StorageException' }))
  set.mockRestore()
  // What couldn't be written must not be in memory either: it would look like a waiting entry and
  // be lost with the next start.
  expect(running.queue.queue).toEqual([])
})

test('a device that has no room for all entries in one record keeps them, and what is set after that', () => {
  save({ Description: 'Test a' })
  // Fails for texts that hold the entries together under this name; other writes go through, and
  // so do calls without a text.
  watchStores((_, text) => {
    if (text?.includes('"offlineQueue"')) throw new Error('No space left')
  })
  running.queue.tidy()
  running.settings.setSetting('offlineMobileDataDisabled', true)
  // Starts while that write still fails, so the entry and the setting have to come from what could
  // be written.
  restart()
  watchStores()
  expect(running.settings.settings.account.offlineMobileDataDisabled).toBe(true)
  expect(running.queue.queue).toHaveLength(1)
})
