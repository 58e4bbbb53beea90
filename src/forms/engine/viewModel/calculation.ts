import { type EventJSONValue, logFailure } from '@/api'

import { toKLJSON, toValues } from '../entryFormat'
import { escapedName } from '../escapedName'
import type { Event, EventValue, FormValues } from '../Event'
import type { Field } from '../Field'
import type { FieldProperties } from '../readField'
import type { Form } from '../Form'
import { isList } from '../values'
import { formatNumber } from '../formatNumber'
import { splitFormValues } from './splitFormValues'

/** The draft as the calculation engine reads it. Values, if given, enter the draft first; their keys are plain names. */
export function writeForCalculation(event: Event, { formFields, tables }: Form, values?: FormValues) {
  try {
    if (values) {
      const { startTime, finishTime, fieldValues } = splitFormValues(values)
      event.setValues({ startTime, finishTime, values: fieldValues })
    }
    return toKLJSON({ event, formFields, tables }, { purgeEmptyRows: false })
  } catch (error) {
    logFailure('writeForCalculation', error)
    return null
  }
}

/** What the engine has worked out for the given fields, by form key. */
export function readCalculated(reply: EventJSONValue, formFields: readonly Field[]) {
  const values = toValues({ json: { type: 'event', value: reply }, formFields })?.values
  if (!values) return {}
  return Object.fromEntries(
    formFields.map(({ name, properties }) => {
      const value = values[name]
      const parse = (single: EventValue | undefined) => parseCalculationValue(single, properties)
      if (!isList(value)) return [escapedName(name), parse(value)]
      // All tables share the rows, and a longer one must not lengthen the others.
      const rowCount = value.findLastIndex((_, row) => name in (reply.rows[row] ?? {})) + 1
      return [escapedName(name), value.slice(0, rowCount).map(parse)]
    }),
  )
}

function parseCalculationValue(value: EventValue | undefined, properties: FieldProperties): EventValue {
  if (typeof value === 'string') return value.trim() === 'null' ? '' : value.trim()
  if (value === undefined || Number.isNaN(value)) return ''
  if (typeof value !== 'number') return value
  const format = properties['numeric-format']
  return format ? formatNumber(value, format) : String(value)
}
