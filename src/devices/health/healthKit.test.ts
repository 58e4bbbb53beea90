/*
 * Runs the app against a simulated site and doubles of the phone, and checks which entries arrive
 * when syncs are refused, interrupted, repeated or made in another time zone. Before each test a
 * fresh site and app are set up with one user signed in and two forms enabled. A test then changes
 * the phone, the clock or an answer of the server, lets fake time pass with `settle`, and counts
 * what the site holds. `running` is the app of the moment, and a test that restarts it must assign
 * it again.
 */
import { type EventJSONValue, IEventService } from '@/api'
import { scheduler } from '@/platform/background-fetch/double'
import type { CategorySample } from '@/platform/health'
import { device } from '@/platform/device/double'
import { storedCredentials } from '@/platform/credentials/double'
import { health } from '@/platform/health/double'
import { screen } from '@/platform/keep-awake/double'
import { storedTexts } from '@/platform/key-value/double'
import { changeAppState } from '@/platform/lifecycle/double'

import { Chance } from '../../../site/data/chance'
import { healthForms } from '../../../site/data/health'
import { SimulatedSite } from '../../../tests/simulation/SimulatedSite'
import { startApp } from '../../../tests/simulation/startApp'
import { createHealthKit } from './createHealthKit'

/**
 * Only declared here, the test environment has to provide it. It changes the zone in which `Date`
 * reads and writes local times.
 */
declare const travelTo: (timeZone: string) => void

const ACTIVITY = 'HealthKit Activity'
const MINDFULNESS = 'HealthKit Mindfulness Summary'
const HOUR = 60 * 60_000

/**
 * Timers are fake, so time passes only here. The async variant also lets promises go on between
 * the timers.
 */
const settle = (milliseconds = 30_000) => jest.advanceTimersByTimeAsync(milliseconds)

let site: SimulatedSite
let stops: (() => void)[] = []

/**
 * Ends the app but clears nothing that the phone has stored, so a following `start` finds what a
 * real restart would. The health double is shared by all tests, so its listeners must go too, or
 * an ended app would still hear of workouts.
 */
function endApp() {
  for (const stop of stops) stop()
  health.forgetListeners()
}

/** The app starts on the same phone, with nobody signed in yet. */
function start() {
  const app = startApp()
  site.setApp(app)
  const { healthKit, start: startHealthKit } = createHealthKit(app.holders)
  stops = [app.stop, app.holders.forms.start(), startHealthKit()]
  return { ...app, healthKit, settings: app.holders.settings.settings }
}

let running: ReturnType<typeof start>

/** Maya is signed in, and her workouts and minutes of breathing go to the site. */
beforeEach(async () => {
  // An hour before eleven, when the background run has nothing to do yet.
  jest.useFakeTimers({ now: new Date(2027, 0, 15, 22) })
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  // The doubles outlive a test, so what the one before left in them is taken out before the app
  // starts.
  for (const stored of [storedCredentials, storedTexts]) stored.clear()
  Object.assign(health, { isLocked: false, workouts: [] })
  scheduler.finished.length = 0
  changeAppState('active')
  site = new SimulatedSite(new Chance(1), () => {}, { forms: healthForms })
  running = start()
  // Signing in and the clock run side by side: a timer that the sign-in waits for fires only while
  // `settle` advances the time.
  await Promise.all([running.signIn('maya.thornton'), settle()])
  await running.healthKit.initializeHealthKit()
  running.healthKit.setEnabledForms([ACTIVITY, MINDFULNESS])
  await settle()
})

afterEach(() => {
  // The app stops while the timers are still fake, so it clears its timers with the functions that
  // belong to them.
  endApp()
  jest.restoreAllMocks()
  jest.useRealTimers()
})

/**
 * Ends at the moment of the call and began an hour before, so when a test calls this decides where
 * the workout lies.
 */
const workout = (uuid: string) => ({
  uuid,
  startDate: new Date(Date.now() - HOUR),
  endDate: new Date(),
  workoutActivityType: 37,
})

/**
 * Entries of days have no such id and drop out, so that only workouts are counted.
 */
const storedWorkouts = () => site.entries.flatMap(({ rows }) => rows['0']?.['HealthKit UUID'] ?? [])

const syncAll = async () => {
  // Awaiting this at once would hang, since nothing would move the clock. Ten minutes are let pass
  // first.
  const syncing = running.healthKit.syncAll(async () => {})
  await settle(10 * 60_000)
  await syncing
}

const evening = async (task: string) => {
  jest.setSystemTime(new Date().setHours(23, 10))
  scheduler.fetch(task)
  await settle()
}

const SAVED: EventJSONValue = { id: 1, userId: 1, formId: 1, rows: {} }
const refusal = { type: 'KelvoraException', subType: 'NoAccessException', message: 'Not this one' }
const silence = { type: 'NoResponse' }

test.each([
  ['an entry that the server refuses is listed, and the others arrive', refusal, 1],
  ['without an answer the form ends', silence, 0],
])('%s, and the next sync goes back as far', async (_, failure, arrived) => {
  health.workouts = [workout('one'), workout('two')]
  // Only the first save fails. After a refusal the second workout is still tried, which makes one
  // arrival; after silence it isn't, which makes none.
  jest.spyOn(IEventService, 'saveIEvent').mockRejectedValueOnce(failure)
  await syncAll()
  expect(storedWorkouts()).toHaveLength(arrived)
  expect(running.healthKit.errors).toEqual([{ formName: ACTIVITY, failure }])
  expect(running.healthKit.lastSyncTime).toBeUndefined()
  expect([running.healthKit.isSyncing, screen.isHeldOn]).toEqual([false, false])
  // The other form has arrived all the same.
  expect(site.entries.length).toBeGreaterThan(90)
})

test('a form that is chosen later, or once more, brings its history then', async () => {
  health.workouts = [workout('one')]
  for (const formNames of [[MINDFULNESS], [ACTIVITY], [ACTIVITY, MINDFULNESS]]) {
    jest.setSystemTime(Date.now() + 20 * 24 * HOUR)
    running.healthKit.setEnabledForms(formNames)
    await syncAll()
  }
  // One workout, 91 days from the first sync, and the 40 days that the two later steps of 20 add.
  // Days that were stored before are not added again.
  expect([storedWorkouts(), site.entries.length]).toEqual([['one'], 1 + 91 + 40])
})

test('what the app may read only now arrives once its form was switched off and on', async () => {
  // Made before the clock moves on, so it lies 20 days before the first sync, which can't see it
  // yet. The second sync no longer looks back that far.
  const earlier = workout('one')
  jest.setSystemTime(Date.now() + 20 * 24 * HOUR)
  await syncAll()
  health.workouts = [earlier]
  await syncAll()
  expect(storedWorkouts()).toEqual([])
  await running.healthKit.switchForm(ACTIVITY, false)
  await running.healthKit.switchForm(ACTIVITY, true)
  await syncAll()
  expect(storedWorkouts()).toEqual(['one'])
})

test('without a connection it says so, and nothing of forms that are missing', async () => {
  site.disconnect()
  await settle()
  await syncAll()
  expect(running.healthKit.errors).toEqual([{ formName: ACTIVITY, failure: expect.objectContaining(silence) }])
  expect(running.healthKit.lastSyncTime).toBeUndefined()
})

test.each([
  ['while an entry is prepared', 'getPrevious', null],
  ['while an entry is saved', 'saveIEvent', SAVED],
] as const)('%s, whoever signs out ends their sync, and nobody else gets its time', async (_, operation, reply) => {
  health.workouts = [workout('one'), workout('two')]
  const answer = Promise.withResolvers<typeof reply>()
  // The first call hangs until the test answers it, which holds the sync at just this point while
  // the user changes.
  jest.spyOn(IEventService, operation).mockReturnValueOnce(answer.promise)
  const syncing = running.healthKit.syncAll(async () => {})
  await settle(5000)
  await running.auth.logout()
  await Promise.all([running.signIn('martin.osei'), settle()])
  expect(running.healthKit.isSyncing).toBe(false)
  await running.healthKit.initializeHealthKit()
  running.healthKit.setEnabledForms([ACTIVITY])
  const own = running.healthKit.syncAll(async () => {})
  answer.resolve(reply)
  await syncing
  // The old sync has ended without leaving an entry or a time. `isSyncing` is true because of the
  // new user's sync, which the end of the old one must not switch off.
  expect([site.entries, running.healthKit.isSyncing, running.healthKit.lastSyncTime]).toEqual([[], true, undefined])
  await settle()
  await own
  expect(running.healthKit.lastSyncTime).toBeDefined()
  expect(site.entries.map(({ userId }) => Number(userId))).toEqual([running.user.user?.id, running.user.user?.id])
})

test('a workout that is told three times arrives once, also when a sync by hand meets it', async () => {
  const syncing = running.healthKit.syncAll(async () => {})
  // Read before anything is awaited, to prove that the workouts are delivered into a running sync.
  const { isSyncing } = running.healthKit
  const newest = jest.spyOn(health, 'getMostRecentWorkout')
  health.deliver(workout('one'))
  health.deliver(workout('two'))
  health.deliver(workout('three'))
  await settle(10 * 60_000)
  await syncing
  // Three deliveries lead to a single query for the newest workout, and still none is lost or
  // doubled. The ids are sorted because their order of arrival doesn't matter.
  expect([isSyncing, newest.mock.calls.length]).toEqual([true, 1])
  expect(storedWorkouts().toSorted()).toEqual(['one', 'three', 'two'])
})

test('an app that the system starts for a workout brings it to the site, and lets nobody in', async () => {
  endApp()
  changeAppState('background')
  running = start()
  health.deliver(workout('one'))
  await settle()
  expect(storedWorkouts()).toEqual(['one'])
  expect(running.auth.isSignedIn).toBe(false)
})

test('late in the evening the day arrives, also when the session on the server has ended', async () => {
  changeAppState('background')
  site.endSessions()
  await evening('task')
  // No workout was delivered, so both entries are days. An evening run leaves `lastSyncTime`
  // unset: it doesn't count as a full sync.
  expect([scheduler.finished, site.entries.length]).toEqual([['task'], 2])
  expect([running.auth.isSignedIn, running.healthKit.lastSyncTime]).toEqual([true, undefined])
})

test('an evening on which the phone was locked is made up for when the app is next in use', async () => {
  changeAppState('background')
  health.isLocked = true
  health.deliver(workout('one'))
  await evening('locked')
  // The task is reported as finished even though nothing could be read.
  expect([scheduler.finished, site.entries]).toEqual([['locked'], []])

  // The app doesn't live through the night.
  endApp()
  running = start()
  health.isLocked = false
  changeAppState('active')
  jest.setSystemTime(Date.now() + 8 * HOUR)
  await Promise.all([running.signIn('maya.thornton'), settle()])
  expect(storedWorkouts()).toEqual(['one'])
  expect(site.entries).toHaveLength(1 + 3)

  // What was missed has been made up for, so coming back to the app once more must save nothing.
  const save = jest.spyOn(IEventService, 'saveIEvent')
  changeAppState('background')
  changeAppState('active')
  await settle()
  expect(save).not.toHaveBeenCalled()
})

test('days on which the phone was off are made up for from the last finished sync on', async () => {
  await syncAll()
  const before = site.entries.length
  endApp()
  jest.setSystemTime(Date.now() + 5 * 24 * HOUR)
  running = start()
  await Promise.all([running.signIn('maya.thornton'), settle(5 * 60_000)])
  expect(site.entries).toHaveLength(before + 5)
  const search = jest.spyOn(IEventService, 'getEventsForUsersOnFormInTimeRange')
  changeAppState('background')
  changeAppState('active')
  await settle()
  expect(search).not.toHaveBeenCalled()
})

test.each<[string, () => void]>([
  ['before eleven', () => jest.setSystemTime(new Date().setHours(22, 59))],
  ['for workouts alone', () => running.healthKit.setEnabledForms([ACTIVITY])],
  ['on Android', () => void jest.replaceProperty(device, 'platform', 'android')],
])('the background has nothing to do %s, and says so', async (_, prepare) => {
  // The clock is first put where a run would have work, so that each case takes away just one
  // condition.
  jest.setSystemTime(new Date().setHours(23, 10))
  changeAppState('background')
  prepare()
  scheduler.fetch('task')
  await settle(2000)
  expect([scheduler.finished, site.entries]).toEqual([['task'], []])
})

test('a run that takes too long ends, and the rest is made up for', async () => {
  changeAppState('background')
  const answer = Promise.withResolvers<typeof SAVED>()
  const save = jest.spyOn(IEventService, 'saveIEvent').mockReturnValueOnce(answer.promise)
  await evening('slow')
  expect(scheduler.finished).toEqual([])
  scheduler.timeOut('slow')
  // The answer comes after the time ran out. The run must not go on to its next day then, hence
  // one save. That save was only mocked, so the three entries at the end all come from making up
  // for it.
  answer.resolve(SAVED)
  await settle()
  expect([scheduler.finished, save.mock.calls.length]).toEqual([['slow'], 1])
  changeAppState('active')
  await settle()
  expect(site.entries).toHaveLength(3)
})

test('a flight in the middle of a sync cuts no day in two', async () => {
  travelTo('Europe/Vienna')
  running.healthKit.setEnabledForms([MINDFULNESS])
  await syncAll()
  const before = site.entries.length
  jest.setSystemTime(Date.now() + 3 * 24 * HOUR)
  const search = IEventService.getEventsForUsersOnFormInTimeRange
  // The zone changes once the server's records are there, but before the sync goes on with them.
  // `search` was taken before the spy, so the real request is still made.
  jest.spyOn(IEventService, 'getEventsForUsersOnFormInTimeRange').mockImplementationOnce(async (...range) => {
    const records = await search(...range)
    travelTo('Australia/Lord_Howe')
    return records
  })
  await syncAll()
  const during = site.entries.length
  await syncAll()
  // It is the next day there already.
  expect([during, site.entries.length]).toEqual([before + 4, before + 4])
})

/** The hours at which they began, after the start of their entry. */
const storedSessions = () =>
  site.entries.flatMap(({ rows, startTime }) => {
    // Start cells are milliseconds from the start of the entry: 25,200,000 becomes 7. A day
    // without sessions gives no number, and is left out.
    const hours = Object.values(rows).map((row) => Number(row?.['Mindfulness Start']) / HOUR)
    return hours.some(Boolean) ? [[new Date(Number(startTime)).toISOString(), ...hours]] : []
  })

test.each(['America/Los_Angeles', 'Asia/Tokyo'])(
  'after a flight to %s all that was measured stays on its day',
  async (place) => {
    const sessions: CategorySample[] = (health.categories.HKCategoryTypeIdentifierMindfulSession = [])
    // The times name no zone, so they are read in the one that holds at the call. The order of
    // `breathe` and `travelTo` therefore matters.
    const breathe = (...times: string[]) =>
      sessions.push(
        ...times.map((time) => ({ uuid: time, startDate: new Date(time), endDate: new Date(time), value: 0 })),
      )
    travelTo('Europe/London')
    running.healthKit.setEnabledForms([MINDFULNESS])
    jest.setSystemTime(new Date('2027-01-15T22:00'))
    breathe('2027-01-14T07:00', '2027-01-14T22:00', '2027-01-15T21:00')
    await syncAll()

    jest.setSystemTime(new Date('2027-01-17T09:00'))
    // Measured in London after the first sync, so a day that is already stored has to be written
    // again. In Tokyo this moment is 08:30 on the 16th, yet it must stay on the 15th.
    breathe('2027-01-15T23:30')
    travelTo(place)
    breathe('2027-01-16T20:00')
    await syncAll()
    // Another sync at the new place must neither move nor double a session.
    await syncAll()
    expect(storedSessions()).toEqual([
      ['2027-01-14T00:00:00.000Z', 7, 22],
      ['2027-01-15T00:00:00.000Z', 21, 23.5],
      [new Date('2027-01-16T00:00').toISOString(), 20],
    ])
  },
)
