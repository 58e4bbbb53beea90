import { subDays } from 'date-fns'

import type { EventJSON, FormSchema } from '@/api'
import type { HealthKitForm } from '@/forms/engine'
import { type CategorySample, health, type HealthRecord, type Period, type Workout } from '@/platform/health'

import { daysOf, isMidnight } from './days'
import {
  type HealthKitUserInfo,
  measurementsSync,
  menstrualCycleSync,
  mindfulnessSync,
  nutritionSync,
  setupKLEvent,
  sexualActivitySync,
  sleepSync,
  workoutSync,
} from './forms'

/** What every entry of a form is made with. */
export interface EntrySetup {
  schema: FormSchema
  applicationId: number
  /** The account's, in milliseconds. */
  offset: number
  /** What the server has in and around the period. */
  records: readonly EventJSON[]
}

/** What becomes one entry: a workout, a stretch of sleep or a day. */
export interface HealthEntry {
  isStoredAs: (record: EventJSON) => boolean
  /** As a new entry, or in the place of the record that the server has of it. */
  save: (setup: EntrySetup, record: EventJSON | undefined, userInfo: HealthKitUserInfo) => Promise<unknown>
}

const hasItsId =
  ({ uuid }: HealthRecord) =>
  ({ value }: EventJSON) =>
    value.rows['0']?.['HealthKit UUID'] === uuid

export const workoutEntry = (workout: Workout): HealthEntry => ({
  isStoredAs: hasItsId(workout),
  save: async ({ schema, applicationId, offset }, record, userInfo) =>
    workoutSync(
      workout,
      await setupKLEvent(schema, userInfo, applicationId, record, workout.startDate, offset),
      userInfo.user.dateOfBirth,
    ),
})

const sleepEntry = (sample: CategorySample): HealthEntry => ({
  isStoredAs: hasItsId(sample),
  save: async ({ schema, applicationId, offset }, record, userInfo) =>
    sleepSync(sample, await setupKLEvent(schema, userInfo, applicationId, record, sample.startDate, offset)),
})

type FindEntries = (period: Period, stored?: Pick<EntrySetup, 'offset' | 'records'>) => Promise<readonly HealthEntry[]>

/** An entry for every day, whether the health store has something of it or not. */
const daily =
  (sync: typeof mindfulnessSync): FindEntries =>
  async (period, stored) =>
    daysOf(period, stored?.records, stored?.offset).map((day) => {
      const isFromHere = isMidnight(day.startTime)
      return {
        isStoredAs: (record) => record === day.record,
        save({ schema, applicationId, offset }, record, { isWanted = () => true, ...userInfo }) {
          // The phone may sleep in the middle of a sync, and wake up in another time zone.
          const isStillDay = () => isMidnight(day.startTime) === isFromHere && isWanted()
          return sync(day, schema, record, { ...userInfo, isWanted: isStillDay }, applicationId, offset)
        },
      }
    })

/** What goes into each form. */
export const HEALTH_ENTRIES: Readonly<Record<string, FindEntries>> = {
  'HealthKit Activity': async (period) => (await health.queryWorkouts(period)).map(workoutEntry),
  'HealthKit Sleep Activity': async ({ from, to }) => {
    const nights = { from: subDays(from, 1), to }
    return (await health.queryCategorySamples('HKCategoryTypeIdentifierSleepAnalysis', nights)).map(sleepEntry)
  },
  'HealthKit Mindfulness Summary': daily(mindfulnessSync),
  'HealthKit Menstruation Summary': daily(menstrualCycleSync),
  'HealthKit Sexual Activity Summary': daily(sexualActivitySync),
  'HealthKit Measurements Summary': daily(measurementsSync),
  'HealthKit Nutrition Summary': daily(nutritionSync),
} satisfies Record<HealthKitForm, FindEntries>

/** Only what the health store holds tells how many there will be. */
const COUNTED_LATE = new Set(['HealthKit Activity', 'HealthKit Sleep Activity'])

export const isDaily = (formName: string) => !COUNTED_LATE.has(formName)
