import type { HealthStore } from './contract'

export * from './contract'

const nothing = async () => []

/** Android keeps no such store that the app could read. */
export const health: HealthStore = {
  isHealthDataAvailable: async () => false,
  requestAuthorization: async () => false,
  enableBackgroundDelivery: async () => false,
  subscribeToChanges: () => {},
  getMostRecentWorkout: async () => undefined,
  queryWorkouts: nothing,
  queryCategorySamples: nothing,
  queryQuantitySamples: nothing,
}
