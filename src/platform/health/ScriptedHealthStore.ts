/*
 * Answers health queries from lists in memory that its owner fills and changes at will. Each query
 * goes through `read`, which picks and sorts the records, while `deliver` adds a workout and then
 * calls those who subscribed. The flags are read anew at each call, so a change counts from the
 * next call on.
 */
import { createEvent } from '../event'

import {
  type CategorySample,
  type CategoryTypeIdentifier,
  HealthDataLocked,
  type HealthRecord,
  type HealthStore,
  type Period,
  type QuantitySample,
  type QuantityTypeIdentifier,
  type SampleQuery,
  type SampleTypeIdentifier,
  type Workout,
} from './contract'

const oldestFirst = (one: HealthRecord, other: HealthRecord) => one.startDate.getTime() - other.startDate.getTime()

/** A health store without a phone. Who owns it fills it. */
export class ScriptedHealthStore implements HealthStore {
  isAvailable = true
  isLocked = false
  /** What the user answers when the app asks to read. */
  isAllowed = true
  isDeliveredInBackground = true
  readonly asked: SampleTypeIdentifier[][] = []
  workouts: Workout[] = []
  readonly categories: Partial<Record<CategoryTypeIdentifier, CategorySample[]>> = {}
  readonly quantities: Partial<Record<QuantityTypeIdentifier, QuantitySample[]>> = {}

  private change = createEvent()

  isHealthDataAvailable = async () => this.isAvailable
  enableBackgroundDelivery = async () => this.isDeliveredInBackground
  subscribeToChanges = (_type: unknown, listener: () => void) => void this.change.subscribe(listener)

  async requestAuthorization(types: readonly SampleTypeIdentifier[]) {
    this.asked.push([...types])
    return this.isAllowed
  }

  getMostRecentWorkout = async () => this.read(this.workouts).at(-1)
  queryWorkouts = async (period: Period) => this.read(this.workouts, period)
  queryCategorySamples = async (type: CategoryTypeIdentifier, query: SampleQuery) =>
    this.read(this.categories[type], query)
  queryQuantitySamples = async (type: QuantityTypeIdentifier, query: SampleQuery) =>
    this.read(this.quantities[type], query)

  /** As when somebody ends a workout on their watch. */
  deliver(workout: Workout) {
    // The workout goes in first, so a listener that queries at once finds it.
    this.workouts.push(workout)
    this.change.fire()
  }

  /** As when the app ends: nobody listens any more. */
  forgetListeners() {
    // `subscribeToChanges` reads this field at each call, so later listeners join the new event.
    this.change = createEvent()
  }

  /**
   * Without a query it spans 1970 to the last moment a `Date` can hold. An end equal to `from`
   * still counts, a start equal to `to` doesn't. Of sleep from 23:00 to 07:00, a query from
   * midnight finds the whole record, but nothing with `strictStartDate`.
   */
  private read<Found extends HealthRecord>(
    records: readonly Found[] = [],
    { from, to, strictStartDate = false }: SampleQuery = { from: new Date(0), to: new Date(8.64e15) },
  ): readonly Found[] {
    if (this.isLocked) throw new HealthDataLocked()
    return records
      .filter(({ startDate, endDate }) => startDate < to && (strictStartDate ? startDate >= from : endDate >= from))
      .toSorted(oldestFirst)
  }
}
