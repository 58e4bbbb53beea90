/** What fills the entries of the health forms. When it does so is up to the sync. */
export { menstrualCycleSync, mindfulnessSync, sexualActivitySync } from './categorySummaries'
export { HealthKitFormPermissions } from './HealthKitFormPermissions'
export { measurementsSync } from './measurementsSync'
export { nutritionSync } from './nutritionSync'
export { type HealthKitUserInfo, setupKLEvent } from './setupKLEvent'
export { sleepSync } from './sleepSync'
export type { Day } from './summarySync'
export { workoutSync } from './workoutSync'
