import { escapedName, type EventValue, type Field, type FormViewModel, isList } from '@/forms/engine'

import { type FormState, getConditionaloptions, type HeldValue } from '../values'

/**
 * Some questions offer what another field's value asks for. When that changes, a choice that is no longer offered goes,
 * whether its question is on the screen or not.
 */
export function clearUnofferedOptions(viewModel: FormViewModel, form: FormState) {
  const { formFields } = viewModel.selectedForm
  for (const field of formFields) {
    if (!field.isConditionalQuestion) continue
    const target = escapedName(field.properties['conditional-option'] ?? '')
    const targetField = formFields.find(({ name }) => escapedName(name) === target)
    const key = escapedName(field.name)
    const offered = (rows: readonly number[]) => {
      const [row, subrow] = rows
      const coords = row === undefined ? undefined : { row, column: 0, ...(subrow !== undefined && { subrow }) }
      const { values } = form
      const conditionals = field.parsedConditionalOptions
      return getConditionaloptions({ targetField, values, conditionals, isTable: rows.length > 0, coords }) ?? []
    }
    const held = form.values[key]
    const kept = keepOffered(held, field, offered, [])
    if (kept !== held) form.setFieldValue(key, kept)
  }
}

/** The value itself while all of it is offered. */
function keepOffered(
  value: HeldValue | undefined,
  field: Field,
  offered: (rows: readonly number[]) => readonly string[],
  rows: readonly number[],
): EventValue {
  if (isList(value)) {
    const cells = value.map((cell, row) => keepOffered(cell, field, offered, [...rows, row]))
    return cells.some((cell, row) => cell !== value[row]) ? cells : value
  }
  if (typeof value !== 'string' || value === '') return value instanceof Date ? null : (value ?? null)
  const options = offered(rows)
  const choices = field.formItemType === 'Multiple Selection' ? value.split('|') : [value]
  const kept = choices.filter((choice) => options.includes(choice))
  return kept.length === choices.length ? value : kept.join('|')
}
