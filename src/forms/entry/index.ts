/**
 * Filling in a form. This door gives the state and the rules; screens and inputs stand in `screens`.
 *
 * How to write an input stands in `screens/inputs/contract.ts`.
 */
export * from './calculations'
export { createTranslatorFunction } from './createTranslatorFunction'
export * from './items'
export * from './lists'
export * from './values'
export { useFormRenderer, useFormTranslator } from './screens/form/FormRendererProvider'
