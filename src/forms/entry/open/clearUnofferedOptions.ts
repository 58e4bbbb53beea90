import { escapedName, type FormViewModel, isEmpty, isList, keepChoices, unreadColumn, valueUnder } from '@/forms/engine'

import { decidingField, type FormState, getConditionalOptions } from '../values'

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
      const options = getConditionalOptions({
        targetField,
        values: form.values,
        conditionals: field.parsedConditionalOptions,
        isTable: row !== undefined,
        coords: row === undefined ? undefined : { row, column: 0, subrow },
      })
      return (choice: string) => options?.includes(choice) ?? false
    }
    const held = form.values[key]
    if (held === undefined || held instanceof Date) continue
    const kept = keepChoices(held, field, offered)
    if (kept !== held) form.setFieldValue(key, kept)
  }
}
