export { HEALTHKIT_FORMS } from '@/forms/engine'
export { HealthKitProvider, useHealthKit } from './HealthKitProvider'
