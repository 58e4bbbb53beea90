/*
 * Turns the stored value of a calculated field into display text. The value becomes a string
 * first, then one converter is picked by the field's type: `date` for types that hold a date, an
 * entry of `BY_TYPE` for some others, and `stripBreaks` for the rest.
 */
import { parse } from 'date-fns'

import { type FieldProperties, fieldType, type FormFieldType, toDisplayDateFormat } from '@/forms/engine'
import { formatDate } from '@/i18n'

import { asText, fieldValue2TextConverter, stripBreaks } from '../../values'
import type { FieldInputProps, TranslatedOption } from './contract'

interface Calculated extends Pick<FieldInputProps, 'value'> {
  formItemType: string | undefined
  properties: FieldProperties
  translatedOptions?: readonly TranslatedOption[] | undefined
  /** As the user's account writes dates. */
  dateFormat?: string | undefined
}

type ToText = (value: string, field: Calculated) => string

const date: ToText = (value, { properties, dateFormat }) => {
  if (value === '0') return ''
  // The field's own format beats the account's, and `||` passes over an empty one too:
  // 'dd/mm/yyyy' with an account on 'MM-DD-YYYY' gives 05/03/2024 for 5 March.
  const pattern = properties['date-format']?.toUpperCase() || dateFormat || 'MM/dd/yyyy'
  return formatDate(Number.parseInt(value, 10), toDisplayDateFormat(pattern)) || value
}

const BY_TYPE: Readonly<Record<string, ToText>> = {
  'Option Calculation': (value, { translatedOptions }) =>
    translatedOptions?.find((option) => option.value === value)?.label ?? value,
  'Duration Calculation': (value, field) => fieldValue2TextConverter(field) || value,
  'Time Difference Calculation': (value, { properties: { 'time-display-units': unit } }) =>
    unit ? `${value} ${unit}${Math.abs(Number(value)) === 1 ? '' : 's'}` : value,
  'Personal Details': (value, { properties, dateFormat }) => {
    if (properties['personal-details-field'] !== 'Date of Birth') return stripBreaks(value)
    // Stored day first, whatever the account uses: '05-03-1990' is 5 March.
    const birthday = parse(value, 'dd-MM-yyyy', 0)
    return formatDate(birthday, dateFormat && toDisplayDateFormat(dateFormat)) || value
  },
} satisfies Partial<Record<FormFieldType, ToText>>

/** A value that the form works out, as its field shows it. What doesn't fit its kind shows as it is. */
export function calculatedText(field: Calculated) {
  const value = asText(field.value)
  const isDate = fieldType(field.formItemType)?.holds === 'date'
  const toText = isDate ? date : (BY_TYPE[field.formItemType ?? ''] ?? stripBreaks)
  // An empty value skips the converters, so they can count on some text.
  return value && toText(value, field)
}
