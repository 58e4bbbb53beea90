export { createFormViewModel, type FormToOpen } from './createFormViewModel'
export { getEmbeddedReportValue } from './embeddedReportValue'
export type { FormViewModel, FormViewModelParams } from './FormViewModel'
export { type FieldStart, startsFromLastEntry } from './initialValues'
export { getPerformanceStandards, readPerformanceStandards } from './performanceStandards'
export type { PerformanceStandardModel, PerformanceStandardRuleModel } from './performanceStandards'
export { EntryGone, type EntryToQueue, linkedEntryIds, type SaveSettings } from './saving'
export { overStored } from './overStored'
export {
  MaybeSaved,
  noteAnswers,
  noteSame,
  NOTHING_SENT,
  PartlySaved,
  SentEntries,
  type SentNote,
  type SimilarIds,
} from './SentEntries'
export { splitFormValues } from './splitFormValues'
export type { RowErrors, ValidationSchema } from './validation'
