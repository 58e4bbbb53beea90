/*
 * Runs each sync against a demonstration site, with a double in place of the phone's health store,
 * and compares the entries that the site then holds. FORMS says for each form what the double
 * contains, how to save and which cells to expect; the tests pick their form from it by name. The
 * site is started once and isn't cleared in between, so the later tests work on entries that the
 * first one has written and depend on the order in which they stand here. The double is emptied
 * before each test.
 */
import { type EventJSON, type FormSchema, FormType, IEventService, IFormService, type LoginResult } from '@/api'
import type { HealthRecord } from '@/platform/health'
import { health } from '@/platform/health/double'

import { healthForms } from '../../../../site/data/health'
import { signInToDemonstrationSite, startDemonstrationSite } from '../../../../tests/demonstrationSite'
import {
  measurementsSync,
  menstrualCycleSync,
  mindfulnessSync,
  nutritionSync,
  setupKLEvent,
  sexualActivitySync,
  sleepSync,
  workoutSync,
} from './index'

/**
 * Only the type is given here; the function itself must be there as a global when the tests run.
 */
declare const travelTo: (timeZone: string) => void

/** Fills the health forms of the demonstration site over real HTTP, and looks at what it stores. */

const HOUR = 3_600_000
/** The site's clock goes before the device's. */
const OFFSET = 2 * HOUR

/**
 * Month 4 is May. Hours outside 0 to 23 roll over into the neighbouring days: at(24, 30) is half
 * past midnight on 13 May, and at(-1) is 23:00 on 11 May.
 */
const at = (hours: number, minutes = 0) => new Date(2026, 4, 12, hours, minutes)
/**
 * The entry ends at 23:45, but samples are read for the full 24 hours. An hour of 24 gives the
 * following day.
 */
const dayFrom = (hour: number) => ({
  startTime: at(hour),
  finishTime: at(hour + 23, 45),
  samples: { from: at(hour), to: at(hour + 24) },
})
const DAY = dayFrom(0)

/**
 * Without an end, the record is a single moment. The uuid comes from the start alone, so two
 * records that start together share it.
 */
const record = (startDate: Date, endDate = startDate, metadata?: HealthRecord['metadata']): HealthRecord => ({
  uuid: `record of ${startDate.toISOString()}`,
  startDate,
  endDate,
  metadata,
})
const category = (value: number, ...times: Parameters<typeof record>) => ({ ...record(...times), value })
const measured = (quantity: number, unit: string, ...times: Parameters<typeof record>) => ({
  ...record(...times),
  quantity,
  unit,
})

/** As the site stores a duration. */
const hours = (count: number) => `${count * HOUR}.0`

let site: Awaited<ReturnType<typeof startDemonstrationSite>>
/**
 * Set in beforeAll, which runs after FORMS has been built. The save functions must therefore read
 * it when they are called, not when they are made.
 */
let login: LoginResult

beforeAll(async () => {
  site = await startDemonstrationSite()
  await site.control('site', { timezoneOffset: OFFSET })
  login = await signInToDemonstrationSite('maya.thornton')
})

afterAll(() => site.close())

// Without this, a test would find the samples of the one before it. What the site has stored
// stays.
beforeEach(() => Object.assign(health, { categories: {}, quantities: {} }))

async function formOf(name: string) {
  // A name that isn't among the site's forms becomes the id -1, so that it ends in the error below
  // rather than in a form of another name.
  const id = healthForms.find(({ schema }) => schema.name === name)?.schema.id ?? -1
  const schema = await IFormService.getById(FormType.EVENT, id)
  if (!schema) throw new Error(`The site doesn't offer "${name}"`)
  return schema
}

/** What the site has of a day. */
async function recordsOn({ id }: FormSchema, { from, to } = DAY.samples) {
  // Entries are stored in the site's time, so the window moves with it: midnight on the device is
  // looked up as 02:00.
  const [start, end] = [from.getTime() + OFFSET, to.getTime() + OFFSET]
  return (await IEventService.getEventsForUsersOnFormInTimeRange([login.user.id], id, start, end)) ?? []
}

/**
 * Without an existing entry a new one is written; with one, that entry is brought up to date.
 */
type Save = (schema: FormSchema, existing?: EventJSON) => Promise<unknown>

/**
 * Binds a summary to its day. The two forms that have an entry for each record go through prepare
 * instead.
 */
const ofDay =
  (sync: typeof mindfulnessSync, day = DAY): Save =>
  (schema, existing) =>
    sync(day, schema, existing, login, 1, OFFSET)

/**
 * Workout and sleep entries are set up from the start of their record first, and the sync then
 * fills what this returns.
 */
const prepare = (schema: FormSchema, existing: EventJSON | undefined, { startDate }: HealthRecord) =>
  setupKLEvent(schema, login, 1, existing, startDate, OFFSET)

/**
 * Runs over midnight on purpose, from 22:30 to 00:30. Its two metadata values need two rows in the
 * form, which the test of rewriting relies on.
 */
const run = {
  ...record(at(22, 30), at(24, 30), { HKAverageMETs: { quantity: 9.5, unit: 'kcal/hr·kg' }, HKIndoorWorkout: false }),
  sourceRevision: { source: { name: 'Watch', bundleIdentifier: 'com.example.watch' } },
  workoutActivityType: 37,
  totalDistance: { quantity: 5, unit: 'km' },
  totalEnergyBurned: { quantity: 320, unit: 'kcal' },
}
/**
 * Begins on the evening before, so its start counts as minus one hour of the day on which it ends.
 */
const night = category(4, at(-1), at(6, 30), { HKWasUserEntered: true })

/**
 * What is left out has a default in the first test: no samples, and an entry from 0:00 to 23:45.
 */
interface Filled {
  save: Save
  categories?: typeof health.categories
  quantities?: typeof health.quantities
  /** The moments at which the entry starts and finishes. */
  times?: [Date, Date]
  /**
   * By row number, then by column. They are compared with toMatchObject, so a cell that isn't
   * named here may hold anything.
   */
  rows: Record<number, Record<string, string>>
}

/**
 * Some samples are there for their edge cases. The mindful session that began at 23:00 the evening
 * before gets no row, so 7:00 comes first. Glucose of 90.078 mg/dL divided by 18.0156 gives 5
 * mmol/L, 90 minutes of standing give 1.5 hours, and energy in kJ is converted before it is added
 * to the kcal.
 */
const FORMS: Record<string, Filled> = {
  'HealthKit Activity': {
    // The measured 230 is the highest heart rate. Half of it is 115, so the first half hour, at
    // 110, lies below zone 1 and counts nowhere; the sample of 230 itself belongs to zone 5.
    save: async (schema, existing) => workoutSync(run, await prepare(schema, existing, run), '1996-05-12'),
    quantities: {
      HKQuantityTypeIdentifierHeartRate: [
        measured(110, 'count/min', at(23)),
        measured(230, 'count/min', at(23, 30)),
        measured(200, 'count/min', at(24)),
      ],
    },
    // An entry ends on the day on which it starts.
    times: [at(22, 30), at(0, 30)],
    rows: {
      0: {
        'Activity Name': 'running',
        'Activity Start': hours(22.5),
        'Activity End': hours(24.5),
        'Start UTC': at(22, 30).toISOString(),
        'Total Distance': '5000.0',
        'Total Calories': '320.0',
        'Data Source': '',
        'Source name': 'Watch',
        'Source ID': 'com.example.watch',
        'HealthKit UUID': run.uuid,
        'Workout Max HR': '230',
        'HR Zone 1 Lower Percentage': '50',
        'HR Zone 1 Duration': hours(0),
        'HR Zone 4 Duration': hours(0.5),
        'HR Zone 5 Duration': hours(0.5),
        HKAverageMETs: '9.5kcal/hr·kg',
        'Metadata Key': 'HKAverageMETs',
        'Metadata Value': '9.5kcal/hr·kg',
      },
      1: { 'Metadata Key': 'HKIndoorWorkout', 'Metadata Value': 'false' },
    },
  },
  'HealthKit Sleep Activity': {
    // The two heart rates have a mean of 60.5, which the entry shows as 61.
    save: async (schema, existing) => sleepSync(night, await prepare(schema, existing, night)),
    quantities: {
      HKQuantityTypeIdentifierHeartRate: [measured(60, 'count/min', at(3)), measured(61, 'count/min', at(4))],
    },
    times: [at(6, 30), at(6, 45)],
    rows: {
      0: {
        'Sleep Data Source': 'Apple HealthKit',
        'Sleep Type': 'asleepDeep',
        'Sleep Start': hours(-1),
        'Sleep End': hours(6.5),
        Asleep: '1',
        'Deep Sleep': '1',
        'Average HR': '61',
        'Sleep HKTimeZone': 'UTC',
        'Sleep HKWasUserEntered': 'Yes',
        'HealthKit UUID': night.uuid,
      },
    },
  },
  'HealthKit Mindfulness Summary': {
    save: ofDay(mindfulnessSync),
    categories: {
      HKCategoryTypeIdentifierMindfulSession: [
        category(0, at(-1), at(0, 30)),
        category(0, at(7), at(7, 30)),
        category(0, at(21), at(21, 30)),
      ],
    },
    rows: {
      0: { 'Mindfulness Start': hours(7), 'Mindfulness End': hours(7.5), 'Mindfulness Source': 'Apple HealthKit' },
      1: { 'Mindfulness Start': hours(21), 'Mindfulness End': hours(21.5) },
    },
  },
  'HealthKit Menstruation Summary': {
    save: ofDay(menstrualCycleSync),
    categories: {
      HKCategoryTypeIdentifierMenstrualFlow: [
        category(3, at(8), at(8), { HKMenstrualCycleStart: true, HKWasUserEntered: true }),
        category(2, at(20)),
      ],
      HKCategoryTypeIdentifierCervicalMucusQuality: [category(5, at(9))],
    },
    rows: {
      0: {
        'Menstruation Time': hours(8),
        'Menstruation Flow': 'medium',
        'Menstruation Start of Cycle': '1',
        'Menstruation HKWasUserEntered': '1',
        'Cervical Mucus Quality': 'eggWhite',
      },
      1: { 'Menstruation Flow': 'light', 'Menstruation Start of Cycle': '0', 'Menstruation HKWasUserEntered': '0' },
    },
  },
  'HealthKit Sexual Activity Summary': {
    save: ofDay(sexualActivitySync),
    categories: {
      HKCategoryTypeIdentifierSexualActivity: [
        category(0, at(1)),
        category(0, at(23), at(23), { HKSexualActivityProtectionUsed: true, HKWasUserEntered: true }),
      ],
    },
    rows: {
      0: { 'Sexual Activity Protection': 'Protection Not Used', 'SA HKWasUserEntered': 'No' },
      1: {
        'Sexual Activity Time': hours(23),
        'Sexual Activity Protection': 'Protection Used',
        'SA HKWasUserEntered': 'Yes',
      },
    },
  },
  'HealthKit Measurements Summary': {
    save: ofDay(measurementsSync),
    quantities: {
      HKQuantityTypeIdentifierBodyMass: [measured(70.5, 'kg', at(7))],
      HKQuantityTypeIdentifierBodyFatPercentage: [measured(0.25, '%', at(7))],
      HKQuantityTypeIdentifierBloodGlucose: [measured(90.078, 'mg/dL', at(8), at(9))],
      HKQuantityTypeIdentifierStepCount: [measured(4000, 'count', at(9)), measured(5000, 'count', at(15))],
      HKQuantityTypeIdentifierActiveEnergyBurned: [measured(100, 'kcal', at(9)), measured(100, 'kJ', at(15))],
      HKQuantityTypeIdentifierAppleStandTime: [measured(90, 'min', at(9))],
    },
    rows: {
      0: {
        Steps: '9000.0',
        'Active Energy Burned': String(100 + 100 * 0.2390057361376673),
        'Resting Energy Burned': '0.0',
        'Stand Hours': '1.5',
        Measurement: 'Weight',
        'Measurement Value': '70.5',
        'Measurement Unit': 'kg',
      },
      1: { Measurement: 'Body Fat Percentage', 'Measurement Value': '25.0' },
      2: {
        Measurement: 'Blood Glucose',
        'Measurement Value': '5.0',
        'Measurement Unit': 'mmol/L',
        'Measurement Time': hours(1),
        'Measurement Start': hours(8),
        'Measurement End': hours(9),
      },
    },
  },
  'HealthKit Nutrition Summary': {
    save: ofDay(nutritionSync),
    quantities: {
      HKQuantityTypeIdentifierDietaryProtein: [measured(20, 'g', at(8)), measured(30.5, 'g', at(13))],
      HKQuantityTypeIdentifierDietaryWater: [measured(250, 'mL', at(8))],
    },
    rows: { 0: { Protein: '50.5', Water: '250.0', Chromium: '0.0' } },
  },
}

// Covers all forms of FORMS, and leaves behind the entries on which the tests below build.
test.each(Object.entries(FORMS))('%s is written once, and left alone while nothing changes', async (name, filled) => {
  const { save, categories = {}, quantities = {}, times = [at(0), at(23, 45)], rows } = filled
  Object.assign(health, { categories, quantities })
  const schema = await formOf(name)
  await save(schema)
  // The rest must be empty: one save may write no more than one entry for the day.
  const [first, ...others] = await recordsOn(schema)
  expect(others).toEqual([])
  expect(first?.value.rows).toMatchObject(rows)
  // The site gives times back as strings of milliseconds, in its own time.
  expect([first?.value.startTime, first?.value.finishTime]).toEqual(
    times.map((time) => String(time.getTime() + OFFSET)),
  )

  // The second save gets the stored entry, as a later sync would. The whole entry is compared, so
  // a change in any field or a second entry fails the test.
  await save(schema, first)
  expect(await recordsOn(schema)).toEqual([first])
})

// Needs the entries of the test above. The same records are saved again while the device is in
// another time zone, and nothing stored may move.
test.each(['HealthKit Activity', 'HealthKit Sleep Activity'])(
  '%s keeps the times of the place where it was recorded',
  async (name) => {
    const { save, quantities } = FORMS[name]!
    // The heart rates have to be back in the emptied double, or the entry would be saved from
    // other data than before.
    Object.assign(health, { quantities })
    const schema = await formOf(name)
    const stored = await recordsOn(schema)
    // Remembered before the change, to return to it. The way back comes before the check, so that
    // a failed comparison doesn't leave the later tests in Los Angeles.
    const { timeZone } = new Intl.DateTimeFormat().resolvedOptions()
    travelTo('America/Los_Angeles')
    await save(schema, stored[0])
    travelTo(timeZone)
    expect(await recordsOn(schema)).toEqual(stored)
  },
)

test('rewritten, an entry has what the phone tells now, and what the athlete has added', async () => {
  const schema = await formOf('HealthKit Activity')
  const [stored] = await recordsOn(schema)
  if (!stored) throw new Error('The workout is gone')
  // Plays the athlete, who fills in two empty fields and sets a maximum above the measured 230.
  const row = { ...stored.value.rows[0], 'RPE (1-10)': '7', 'Athlete Max HR': '240', Comments: 'Windy' }
  await IEventService.saveIEvent({
    ...stored,
    value: { ...stored.value, rows: { ...stored.value.rows, 0: row }, startTime: String(at(22, 30).getTime()) },
  })
  // Read again, because the sync has to start from the entry with the athlete's changes, not from
  // the one fetched before them.
  const [edited] = await recordsOn(schema)
  // The same workout with one metadata value instead of two, so the entry needs one row less.
  const shorter = { ...run, metadata: { HKIndoorWorkout: true } }
  Object.assign(health, { quantities: FORMS['HealthKit Activity']?.quantities })
  await workoutSync(shorter, await prepare(schema, edited, run))
  const [rewritten] = await recordsOn(schema)
  // The workout's maximum is now 240: the athlete's own limit is higher than any sample. The
  // metadata cell shows that the phone's new value has replaced the old one.
  expect(rewritten?.value.rows).toMatchObject({
    0: { 'RPE (1-10)': '7', Comments: 'Windy', 'Workout Max HR': '240', 'Metadata Value': 'true' },
  })
  // Row 1 held only the second metadata value. Were rows merely merged into the stored ones, it
  // would still be there.
  expect(rewritten?.value.rows[1]).toBeUndefined()

  // The next workout starts from the athlete's own limits.
  const next = { ...run, uuid: 'next', startDate: at(34), endDate: at(35) }
  // Hour 34 is 10:00 on the next day. No existing entry is passed, so this one is new: it takes
  // over the athlete's maximum, but not the comment on the other run.
  await workoutSync(next, await prepare(schema, undefined, next))
  // The window is just that hour, which keeps the first run out of the result.
  const [newest] = await recordsOn(schema, { from: at(34), to: at(35) })
  expect(newest?.value.rows[0]).toMatchObject({ 'Athlete Max HR': '240', Comments: '' })
})

// The double is empty here, while the site still has the measurements that the first test stored.
test('a day without data gets its entry, and empties none that it has', async () => {
  const schema = await formOf('HealthKit Measurements Summary')
  const [stored] = await recordsOn(schema)
  await ofDay(measurementsSync)(schema, stored)
  expect(await recordsOn(schema)).toEqual([stored])

  // A day for which nothing is stored yet. Its totals are sums over no samples, hence 0 and not an
  // empty cell.
  const dayAfter = dayFrom(24)
  await ofDay(measurementsSync, dayAfter)(schema)
  expect(await recordsOn(schema, dayAfter.samples)).toMatchObject([{ value: { rows: { 0: { Steps: '0.0' } } } }])
})

// HealthKit doesn't tell an app that reading was refused; the type just has no samples. Each case
// empties one type while the others still deliver, so the sync can't go by a day that is empty
// altogether.
test.each([
  ['HealthKit Activity', 'HKQuantityTypeIdentifierHeartRate'],
  ['HealthKit Sleep Activity', 'HKQuantityTypeIdentifierHeartRate'],
  ['HealthKit Measurements Summary', 'HKQuantityTypeIdentifierStepCount'],
  ['HealthKit Measurements Summary', 'HKQuantityTypeIdentifierBodyMass'],
  ['HealthKit Nutrition Summary', 'HKQuantityTypeIdentifierDietaryWater'],
  ['HealthKit Menstruation Summary', 'HKCategoryTypeIdentifierMenstrualFlow'],
])('%s keeps what it has when the athlete withdraws %s alone', async (name, type) => {
  const { save, categories = {}, quantities = {} } = FORMS[name] ?? { save: async () => {} }
  const schema = await formOf(name)
  Object.assign(health, { categories, quantities })
  // Saves with all samples first, so that the stored entry surely has the values that could get
  // lost.
  await save(schema, (await recordsOn(schema))[0])
  const [stored] = await recordsOn(schema)
  // The type is emptied among both categories and quantities, which spares the test from knowing
  // its kind.
  Object.assign(health, { categories: { ...categories, [type]: [] }, quantities: { ...quantities, [type]: [] } })
  await save(schema, stored)
  // All rows are compared, not only the cells of the withdrawn type.
  expect((await recordsOn(schema))[0]?.value.rows).toEqual(stored?.value.rows)
})
