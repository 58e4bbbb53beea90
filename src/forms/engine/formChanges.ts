import type { EventValue, EventValues } from './Event'
import type { Field } from './Field'
import type { Form } from './Form'
import { fieldType, isFilledByItself } from './FormItemTypes'
import { keepChoices } from './keepChoices'
import type { SimpleField } from './readField'
import { isEmpty, isList, valueUnder } from './values'

/** Forms change while entries wait that were made with them. */

/** As much of a field as tells what an answer to it says. */
export type AnsweredField = Pick<SimpleField, 'name' | 'formItemType' | 'isTable' | 'options' | 'properties'>

/** An answer that has no place in the form any more, with the field that it was given to. */
export interface FormerAnswer {
  field: AnsweredField
  value: EventValue
}

/** Puts the values of an entry into the form as it is now, and gives what was typed and has no place there. */
export function carryOver(values: EventValues, before: { formFields: readonly AnsweredField[] }, now: Form) {
  const carried: Record<string, EventValue> = { ...values }
  const formerAnswers: FormerAnswer[] = []
  for (const field of before.formFields) {
    const { name, formItemType } = field
    const given = valueUnder(values, name) ?? null
    const gone = goneOptions(field, now)
    if (gone?.size === 0) continue
    const value = gone ? keepChoices(given, field, () => (choice) => gone.has(choice)) : given
    if (!isAnswered(value)) continue
    carried[name] = gone ? keepChoices(given, field, () => (choice) => !gone.has(choice)) : null
    if (!isFilledByItself(formItemType)) formerAnswers.push({ field, value })
  }
  return { carried, formerAnswers }
}

/**
 * Whether an entry can be sent as it was typed: the form has a place for each answer, and whatever it has gained since may stay
 * empty. New questions, sums and defaults wait for whoever opens the entry.
 */
export function isStillFor(values: EventValues, before: Form, now: Form) {
  const known = new Set(before.formFields.map(typeOf))
  const fits = (field: Field) =>
    known.has(typeOf(field)) || !(isToBeFilled(field) || isAnswered(valueUnder(values, field.name) ?? null))
  return now.formFields.every(fits) && carryOver(values, before, now).formerAnswers.length === 0
}

const typeOf = ({ name, formItemType, isTable }: AnsweredField) => [name, formItemType, isTable].join('|')

const isToBeFilled = ({ defaultValue, formItemType, required }: Field) =>
  required || isFilledByItself(formItemType) || !isEmpty(defaultValue)

/** Null when the whole field is gone, or holds something else now. */
function goneOptions({ name, formItemType, isTable, options }: AnsweredField, now: Form): ReadonlySet<string> | null {
  const kind = fieldType(formItemType)?.holds
  const successor = now.formFields.find(
    (field) => field.name === name && field.isTable === isTable && fieldType(field.formItemType)?.holds === kind,
  )
  if (!successor) return null
  if (kind !== 'choice' && kind !== 'choices') return new Set()
  // What never was an option came from elsewhere, and isn't judged here.
  return new Set(options?.filter((option) => !successor.options?.includes(option)))
}

const isAnswered = (value: EventValue): boolean => (isList(value) ? value.some(isAnswered) : !isEmpty(value))
