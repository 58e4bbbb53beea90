import type { EventJSON } from '@/api'
import {
  CALCULATION_FIELD_TYPES,
  escapedName,
  type Field,
  FormItemTypesUtil,
  type FormValues,
  type FormViewModel,
  isLinkedEntry,
  isList,
  unescapedName,
} from '@/forms/engine'

import { asText } from '../values'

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
  const kept = keptColumns(viewModel)
  if (linked.length === 0 && kept.size === 0) return entry

  const rows: Rows = Object.fromEntries(Object.entries(entry.value.rows).map(([index, row]) => [index, { ...row }]))
  for (const [key, texts] of kept) {
    for (const [row, text] of texts.entries()) rows[row] = { ...rows[row], [columnOf(unescapedName(key))]: text }
  }
  for (const { linkedEntry, fields } of linked) {
    for (const key of viewModel.embeddedEventFieldsToBeCalculated) {
      const field = fields.find(({ name }) => name === unescapedName(key))
      const value = linkedEntry.values[key]
      if (kept.has(key) || !field || value === undefined || repeatsLastEditor(field, fields)) continue
      const toText = FormItemTypesUtil.getModelToJSONConvertorForType(field.formItemType ?? '')
      const column = columnOf(field.name)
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

const columnOf = (name: string) => `Embedded.Event.${name}`

const summariesOf = ({ selectedForm }: Pick<FormViewModel, 'selectedForm'>) =>
  selectedForm.formFields.filter(({ formItemType }) => formItemType === 'Related Event Summary')

/** Entries have been linked since this one was saved: what sums them up is still to be stored. */
export const hasOldSummary = (viewModel: FormViewModel, values: FormValues) =>
  summariesOf(viewModel).some(({ name, safeName }) => {
    const { savedEvent } = viewModel
    return savedEvent && asText(savedEvent.values[name]).trim() !== asText(values[safeName]).trim()
  })

/** What sums up linked entries of which some can't be had here. It stays as it is stored. */
export function keptSummaries(viewModel: Pick<FormViewModel, 'selectedForm'>) {
  const { formFields } = viewModel.selectedForm
  const lacking = new Set(formFields.flatMap((field) => (field.lacksLinkedEntries ? Number(field.formId) : [])))
  return summariesOf(viewModel).filter(({ formId }) => lacking.has(Number(formId)))
}

/** The stored summaries in the place of what they sum up, so that the same follows from it. By the key of the linked field. */
function keptColumns(viewModel: FormViewModel) {
  const columns = new Map<string, readonly string[]>()
  for (const { name, properties } of keptSummaries(viewModel)) {
    const key = escapedName(properties['relatedevent-fieldname'] ?? '')
    const text = asText(viewModel.openedEvent.values[name])
    // All of them, one in a line, or the last one alone.
    if (properties['concatenate'] === 'True') columns.set(key, text.split('\n'))
    else if (!columns.has(key)) columns.set(key, [text])
  }
  return columns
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
