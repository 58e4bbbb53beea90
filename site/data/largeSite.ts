/*
 * Generates a site from counters: one coach, 2,000 athletes, nine groups, 60 forms and 5,000
 * entries. Ids are a first id plus an index, and people, groups and entries have to use the same
 * constants to point at each other. Only the dates of the entries depend on the day passed in.
 */
import { ReportSettingsPageType, Sex } from '../../src/api/enumerations.ts'
import type { EventJSONValue } from '../../src/api/records.ts'
import { Chance } from './chance.ts'
import { makeEntry } from './entryBuilder.ts'
import { crowd } from './crowd.ts'
import { EVENT, field, type Form, form, section } from './formBuilder.ts'
import type { Group } from './groups.ts'
import type { History } from './history.ts'
import { person, type Person } from './people.ts'
import { report, type StoredReport } from './reports.ts'

/** What a large organisation has, for everybody's measurements. */
const ATHLETES = 2_000
const FORMS = 60
const ENTRIES = 5_000

/**
 * Used for the coach's account and as the one who enters the screenings, so both name the same
 * person.
 */
const COACH_ID = 2
const FIRST_ATHLETE_ID = 1_001
/**
 * Athletes and forms both count from 1,001; their ids are separate series.
 */
const FIRST_FORM_ID = 1_001
const FIRST_ENTRY_ID = 20_001

const SPORTS = ['Athletics', 'Cycling', 'Football', 'Hockey', 'Rowing', 'Swimming', 'Tennis', 'Volleyball']

/**
 * Indexes from 0, not ids: FIRST_ATHLETE_ID is added where an id is needed.
 */
const athletes = Array.from({ length: ATHLETES }, (_, index) => index)

export const largePeople = (): Person[] => [
  person(COACH_ID, 'coach', 'Paula', 'Brandt', '1980-03-14', Sex.FEMALE, {
    shows: 'a coach with 2,000 athletes',
    currentGroupId: 501,
  }),
  ...crowd(ATHLETES, FIRST_ATHLETE_ID),
]

/**
 * The remainder by the 8 sports deals out the athletes, 250 to each. Index 10 leaves 2, so athlete
 * 1,011 is in Football, group 504, as well as in 501.
 */
export const largeGroups = (): Group[] => [
  { id: 501, name: 'Everybody', athleteIds: athletes.map((index) => FIRST_ATHLETE_ID + index) },
  ...SPORTS.map((name, sport) => ({
    id: 502 + sport,
    name,
    parentId: 501,
    athleteIds: athletes.filter((index) => index % SPORTS.length === sport).map((index) => FIRST_ATHLETE_ID + index),
  })),
]

/**
 * These names serve as field names, report columns and row keys, which must match exactly.
 */
const MEASUREMENTS = Array.from({ length: 20 }, (_, index) => `Test ${index + 1}`)

/**
 * The remainder picks the sport and the quotient the number: index 17 gives 'Cycling Screening 3'
 * with id 1,018.
 */
export const largeForms: Form[] = Array.from({ length: FORMS }, (_, index) =>
  form(
    EVENT,
    FIRST_FORM_ID + index,
    `${SPORTS[index % SPORTS.length]} Screening ${1 + Math.floor(index / SPORTS.length)}`,
    { category: SPORTS[index % SPORTS.length] ?? '', icon: 'Measurements' },
    [
      section(
        'Measurements',
        {},
        MEASUREMENTS.map((name) => field('Number', name, { properties: { 'numeric-format': '0.0' } })),
      ),
    ],
  ),
)

export const largeReports: StoredReport[] = [
  report(ReportSettingsPageType.REPORTS_PAGE, 'All screenings', [FIRST_FORM_ID, MEASUREMENTS], {
    type: 'historyselectionmodel',
    value: { maximumResults: -1 },
  }),
]

/** Everybody's screenings of the last days, all with the first form. */
export const makeLargeHistory = (people: readonly Person[], _forms: readonly Form[], today: Date): History => {
  const chance = new Chance(1)
  // Leaves out the coach, who would otherwise be picked as the subject of entries.
  const squad = people.filter(({ role }) => role === 'athlete')
  const entries: EventJSONValue[] = Array.from({ length: ENTRIES }, (_, index) => {
    const { user } = chance.pick(squad)
    // Days run from 1 to 28 back, so today stays empty: index 30 is 3 days back at 8:30. The Date
    // constructor carries a day below 1 into the month before. Cells must be strings, so 1234
    // becomes '123.4'.
    return makeEntry(FIRST_ENTRY_ID + index, {
      formId: FIRST_FORM_ID,
      userId: user.id,
      enteredBy: COACH_ID,
      start: new Date(today.getFullYear(), today.getMonth(), today.getDate() - 1 - (index % 28), 8, index % 60),
      minutes: 30,
      rows: [Object.fromEntries(MEASUREMENTS.map((name) => [name, (chance.between(0, 2000) / 10).toFixed(1)]))],
    })
  })
  return { entries, profiles: [], links: new Map() }
}
