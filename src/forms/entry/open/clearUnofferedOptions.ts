import {
  escapedName,
  type EventValue,
  type Field,
  type FormViewModel,
  isEmpty,
  isList,
  unreadColumn,
  valueUnder,
} from '@/forms/engine'

import { decidingField, type FormState, getConditionaloptions, type HeldValue } from '../values'

/**
 * Some questions offer what another field's value asks for. When that changes, a choice that is no longer offered goes,
 * whether its question is on the screen or not.
 */
export function clearUnofferedOptions(viewModel: FormViewModel, form: FormState) {
  const { formFields } = viewModel.selectedForm
  const { unread } = viewModel.openedEvent
  for (const field of formFields) {
    // A text can't be chosen, whatever is left of a time when its field had options.
    if (!field.isConditionalQuestion || !field.options?.length) continue
    const targetField = decidingField(field.properties, formFields)
    // There is an answer, but the app can't show or read it. So nobody knows here what it offers.
    if (!targetField || (isEmpty(form.values[targetField.safeName]) && valueUnder(unread, targetField.name))) continue
    const key = field.safeName
    const answers = form.values[targetField.safeName]
    const unreadCells = form.values[escapedName(unreadColumn(targetField.name))]
    const offered = ([row, subrow]: readonly number[]) => {
      const hasUnread = row !== undefined && isList(unreadCells) && !isEmpty(unreadCells[row])
      if (hasUnread && isList(answers) && isEmpty(answers[row])) return undefined
      return (
        getConditionaloptions({
          targetField,
          values: form.values,
          conditionals: field.parsedConditionalOptions,
          isTable: row !== undefined,
          coords: row === undefined ? undefined : { row, column: 0, subrow },
        }) ?? []
      )
    }
    const held = form.values[key]
    const kept = keepOffered(held, field, offered, [])
    if (kept !== held) form.setFieldValue(key, kept)
  }
}

/** The value itself while all of it is offered, or nobody knows what is. */
function keepOffered(
  value: HeldValue | undefined,
  field: Field,
  offered: (rows: readonly number[]) => readonly string[] | undefined,
  rows: readonly number[],
): EventValue {
  if (isList(value)) {
    const cells = value.map((cell, row) => keepOffered(cell, field, offered, [...rows, row]))
    return cells.some((cell, row) => cell !== value[row]) ? cells : value
  }
  if (typeof value !== 'string' || value === '') return value instanceof Date ? null : (value ?? null)
  const options = offered(rows)
  if (!options) return value
  const choices = field.formItemType === 'Multiple Selection' ? value.split('|') : [value]
  const kept = choices.filter((choice) => options.includes(choice))
  return kept.length === choices.length ? value : kept.join('|')
}
