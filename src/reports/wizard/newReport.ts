import { type FormSchema, FormType } from '@/api'
import { bareFilters, type FormFilterItem, type ReportFilter } from '@/forms/filters'
import type { ReportDraft } from '@/navigation'

import { REPORT_PROPERTIES } from '../reportSettings'

interface FormChoice {
  schema: FormSchema
  type: FormType
  items: readonly FormFilterItem[]
  filters: readonly ReportFilter[]
  /** The standard with which the group looks at this form. */
  standardId: number | undefined
}

/** What a form gives a new report: its columns, its filters and how it is coloured. */
export function draftOf({
  schema,
  type,
  items,
  filters,
  standardId,
}: FormChoice): Omit<ReportDraft, 'selectedUserIds'> {
  const complete = bareFilters(filters)
  const columns = items.filter(({ tableDefault }) => tableDefault).map(({ name }) => name)
  return {
    type,
    formIDToFieldName: { [schema.id]: columns },
    ...(complete.length > 0 && { filters: complete }),
    customProperties: {
      ...(standardId && {
        [REPORT_PROPERTIES.COMPARISON_METHOD]: 'Performance standard',
        [REPORT_PROPERTIES.COMPARISON_METHOD_ID]: String(standardId),
      }),
      ...(type === FormType.EVENT && {
        includebycolumn: String(schema.properties?.['show-entered-by'] !== 'No'),
      }),
    },
    formName: schema.name,
  }
}
