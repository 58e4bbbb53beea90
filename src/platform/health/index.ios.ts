/*
 * Answers the health contract from HealthKit. Queries pass through `read`, which tells a locked
 * phone from other failures, and workouts are then copied into plain records with their distance
 * in kilometres. Authorization and background delivery go straight to the package.
 */
import * as HealthKit from '@kingstinct/react-native-healthkit'

import { HealthDataLocked, type HealthStore, type Quantity, type SampleQuery, type Workout } from './contract'

export * from './contract'

/** All that there is. */
const limit = 0

const within = ({ from, to, strictStartDate = false }: SampleQuery) => ({
  date: { endDate: to, startDate: from, strictStartDate },
})

/** Says when nothing could be read because the phone is locked. */
async function read<Result>(query: Promise<Result>) {
  try {
    // Without `await` here, a rejection would pass by the `catch` below.
    return await query
  } catch (failure) {
    // The lock is looked up only after a failure. While protected data can be read, the lock isn't
    // the cause, and the failure goes on unchanged.
    if (await HealthKit.isProtectedDataAvailableAsync()) throw failure
    throw new HealthDataLocked()
  }
}

/**
 * 5000 in "m" becomes 5 in "km"; a missing distance stays missing.
 */
const inKilometres = (distance: Quantity | undefined) =>
  distance?.unit.startsWith('m') ? { quantity: distance.quantity / 1000, unit: 'km' } : distance

/** What the package gives reads the phone's own object anew for every field. */
const toWorkout = (workout: HealthKit.WorkoutProxyTyped): Workout => ({
  uuid: workout.uuid,
  startDate: workout.startDate,
  endDate: workout.endDate,
  sourceRevision: workout.sourceRevision,
  metadata: workout.metadata,
  workoutActivityType: workout.workoutActivityType,
  totalDistance: inKilometres(workout.totalDistance),
  totalEnergyBurned: workout.totalEnergyBurned,
  device: workout.device,
})

export const health: HealthStore = {
  isHealthDataAvailable: () => HealthKit.isHealthDataAvailableAsync(),
  requestAuthorization: (toRead) => HealthKit.requestAuthorization({ toRead }),
  enableBackgroundDelivery: (type) => HealthKit.enableBackgroundDelivery(type, HealthKit.UpdateFrequency.immediate),

  subscribeToChanges(type, listener) {
    // Without it, workouts that end while the app isn't running are never told.
    const configured = HealthKit.configureBackgroundTypes([type], HealthKit.UpdateFrequency.immediate)
    // An update that carries an error message doesn't reach the listener.
    const subscribe = () => HealthKit.subscribeToChanges(type, ({ errorMessage }) => errorMessage || listener())
    // Waits until the configuring has ended, and subscribes even if it failed.
    void configured.then(subscribe, subscribe)
  },

  async getMostRecentWorkout() {
    const workout = await read(HealthKit.getMostRecentWorkout())
    return workout && toWorkout(workout)
  },
  async queryWorkouts(period) {
    const query = { ascending: true, filter: within(period), limit }
    return (await read(HealthKit.queryWorkoutSamples(query))).map(toWorkout)
  },
  queryCategorySamples: (type, query) =>
    read(HealthKit.queryCategorySamples(type, { ascending: true, filter: within(query), limit })),
  // `unit` is split from the period, and its key is left out altogether when none is given.
  queryQuantitySamples: (type, { unit, ...query }) =>
    read(
      HealthKit.queryQuantitySamples(type, { ascending: true, filter: within(query), limit, ...(unit && { unit }) }),
    ),
}
