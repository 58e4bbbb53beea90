/*
 * Turns a field's stored value into the text that read-only places show. The value first becomes a
 * plain string, then the kind of its field type picks a converter from one table, which also gets
 * the field's properties for its format. Unknown types, and calculated numbers and times, skip the
 * table and just have their line breaks tidied.
 */
import { injuryAsText, nameOf, parseBodyDiagramValue, readInjuries } from '@/body'
import {
  type FieldProperties,
  type FieldType,
  fieldType,
  formatNumber,
  readRows,
  toDisplayDateFormat,
  type ValueKind,
} from '@/forms/engine'
import { isOnServer, readFilePairs } from '@/files'
import { formatDate, formatTime, i18n } from '@/i18n'

import { asText } from './asText'
import { formatDuration } from './durations'

interface StoredValue {
  value: unknown
  formItemType: string | undefined
  properties?: FieldProperties | null | undefined
}

type ToText = (value: string, properties: FieldProperties, formItemType: string | undefined) => string

/** Texts of the server break their lines with tags or with "\n" written out. */
export const stripBreaks = (text: string) =>
  text
    .replaceAll(/<\s*br\s*\/?\s*>/gi, '\n')
    .replaceAll(/\\n/gi, '\n')
    .trim()

/**
 * Empty text parses to NaN, which formatDuration writes as nothing.
 */
const duration: ToText = (value, properties) =>
  formatDuration(Number.parseInt(value, 10), toDisplayDateFormat(properties['duration-format'] || 'ss'))

/**
 * A stored 0 counts as no date; without this case it would show as a day at the epoch. Upper case
 * makes 'dd mmm yyyy' the same format as 'DD MMM YYYY'.
 */
const date: ToText = (value, properties) =>
  value === '0'
    ? ''
    : formatDate(
        Number.parseInt(value, 10),
        toDisplayDateFormat((properties['date-format'] || 'DD-MM-YYYY').toUpperCase()),
      )

/** Older entries hold the time of day as a moment. */
const time: ToText = (value) => (Number(value) ? formatTime(Number(value), false) : value)

const number: ToText = (value, { 'numeric-format': format }) =>
  stripBreaks(format ? formatNumber(value, format) : value)

const bodyAreas: ToText = (value) =>
  parseBodyDiagramValue(value)
    .map((area) => nameOf(area, i18n.t))
    .join(', ')

const osicsInjuries: ToText = (value, _, formItemType) =>
  readInjuries(value)
    .map((injury) => injuryAsText(injury, formItemType, i18n.t))
    .join('; ')

const osiicsInjuries: ToText = (value) =>
  readRows(value)
    .map((row) => row.split('|').join(' - '))
    .join('; ')

const secondPart: ToText = (value) => value.split('|')[1] ?? ''

const files =
  (noun: string): ToText =>
  (value) => {
    const pairs = readFilePairs(value)
    const waiting = pairs.filter((pair) => !isOnServer(pair)).length
    // Waiting files win over the total: two files with one still waiting give '1 file not uploaded
    // yet', and with none waiting both are counted.
    const count = waiting || pairs.length
    return count === 0 ? '' : `${count} ${noun}${count === 1 ? '' : 's'} ${waiting ? 'not uploaded yet' : 'uploaded'}`
  }

/**
 * Typed by every ValueKind, so a new kind does not compile until it has a converter here.
 */
const BY_KIND: Readonly<Record<ValueKind, ToText>> = {
  text: stripBreaks,
  number,
  wholeNumber: number,
  duration,
  date,
  time,
  choice: stripBreaks,
  choices: (value) => value.replaceAll('|', ', '),
  record: secondPart,
  person: secondPart,
  // The name follows '&sep;' in each part, so '4&sep;Anna Berg|5&sep;Ben Ode' gives 'Anna Berg,
  // Ben Ode'.
  people: (value) =>
    value
      .split('|')
      .map((athlete) => athlete.split('&sep;')[1] ?? '')
      .join(', '),
  file: files('file'),
  files: files('file'),
  image: files('image'),
  video: stripBreaks,
  signature: (value) => (value ? 'Signed' : 'Not Signed'),
  areas: bodyAreas,
  osicsInjuries,
  osiicsInjuries,
}

/** The calculation engine writes its numbers and times as they show. */
const isWrittenAsShown = ({ from, holds }: FieldType) =>
  from !== undefined && (holds === 'number' || holds === 'wholeNumber' || holds === 'time')

/** A stored value as read-only places show it. */
export function fieldValue2TextConverter({ value, formItemType, properties }: StoredValue) {
  // A list becomes empty text here, so a table's column has to be converted cell by cell.
  const text = asText(value)
  const type = fieldType(formItemType)
  const toText = !type || isWrittenAsShown(type) ? stripBreaks : BY_KIND[type.holds]
  return toText(text, properties ?? {}, formItemType)
}
