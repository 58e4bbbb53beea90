export { getFormattedEventData } from './getFormattedEventData'
export type { FormRequest, FormSources } from './loadForm'
export { OpenForm } from './OpenForm'
export type { ReadyForm } from './ReadyForm'
