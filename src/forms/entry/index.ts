/**
 * Filling in a form. This door gives the state and the rules; screens and inputs stand in `screens`.
 *
 * How to write an input stands in `screens/inputs/contract.ts`.
 */
export * from './calculations'
export * from './items'
export * from './lists'
export * from './values'
export type { ReadyForm } from './open/ReadyForm'
export { readLinkedEntry } from './open/readLinkedEntry'
export { runReport } from './open/runReport'
export { useFailureNotice } from './screens/form/failures'
export { useWayBack } from './screens/form/useWayBack'
export type { FieldInputProps } from './screens/inputs/contract'
export { DatabaseField } from './screens/inputs/database/DatabaseField'
export { serverDatabase } from './screens/inputs/database/DatabaseSource'
export { useFormRenderer } from './screens/form/FormRendererProvider'
