import type { CategoryTypeIdentifier, QuantityTypeIdentifier } from '@kingstinct/react-native-healthkit'

export type { CategoryTypeIdentifier, QuantityTypeIdentifier }

export const HKWorkoutTypeIdentifier = 'HKWorkoutTypeIdentifier'

/** The phone's own names of what it keeps. */
export type SampleTypeIdentifier = CategoryTypeIdentifier | QuantityTypeIdentifier | typeof HKWorkoutTypeIdentifier

export interface Quantity {
  quantity: number
  unit: string
}

/** What every record of the health store has. */
export interface HealthRecord {
  uuid: string
  startDate: Date
  endDate: Date
  /** The app or device that it comes from. */
  sourceRevision?: { source: { name: string; bundleIdentifier: string } } | undefined
  /** A value may be a `Quantity`. */
  metadata?: Readonly<Record<string, unknown>> | undefined
}

export interface Workout extends HealthRecord {
  /** The phone's number for the kind of sport. */
  workoutActivityType: number
  /** In "km". */
  totalDistance?: Quantity | undefined
  totalEnergyBurned?: Quantity | undefined
  device?: { hardwareVersion?: string | undefined } | undefined
}

export interface CategorySample extends HealthRecord {
  /** What it means depends on the type. */
  value: number
}

export interface QuantitySample extends HealthRecord, Quantity {}

export interface Period {
  from: Date
  to: Date
}

export interface SampleQuery extends Period {
  /** For a day: a sample that reaches into the period belongs to the one before. */
  strictStartDate?: boolean
}

interface QuantityQuery extends SampleQuery {
  /** The phone's preferred one when absent. */
  unit?: string
}

/** The phone is locked, and nothing can be read before its owner unlocks it. */
export class HealthDataLocked extends Error {}

/** The phone's own store of workouts, sleep and the like. All queries give everything there is, oldest first. */
export interface HealthStore {
  isHealthDataAvailable(): Promise<boolean>
  /** Asks the user. True says that they have answered: what they allow is never told, and the rest looks empty. */
  requestAuthorization(types: readonly SampleTypeIdentifier[]): Promise<boolean>
  /** Has the app woken for every new workout; false when the phone refuses. */
  enableBackgroundDelivery(type: typeof HKWorkoutTypeIdentifier): Promise<boolean>
  /** Calls for new and changed workouts, several times for one, also while the app is in the background. */
  subscribeToChanges(type: typeof HKWorkoutTypeIdentifier, listener: () => void): void
  getMostRecentWorkout(): Promise<Workout | undefined>
  queryWorkouts(period: Period): Promise<readonly Workout[]>
  queryCategorySamples(type: CategoryTypeIdentifier, query: SampleQuery): Promise<readonly CategorySample[]>
  queryQuantitySamples(type: QuantityTypeIdentifier, query: QuantityQuery): Promise<readonly QuantitySample[]>
}
