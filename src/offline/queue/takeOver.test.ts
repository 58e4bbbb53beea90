/*
 * Writes queue entries in their former shape into the stored settings, starts the offline part on
 * them without a connection, then lets it send to a demonstration site and looks at what the site
 * holds. A test first prepares the site and the stored record, calls `startOn`, changes the queue
 * if it needs to, and lets `sendAll` run it empty. Site, login, schema and form are shared
 * variables that are set anew or reset before each test, so nothing carries over from one to the
 * next.
 */
import { type FormSchema, FormType, IEventService, IFormService, type LoginResult } from '@/api'
import { type Event, EventForm, klFormToSimpleJSON, NOTHING_SENT } from '@/forms/engine'
import { storedTexts } from '@/platform/key-value/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { storedFiles } from '@/platform/transfer/double'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../tests/demonstrationSite'
import { startOffline, until } from '../startForTests'

const INJURY_REPORT = 104
/**
 * Above 1e12, so `isQueueId` takes it for an id of the queue and not of the server. It also serves
 * as the time of creation and change.
 */
const QUEUE_ID = 1_790_000_000_000
const COPY = '/cache/cache/offline-entries/knee.jpg'

// Tests wait for whole runs, and some for another try after a pause, which can outlast Jest's
// usual five seconds.
jest.setTimeout(30_000)

let site: Awaited<ReturnType<typeof startDemonstrationSite>>
let login: LoginResult
let schema: FormSchema
let form: EventForm

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  // The tests count what the site holds, so entries of an earlier test would spoil the result.
  // Signing in and reading the form have to come after the reset.
  await site.control('reset', {})
  storedTexts.clear()
  storedFiles.clear()
  login = await signInToDemonstrationSite('martin.osei')
  schema = (await IFormService.getById(FormType.EVENT, INJURY_REPORT))!
  form = new EventForm(klFormToSimpleJSON(schema))
})

function eventOf(values: Event['values']) {
  const event = form.getDefaultEvent(login.user.id, login.user.id, 1)
  event.setValues({ values })
  return event
}

/** As the version before has kept an entry. */
const former = (event: Event, more: object = {}) => ({
  id: QUEUE_ID,
  data: JSON.stringify(event),
  isEmbeddedEvent: false,
  embeddedEventIds: [],
  formSchema: JSON.stringify(schema),
  rawFormSchema: schema,
  formId: INJURY_REPORT,
  formName: schema.name,
  formIcon: '',
  formNameTranslationKey: { key: 'injury-report', default: schema.name },
  isGroupEntry: false,
  groupUserIds: [],
  created: QUEUE_ID,
  updated: QUEUE_ID,
  synced: false,
  ...more,
})

/** The first start after the update, without a connection. */
function startOn(offlineQueue: readonly (object | null)[], more: object = {}) {
  const settings = { activeWidgets: ['reports'], kioskMode: true, kioskFormIds: ['104'], offlineQueue, ...more }
  storedTexts.set('kelvora1', new Map([['settings', JSON.stringify(settings)]]))
  // Has to go before the start: otherwise a run could begin before a test has looked at the queue
  // or typed into it.
  loseConnection()
  return startOffline(login)
}

async function sendAll({ offline, queue, sync }: ReturnType<typeof startOn>) {
  regainConnection()
  // An empty list is not yet the end of a run: links and `tidy` come after the last entry. An
  // entry that waits for the user's answer doesn't hold this up, so tests can look at its `error`
  // afterwards.
  await until(() => offline.isOnline && queue.getEntriesToSync().length === 0 && !sync.isRunning)
}

const storedTests = async () =>
  ((await IEventService.getEventsOnForm(INJURY_REPORT)) ?? []).flatMap(({ value }) => {
    const { Description, Photo, 'Confidential Notes': notes } = value.rows['0'] ?? {}
    // Descriptions have to begin with "Test" to be counted here. A new test that names its entry
    // otherwise would see an empty list.
    return Description?.startsWith('Test') ? [{ Description, Photo, notes, userId: Number(value.userId) }] : []
  })

/**
 * The order matters: `splitEntry` gives each athlete the value at the same index, so of `['Test
 * a', 'Test b']` 11 gets the first and 12 the second.
 */
const GROUP = { isGroupEntry: true, groupUserIds: [11, 12] }

/** What the version before has left, and whether the server had got it. */
const STATES: [string, { more?: object; isDelivered?: boolean; change?: Partial<Event> }][] = [
  ['was never sent', {}],
  ['was being sent when the app was killed', { isDelivered: true }],
  ['had no answer', { isDelivered: true, more: { error: 'saveError' } }],
  ['never reached the server', { more: { error: 'saveError' } }],
  ['was saved twice', { change: { id: QUEUE_ID } }],
  [
    'was made before entries could be linked',
    { more: { embeddedEventIds: undefined, formNameTranslationKey: undefined } },
  ],
  ['came from a server that writes ids as texts', { more: { formId: '104' } }],
]

test.each(STATES)('an entry that %s is on the server once', async (_, { more, isDelivered, change = {} }) => {
  const event = eventOf({ Description: 'Test' })
  // The queued record gets no `eventId` from this, so the run has to find the stored entry itself
  // to avoid a second one.
  if (isDelivered) await form.saveEvent({ event })
  const running = startOn([former(event.with(change), more)])
  expect(running.settings.settings.account).toMatchObject({ activeWidgets: ['reports'], kioskFormIds: ['104'] })
  expect(running.queue.queue).toHaveLength(1)
  await sendAll(running)
  running.stop()
  expect(running.queue.find(QUEUE_ID)).toMatchObject({ synced: true })
  // `toMatchObject` also compares the length of a list, so an entry that is there twice fails
  // here.
  expect(await storedTests()).toMatchObject([{ userId: login.user.id }])
})

test.each<[string, Event['values'] | null]>([
  ['as it waits', null],
  ['also when more is typed first', { Description: 'Test b', 'Confidential Notes': 'No running' }],
])('a correction that the version before has not sent any more arrives %s', async (_, typed) => {
  const event = eventOf({ Description: 'Test a', 'Confidential Notes': 'No stairs' })
  await form.saveEvent({ event })
  // The site has "Test a" and the queue "Test b" under the same notes. As the two differ, the user
  // is asked first.
  const running = startOn([former(event.with({ values: { ...event.values, Description: 'Test b' } }))])
  if (typed) {
    running.queue.saveEntryToQueue({
      eventValues: event.with({ values: { ...event.values, ...typed } }),
      formSchema: schema,
      existingId: QUEUE_ID,
      isEmbeddedEvent: false,
      embeddedEventIds: [],
      isGroupEntry: false,
      groupUserIds: [],
      sent: NOTHING_SENT,
    })
  }
  await sendAll(running)
  expect(running.queue.find(QUEUE_ID)).toMatchObject({ error: 'maybeSaved' })
  // It gets lost on its way.
  await site.control('fault', { operation: 'event/saveIEvent', drop: true, times: 1 })
  running.queue.settleSimilar(QUEUE_ID, true)
  // The dropped save leaves the entry waiting, so this lasts until a later try. For an entry that
  // has a server id, `sendEntry` clears `isSentTextUnknown` after the save and not before, so a
  // lost correction isn't taken for one that arrived.
  await sendAll(running)
  running.stop()
  expect(await storedTests()).toMatchObject([{ Description: 'Test b' }])
})

test('what staff have added to an entry that waited stays with "The same one", once this version has sent it', async () => {
  const running = startOn([former(eventOf({ Description: 'Test' }))])
  // The site saves the entry, but its answer gets lost, so the queue can't tell whether it
  // arrived.
  await site.control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  regainConnection()
  // The start of the run is awaited first, as `isRunning` is still false right after the
  // connection returns and the next wait would end at once.
  await until(() => running.sync.isRunning)
  await until(() => !running.sync.isRunning)
  // Keeps the next try from starting until the notes have been added on the site.
  loseConnection()
  const entries = (await IEventService.getEventsOnForm(INJURY_REPORT)) ?? []
  const stored = entries.find(({ value }) => value.rows['0']?.['Description'] === 'Test')!
  const rows = { 0: { ...stored.value.rows['0'], 'Confidential Notes': 'No stairs' } }
  await IEventService.saveIEvent({ ...stored, value: { ...stored.value, rows } })

  await sendAll(running)
  expect(running.queue.find(QUEUE_ID)).toMatchObject({ error: 'maybeSaved' })
  running.queue.settleSimilar(QUEUE_ID, true)
  await sendAll(running)
  running.stop()
  expect(await storedTests()).toMatchObject([{ Description: 'Test', notes: 'No stairs' }])
})

test('an empty place in the record hides no entry, and of two equal ones both arrive where ids are texts', async () => {
  const event = eventOf({ Description: 'Test' })
  const { id } = await form.saveEvent({ event })
  // Shaped like an entry that has been sent: no data, just the server's id, here as a text. The
  // equal entry after it must not take that stored one for its own, or the site would end up with
  // one instead of two.
  const synced = former(event, { synced: true, eventId: String(id), data: null })
  const running = startOn([null, synced, former(event, { id: QUEUE_ID + 1 })])
  await sendAll(running)
  running.stop()
  expect(await storedTests()).toHaveLength(2)
})

test('a group has its entries once, also when the server had only some of them', async () => {
  const event = eventOf({ Description: ['Test a', 'Test b'] })
  // Just the entry of athlete 12 is there, so the run has to recognise that one and add the one of
  // 11.
  await form.saveEvent({ event: event.with({ userId: 12, values: { ...event.values, Description: 'Test b' } }) })
  const running = startOn([former(event, { ...GROUP, error: 'saveError' })])
  await sendAll(running)
  running.stop()
  // Sorted because 12 was saved before 11.
  expect((await storedTests()).toSorted((one, other) => one.userId - other.userId)).toMatchObject([
    { Description: 'Test a', userId: 11 },
    { Description: 'Test b', userId: 12 },
  ])
})

test('a copy that two entries share stays until both are sent, and one whose file has gone is sent without it', async () => {
  storedFiles.set(COPY, 'a knee')
  // Both entries name the same pair and so the same file. The third names a path that
  // `storedFiles` lacks.
  const Photo = `5|${COPY}`
  const entries = ['Test a', 'Test b'].map((Description, index) =>
    former(eventOf({ Description, Photo }), { id: QUEUE_ID + index }),
  )
  const gone = former(eventOf({ Description: 'Test c', Photo: `6|${COPY.replace('knee', 'gone')}` }), {
    id: QUEUE_ID + 2,
  })
  const running = startOn([...entries, gone])
  await sendAll(running)
  expect(running.queue.find(QUEUE_ID + 2)).toMatchObject({ error: 'saveError', missingFile: expect.any(String) })
  running.queue.sendWithoutMissingFile(QUEUE_ID + 2)
  await sendAll(running)
  running.stop()
  // An uploaded file is named by id and name, so the part after the bar is "knee.jpg" and no
  // longer the path on the device. Without a photo it is undefined.
  const sent = (await storedTests()).map(({ Description, Photo: stored }) => [Description, stored?.split('|')[1]])
  expect(Object.fromEntries(sent)).toEqual({ 'Test a': 'knee.jpg', 'Test b': 'knee.jpg', 'Test c': undefined })
  // `Object.fromEntries` would merge two entries of the same description, so the count is checked
  // apart from it.
  expect(sent).toHaveLength(3)
  expect(storedFiles.has(COPY)).toBe(false)
})
