/**
 * Filling in a form. This door gives the state and the rules; screens and inputs stand in `screens`.
 *
 * To write an input:
 * - `screens/inputs/fieldTypes.ts` names the component of every field type; each has a file beside it and takes the
 *   `FieldInputProps` of `contract.ts`. `name`, `options` and `properties` are the server's, `translatedOptions` and
 *   `translationName` what the user reads. The wrapper draws the label, the instructions and the error.
 * - It shows `value` and gives what the user chose to `onChange`, at once. An input that is typed in takes its text
 *   props from `useTypedText`, which keeps a half-typed text from being lost and from drawing more than the input.
 * - A control that other rooms use as well (a dropdown, a calendar) belongs to `src/components`, and the file here
 *   binds it to the field.
 */
export * from './calculations'
export { createTranslatorFunction } from './createTranslatorFunction'
export * from './items'
export * from './lists'
export * from './values'
