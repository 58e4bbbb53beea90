import type { Field } from '@/forms/engine'

const orNull = (monthShift: number | null) => (monthShift === -1 ? null : monthShift)

/** What a field that links entries of another form shows of them. */
export const embeddedEventProperties = (field: Field) => ({
  formId: field.formId,
  startMonthShift: orNull(field.startMonthShift),
  endMonthShift: orNull(field.endMonthShift),
  appliesTo: field.appliesTo,
  /** Of the linked form, by field name. */
  performanceStandardRules: field.performanceStandardRules,
  fieldNames: field.fieldNames,
  showDateColumn: field.properties['show-date-column'] !== 'No',
  showAboutColumn: field.properties['show-about-column'] !== 'No',
  showByColumn: field.properties['show-by-column'] !== 'No',
  ...field.embeddedFormSchema,
})

/** What a field that shows a report of another form's entries has to draw. */
export function embeddedReportProperties(field: Field) {
  const { ids = [], rows = [], indexToName = {}, nameToIndex = {} } = field.embeddedReportData ?? {}
  return {
    formId: field.formId,
    appliesTo: field.appliesTo,
    performanceStandardRules: field.performanceStandardRules,
    fieldNames: field.fieldNames,
    showAddRowButton: field.properties['show-add-row-button'] !== 'False',
    /** By column: whole numbers as keys stand in ascending order. */
    headerNames: Object.values(indexToName).map((name) => name ?? ''),
    ids,
    rows,
    indexToName,
    nameToIndex,
  }
}
