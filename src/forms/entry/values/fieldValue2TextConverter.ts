import { type FieldProperties, formatNumber, type FormFieldType, toDisplayDateFormat } from '@/forms/engine'
import { formatDate, i18n } from '@/i18n'

import { createTranslatorFunction } from '../createTranslatorFunction'
import { asText } from './asText'
import { formatDuration } from './durations'

interface StoredValue {
  value: unknown
  formItemType: string | undefined
  properties?: FieldProperties | null | undefined
}

type ToText = (value: string, properties: FieldProperties) => string

const MARKER = '#!MULTI_ROW!#'

/** Texts of the server break their lines with tags or with "\n" written out. */
export const stripBreaks = (text: string) =>
  text
    .replaceAll(/<\s*br\s*\/?\s*>/gi, '\n')
    .replaceAll(/\\n/gi, '\n')
    .trim()

const duration: ToText = (value, properties) =>
  formatDuration(Number.parseInt(value, 10), toDisplayDateFormat(properties['duration-format'] || 'ss'))

const date: ToText = (value, properties) =>
  value === '0'
    ? ''
    : formatDate(
        Number.parseInt(value, 10),
        toDisplayDateFormat((properties['date-format'] || 'DD-MM-YYYY').toUpperCase()),
      )

/** Older entries hold the time of day as a moment. */
const time: ToText = (value) => (Number(value) ? formatDate(Number(value), 'h:mm a') : value)

const number: ToText = (value, properties) => {
  const format = properties['numeric-format']
  const text = value && format ? formatNumber(value, format) : ''
  return text && !Number.isNaN(Number(text)) ? text : stripBreaks(value)
}

const rowsOf = (value: string) => value.replace(MARKER, '').split('~~').filter(Boolean)

const bodyAreas: ToText = (value) =>
  rowsOf(value)
    .map((area) => {
      const key = `form.body-area.body-part.${area.replaceAll(' ', '_').toUpperCase()}`
      return createTranslatorFunction(i18n)({ key, default: area })
    })
    .join(', ')

const injuries =
  (separator: string): ToText =>
  (value) =>
    rowsOf(value)
      .map((row) => row.split('|').join(separator))
      .join('; ')

const secondPart: ToText = (value) => value.split('|')[1] ?? ''

const documents: ToText = (value) => {
  const separators = value.split('|').length - 1
  if (separators === 0) return ''
  const count = 1 + (separators - 1) / 2
  return `${count} file${count === 1 ? '' : 's'} uploaded`
}

const BY_TYPE: Readonly<Record<string, ToText>> = {
  Duration: duration,
  'Duration Calculation': duration,
  Database: secondPart,
  'OSICS Injury Diagram': injuries(', '),
  'OSICS Diagram with Medical': injuries(', '),
  'OSICS Medical Diagram': injuries(', '),
  'OSICS Illness Diagram': injuries(', '),
  'OSIICS version 13 Diagram': injuries(' - '),
  'Body Area': bodyAreas,
  'Simple Body Area': bodyAreas,
  'Body Area Summary': bodyAreas,
  Date: date,
  'Entered On': date,
  'Linked Date': date,
  'Profile Linked Date': date,
  'Date Calculation': date,
  'Historical Date Calculation': date,
  'Table Date Calculation': date,
  Time: time,
  'Multiple Selection': (value) => value.replaceAll('|', ', '),
  Document: (value) => value && '1 file uploaded',
  Documents: documents,
  Image: (value) => value && '1 image uploaded',
  'Wet Signature': (value) => (value ? 'Signed' : 'Not Signed'),
  Number: number,
  'Positive Number': number,
  'Whole Number': number,
  'Positive Whole Number': number,
  'Single Athlete': secondPart,
  'Multiple Athletes': (value) =>
    value
      .split('|')
      .map((athlete) => athlete.split('&sep;')[1] ?? '')
      .join(', '),
} satisfies Partial<Record<FormFieldType, ToText>>

/** A stored value as read-only places show it. */
export function fieldValue2TextConverter({ value, formItemType = '', properties }: StoredValue) {
  const text = asText(value)
  return BY_TYPE[formItemType]?.(text, properties ?? {}) ?? stripBreaks(text)
}
