/*
 * Makes saved reports out of a few arguments. The helper fills in what the reports have in common,
 * such as the owner, the empty filters and the sorting by date, and the list at the end calls it
 * for the coach's two reports. The field names passed in repeat those of forms 101 and 102.
 */
import { ReportSettingsPageType } from '../../src/api/enumerations.ts'
import type { DateSelection, ReportSettings } from '../../src/api/records.ts'

export interface StoredReport {
  settings: ReportSettings
  page: number
}

const COACH_ID = 2

/**
 * The pair of form and fields becomes the single key of formIDToFieldName, so a report made here
 * covers one form: [102, ['Training Load']] gives { 102: ['Training Load'] }. The caller's
 * properties are spread last and win over the defaults: { limit: '10' } would replace '50', while
 * a new key is simply added.
 */
export const report = (
  page: ReportSettingsPageType,
  reportName: string,
  [formId, fieldNames]: [number, string[]],
  dateSelection: DateSelection,
  properties: Record<string, string> = {},
): StoredReport => ({
  page,
  settings: {
    id: -1,
    reportName,
    saved: true,
    applicationId: 1,
    userId: COACH_ID,
    selectedUserIds: [],
    formIDToFieldName: { [formId]: fieldNames },
    dateSelection,
    filters: { filters: [], formId: -1, formType: 0, groupIds: [], matchAll: true, maximumAge: -1, minimumAge: -1 },
    properties: { includeusercolumn: 'true', page: '0', limit: '50', ...properties },
    sortBy: [{ columnName: 'Date', ascending: false }],
  },
})

/** What the coach of the first site has saved. */
export const storedReports: StoredReport[] = [
  report(
    ReportSettingsPageType.REPORTS_PAGE,
    'Who is sore this week?',
    [101, ['Muscle Soreness', 'Fatigue', 'Wellness Score', 'Readiness']],
    { type: 'periodselectionmodel', value: { period: 0, numberOfPeriods: 7, maximumResults: -1 } },
    { 'comparison-method': 'Performance standard', 'comparison-method-id': '-2' },
  ),
  report(
    ReportSettingsPageType.FRONT_PAGE,
    'Training load, last four weeks',
    [102, ['Training Load']],
    { type: 'periodselectionmodel', value: { period: 1, numberOfPeriods: 4, maximumResults: -1 } },
    { includebycolumn: 'true' },
  ),
]
