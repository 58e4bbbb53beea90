import { IEventService } from '@/api'
import { type Field, readSettings } from '@/forms/engine'

const REPORT_SETTINGS = new Set([
  'report-sort-direction',
  'dynamic-start-date',
  'dynamic-finish-date',
  'report-sort-by',
  'show-about-column',
  'show-by-column',
] as const)

/** Has the server run the report that a field shows, for the person whom the entry is about. */
export async function runReport(field: Field, userId: number) {
  const { formId, applicableWhen, appliesTo, dateSelection, fieldNames } = field
  const report = {
    formId,
    applicableWhen,
    appliesTo,
    dateSelection,
    fieldNames,
    type: { type: 'FormReport' },
    properties: readSettings(field.properties, REPORT_SETTINGS),
  } as const
  const reply = await IEventService.runReportAsUserForTime(userId, report, Date.now())
  return reply?.value
}
