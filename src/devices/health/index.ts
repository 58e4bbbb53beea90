export { HEALTHKIT_FORMS } from '@/forms/engine'
export { errorTexts } from './errorTexts'
export { HealthKitProvider, useHealthKit } from './HealthKitProvider'
export { shortName } from './shortName'
