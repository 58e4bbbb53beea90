/*
 * Plays some days of an athlete from a single seed, and compares in the end what the health store
 * of the phone holds with what has reached the site. The constructor sets time zone, clock and an
 * emptied store; `live` signs her in, runs the random actions with gaps between them, takes the
 * hindrances away and returns the faults. The actions meet in the doubles for health, scheduler,
 * credentials and app state, which outlast one instance, so a new run has to reset them. `app` and
 * `healthKit` are replaced together at a restart, since the second is built on the holders of the
 * first.
 */
import { createHealthKit } from '@/devices/health/createHealthKit'
import { scheduler } from '@/platform/background-fetch/double'
import { refuseCredentials } from '@/platform/credentials/double'
import { health } from '@/platform/health/double'
import { changeAppState } from '@/platform/lifecycle/double'

import { healthForms } from '../../site/data/health'
import { SimulatedPhone } from './SimulatedPhone'

/**
 * Only a declaration: the environment of the tests has to provide this global, or the constructor
 * fails.
 */
declare const travelTo: (timeZone: string) => void

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

const ACTIONS = 40

const OWNER = 'maya.thornton'
const OTHER = 'martin.osei'

/**
 * Undefined for a name that no form has. No entry matches then, so a renamed schema shows up as
 * samples that are missing.
 */
const idOf = (name: string) => healthForms.find(({ schema }) => schema.name === name)?.schema.id
const ACTIVITY = 'HealthKit Activity'
const SLEEP = 'HealthKit Sleep Activity'
const MINDFULNESS = 'HealthKit Mindfulness Summary'

/** Where she lives, and where she competes. Nobody can tell the days apart after half the way round the world. */
const TRIPS = [
  ['Europe/Vienna', 'America/Los_Angeles'],
  ['Australia/Lord_Howe', 'Europe/Vienna'],
  ['America/Santiago', 'Europe/Vienna'],
] as const

/** By which the site's clock is ahead. */
const OFFSETS = [0, 10 * HOUR, -5 * HOUR]

/** Shortly before clocks are changed in one of these places. */
const STARTS = ['2026-03-07', '2026-03-28', '2026-04-04', '2026-09-05', '2026-10-24', '2026-10-31']

/**
 * Some days of an athlete whose phone knows what she does, with whatever gets between the phone and the site. All follows
 * from the seed.
 */
export class HealthDays extends SimulatedPhone {
  /**
   * Drawn while the fields are set up, after `super` and before the rest of the constructor.
   * Another draw put before it changes all that follows for the same seed.
   */
  private readonly trip = this.chance.pick(TRIPS)
  private isAway = false
  private hasTravelled = false
  /**
   * Numbers the samples, so that each uuid is unique within a run and can be counted on the site.
   */
  private samples = 0
  private ownerId: number | undefined
  private healthKit: ReturnType<typeof createHealthKit>['healthKit']
  private stopHealthKit = () => {}

  /** Each as often as it stands in the list. */
  private readonly actions = [
    ...Array.from({ length: 4 }, () => () => this.train()),
    ...Array.from({ length: 2 }, () => () => this.meditate()),
    ...Array.from({ length: 2 }, () => () => this.sleep()),
    ...Array.from({ length: 4 }, () => () => this.syncByHand()),
    ...Array.from({ length: 3 }, () => () => this.putAway()),
    ...Array.from({ length: 3 }, () => () => this.spendEvening()),
    ...Array.from({ length: 2 }, () => () => this.toggleConnection()),
    () => this.changeLine(),
    () => this.restart(),
    () => this.signIn(OTHER),
    () => this.endSessions(),
    () => this.travel(),
  ]

  /**
   * The offset goes by the remainder of the seed: 4 % 3 is 1, which puts the site ten hours ahead.
   */
  constructor(seed: number) {
    super(seed, { forms: healthForms, timezoneOffset: OFFSETS[seed % OFFSETS.length] ?? 0 })
    // Has to come before the date below, which has no zone in it and is therefore read as eight
    // o'clock local time.
    travelTo(this.trip[0])
    jest.setSystemTime(new Date(`${this.chance.pick(STARTS)}T08:00`))
    scheduler.finished.length = 0
    health.workouts = []
    health.categories.HKCategoryTypeIdentifierSleepAnalysis = []
    health.categories.HKCategoryTypeIdentifierMindfulSession = []
    this.unlock()
    this.healthKit = this.startHealthKit()
  }

  /** Gives what was wrong in the end, when nothing had been in the way for a while; nothing after good days. */
  async live() {
    await this.signIn(OWNER)
    await this.waitFor(this.healthKit.initializeHealthKit())
    this.healthKit.setEnabledForms([ACTIVITY, SLEEP, MINDFULNESS])
    // Only now, so that the first sign-in and the set-up of the forms don't have to cope with a
    // bad line.
    this.site.worsenLine(true)
    for (let count = 0; count < ACTIONS; count++) {
      await this.chance.pick(this.actions)()
      await this.pass(this.chance.pick([0, SECOND, 10 * SECOND, MINUTE]))
      this.skip(this.chance.pick([0, 20 * MINUTE, 2 * HOUR, 5 * HOUR]))
    }
    await this.finish()
    return this.findFaults()
  }

  /**
   * Ends now and began `minutes` ago, so callers skip at least that time first. A workout begun at
   * 08:00 skips to 08:40 and is recorded from 08:00 to 08:40; without the skip it would overlap
   * what came before.
   */
  private record(minutes: number) {
    this.samples += 1
    return {
      uuid: `sample ${this.samples}`,
      startDate: new Date(Date.now() - minutes * MINUTE),
      endDate: new Date(),
    }
  }

  private async train() {
    this.skip(40 * MINUTE)
    const workout = { ...this.record(40), workoutActivityType: 37 }
    this.note(`A workout: ${workout.uuid}`)
    health.deliver(workout)
  }

  /**
   * Unlike a workout, a session isn't delivered to anybody: it lies in the store until something
   * reads it.
   */
  private async meditate() {
    this.skip(10 * MINUTE)
    health.categories.HKCategoryTypeIdentifierMindfulSession?.push({ ...this.record(10), value: 0 })
    this.note('Ten minutes of breathing')
  }

  private async sleep() {
    this.skip(3 * HOUR)
    // Two stages over the same 80 minutes, with a uuid each. They differ in `value`, and
    // `findFaults` wants an entry for both.
    const stages = [3, 4].map((value) => Object.assign(this.record(80), { value }))
    health.categories.HKCategoryTypeIdentifierSleepAnalysis?.push(...stages)
    this.note(`Sleep: ${stages.map(({ uuid }) => uuid).join(' and ')}`)
  }

  /**
   * The app becomes active last, so whatever it does at that moment finds health data and
   * credentials open.
   */
  private unlock() {
    health.isLocked = false
    refuseCredentials(false)
    changeAppState('active')
  }

  /**
   * Health data and credentials are locked together or not at all. They stay so until `unlock`,
   * which `signIn` calls.
   */
  private async putAway() {
    changeAppState('background')
    health.isLocked = this.chance.happens(0.5)
    refuseCredentials(health.isLocked)
    this.note(`The app is put away, and the phone is ${health.isLocked ? 'locked' : 'not locked'}`)
  }

  /**
   * Unlocks the phone in any case, even if the right person is signed in already. Somebody else is
   * logged out first. Anything but `true` from the app counts as not let in.
   */
  private async signIn(name: string) {
    this.unlock()
    const { accounts, auth } = this.app.holders
    if (auth.isSignedIn && accounts.currentAccount?.username === name) return true
    if (auth.isSignedIn) await this.waitFor(auth.logout())
    const isIn = (await this.waitFor(this.app.signIn(name))) === true
    this.note(`${name} ${isIn ? 'signs in' : 'is not let in'}`)
    await this.pass(5 * SECOND)
    return isIn
  }

  private async syncByHand() {
    if (!(await this.signIn(OWNER))) return
    // With little patience the wait can end before the sync does. It isn't cancelled here, so
    // later actions may run into it.
    const patience = this.chance.pick([5 * SECOND, MINUTE, 30 * MINUTE])
    this.note('A sync by hand')
    await this.waitFor(
      this.healthKit.syncAll(async () => {}),
      patience,
    )
    const { errors, isSyncing } = this.healthKit
    this.note(isSyncing ? 'She leaves it alone' : `It has ended with ${errors.length} errors`)
  }

  /** The system lets the app work for a moment. */
  private async spendEvening() {
    await this.putAway()
    // Between 23:00 and 23:50 local time. If that has passed already, the clock stays where it is,
    // as it must not go back.
    const evening = new Date().setHours(23, this.chance.between(0, 50))
    if (evening > Date.now()) this.skip(evening - Date.now())
    this.note('The system wakes the app')
    const task = `task ${this.diary.length}`
    scheduler.fetch(task)
    // Gives the task up to 30 passes of a second, and stops as soon as the scheduler lists it as
    // finished. Only a task that isn't listed by then is timed out.
    for (let waited = 0; !scheduler.finished.includes(task) && waited < 30; waited++) await this.pass(SECOND)
    if (scheduler.finished.includes(task)) return
    this.note('It has taken too long')
    scheduler.timeOut(task)
  }

  private async travel() {
    this.isAway = !this.isAway
    // Stays true after the flight home, since days cut in another zone remain on the site.
    this.hasTravelled = true
    const zone = this.trip[this.isAway ? 1 : 0]
    this.skip(12 * HOUR)
    travelTo(zone)
    this.note(`She flies to ${zone}`)
  }

  /** Nobody has signed in yet when the system starts it for a workout or in the evening. */
  private async restart() {
    this.note('The app ends, and is started again')
    // The old app must be gone before the new one starts, or its listeners would hear the next
    // workout too.
    this.endApp()
    this.app = this.startApp()
    this.healthKit = this.startHealthKit()
    await this.pass(0)
  }

  protected override endApp() {
    this.stopHealthKit()
    health.forgetListeners()
    super.endApp()
  }

  private startHealthKit() {
    const { healthKit, start } = createHealthKit(this.app.holders)
    const stops = [this.app.holders.forms.start(), start()]
    // Keeps both stops of this very start, for `endApp` to call before the app itself ends.
    this.stopHealthKit = () => stops.forEach((stop) => stop())
    return healthKit
  }

  private async finish() {
    this.note('Nothing is in the way any more')
    this.site.worsenLine(false)
    this.site.connect()
    await this.restart()
    await this.pass(MINUTE)
    await this.signIn(OWNER)
    // What the background has missed may still be on its way.
    for (let waited = 0; this.healthKit.isSyncing && waited < HOUR; waited += SECOND) await this.pass(SECOND)
    // The second round meets samples the first has dealt with; whatever it sent again would be
    // counted as a duplicate.
    for (let count = 0; count < 2; count++) {
      await this.waitFor(
        this.healthKit.syncAll(async () => {}),
        HOUR,
      )
    }
    this.diary.push(...this.healthKit.errors.map((error) => JSON.stringify(error)))
    // Read while she is signed in and the app still runs. If the last sign-in failed, this is
    // undefined, and any entry on the site is reported as somebody else's.
    this.ownerId = this.app.user.user?.id
    this.endApp()
  }

  private findFaults() {
    const entriesOf = (name: string) => this.site.entries.filter(({ formId }) => Number(formId) === idOf(name))
    const countOf = (name: string, uuid: string) =>
      entriesOf(name).filter(({ rows }) => rows['0']?.['HealthKit UUID'] === uuid).length
    // Workouts and stages of sleep need exactly one entry each: both 0 and 2 are faults.
    // Mindfulness is checked by day instead, as one entry holds several sessions.
    const single = [
      ...health.workouts.map(({ uuid }) => [ACTIVITY, uuid] as const),
      ...(health.categories.HKCategoryTypeIdentifierSleepAnalysis ?? []).map(({ uuid }) => [SLEEP, uuid] as const),
    ]
    // The middle of an entry tells its day. One from midnight to midnight gives noon, whereas its
    // finish would already belong to the next day.
    const days = entriesOf(MINDFULNESS).map(({ startTime, finishTime }) =>
      new Date((Number(startTime) + Number(finishTime)) / 2).toDateString(),
    )
    // Rows without a start are no sessions and don't count.
    const sessions = entriesOf(MINDFULNESS).flatMap(({ rows }) =>
      Object.values(rows).filter((row) => row['Mindfulness Start']),
    )
    const expected = health.categories.HKCategoryTypeIdentifierMindfulSession?.length
    return [
      ...single
        .filter(([name, uuid]) => countOf(name, uuid) !== 1)
        .map(([name, uuid]) => `${uuid} is on the site ${countOf(name, uuid)} times`),
      ...days.filter((day, index) => days.indexOf(day) < index).map((day) => `${day} is on the site twice`),
      // After a flight, a day that is over isn't cut anew.
      !this.hasTravelled && sessions.length !== expected && `${sessions.length} sessions instead of ${expected}`,
      this.site.entries.some(({ userId }) => Number(userId) !== this.ownerId) && 'Somebody else has her data',
    ].filter((fault) => fault !== false)
  }
}
