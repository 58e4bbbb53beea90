import {
  convertFieldToKey,
  createTranslatorFunction,
  type EmbeddedReportValue,
  type Field,
  withKeysOfTheirOwn,
} from '@/forms/engine'
import { embeddedReportProperties, getPerformanceStandardColor } from '@/forms/entry'
import type { I18n } from '@/i18n'

import type { ShownRecord } from '../recordLines'
import { EVENT_DATA_HEADERS } from './EmbeddedReports'

export interface ReportColumn {
  /** The column's name in the report, by which it is sorted. */
  key: string
  label: string
  /** Its place in the report's rows. */
  index: number | undefined
  /** The same for all lines of a record, so it stands in the first one. */
  isOfRecord: boolean
}

/** The columns of a field's report. `formName` is what the server calls its form. */
export function columnsOf(field: Field, formName: string | undefined, i18n: I18n): readonly ReportColumn[] {
  const { properties, fieldNames } = field
  const { nameToIndex } = embeddedReportProperties(field)
  const { t } = i18n
  const translate = createTranslatorFunction(i18n)
  const names = fieldNames ?? []
  const translatable = withKeysOfTheirOwn(names)
  const ofRecord = (key: string, label: string) => ({ key, label, index: nameToIndex[key], isOfRecord: true })
  return [
    { ...ofRecord(EVENT_DATA_HEADERS.DATE, t('components.embedded-report.optional-col.date')), index: 0 },
    ...(properties['show-about-column'] === 'No'
      ? []
      : [ofRecord(EVENT_DATA_HEADERS.ABOUT, t('components.embedded-report.optional-col.about'))]),
    ...(properties['show-by-column'] === 'No'
      ? []
      : [ofRecord(EVENT_DATA_HEADERS.BY, t('components.embedded-report.optional-col.by'))]),
    ...names.map((name) => {
      const key = formName && translatable.has(name) ? convertFieldToKey(formName, name) : ''
      return { key: name, label: translate({ key, default: name }), index: nameToIndex[name], isOfRecord: false }
    }),
  ]
}

export const shownRecord = (
  { eventId, values }: EmbeddedReportValue,
  columns: readonly ReportColumn[],
  rules: Field['performanceStandardRules'],
): ShownRecord => ({
  id: eventId,
  lines: values.map((row, line) =>
    columns.map(({ key, index, isOfRecord }) => {
      const value = index === undefined || (isOfRecord && line > 0) ? '' : (row[index] ?? '')
      return { value, statusColor: getPerformanceStandardColor({ performanceStandardRule: rules[key], value }) }
    }),
  ),
})
