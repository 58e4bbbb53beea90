import {
  CALCULATION_FIELD_TYPES,
  type Field,
  FormItemTypesUtil,
  type FormValues,
  type FormViewModel,
  isLinkedEntry,
  isList,
  unescapedName,
} from '@/forms/engine'
import type { EventJSON } from '@/api'

type Rows = EventJSON['value']['rows']
type LinkedField = NonNullable<NonNullable<Field['embeddedFormSchema']>['formFields']>[number]

/**
 * The entry with the values of its linked entries in columns of their own, where the engine looks for what a form sums
 * up of them. Each goes to the first row that is free, the oldest entry's first.
 */
export function withLinkedColumns(entry: EventJSON, viewModel: FormViewModel, values: FormValues): EventJSON {
  const linked = viewModel.embeddedEventFieldNames
    .flatMap((key) => {
      const field = viewModel.selectedForm.formFields.find(({ name }) => name === unescapedName(key))
      const held = values[key]
      const entries = isList(held) ? held.filter(isLinkedEntry) : []
      return entries.map((linkedEntry) => ({ linkedEntry, fields: field?.embeddedFormSchema?.formFields ?? [] }))
    })
    .toSorted((first, second) => (first.linkedEntry.eventDate ?? 0) - (second.linkedEntry.eventDate ?? 0))
  if (linked.length === 0) return entry

  const rows: Rows = Object.fromEntries(Object.entries(entry.value.rows).map(([index, row]) => [index, { ...row }]))
  for (const { linkedEntry, fields } of linked) {
    for (const key of viewModel.embeddedEventFieldsToBeCalculated) {
      const field = fields.find(({ name }) => name === unescapedName(key))
      const value = linkedEntry.values[key]
      if (!field || value === undefined || repeatsLastEditor(field, fields)) continue
      const toText = FormItemTypesUtil.getModelToJSONConvertorForType(field.formItemType ?? '')
      const column = `Embedded.Event.${field.name}`
      let row = 0
      while (rows[row] && column in (rows[row] ?? {})) row++
      for (const single of isList(value) ? value : [value]) {
        rows[row] = { ...rows[row], [column]: typeof single === 'object' ? null : toText(single) }
        row++
      }
    }
  }
  return { ...entry, value: { ...entry.value, rows } }
}

/** Such a field depends on who enters the linked entry next, not on what stands in it. */
function repeatsLastEditor({ formItemType, properties }: LinkedField, fields: readonly LinkedField[]) {
  const equation = properties?.['equation']
  return (
    typeof equation === 'string' &&
    CALCULATION_FIELD_TYPES.includes(formItemType) &&
    properties?.['equation-aggregate'] === 'lastvalue' &&
    fields.some((field) => field.formItemType === 'Entered By' && equation.includes(field.name))
  )
}
