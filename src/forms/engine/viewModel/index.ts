export { createFormViewModel } from './createFormViewModel'
export { getEmbeddedReportValue } from './embeddedReportValue'
export type { FormViewModel } from './FormViewModel'
export { startsFromLastEntry } from './initialValues'
export { isLockedByOthers } from './locks'
export { getPerformanceStandards, readPerformanceStandards } from './performanceStandards'
export { type EntryToQueue, isGone, linkedEntryIds } from './saving'
export { asFormValues, overStored } from './overStored'
export {
  EntryGone,
  EntryLocked,
  MaybeSaved,
  noteAnswers,
  noteGone,
  noteSimilar,
  noteTyped,
  NOTHING_SENT,
  PartlySaved,
  type Refusals,
  SentEntries,
  type SentNote,
  type SimilarIds,
} from './SentEntries'
export { splitFormValues } from './splitFormValues'
export type { RowErrors } from './validation'
