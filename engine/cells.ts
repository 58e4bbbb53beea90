import { readClock, readDateTime, writeDateTime } from './dates'
import type { Field } from './fields'
import { kindOf } from './fieldTypes'
import { readNumber, writeNumber } from './numbers'
import { Choice, ClockTime, numberIn, Problem, type Single, toNumber, toText, type Value } from './values'

/** How the fields' values stand in an entry: as texts, row by row. */

export type Row = Record<string, string | null | undefined>

/** By their number. Row 0 also holds what isn't in a table. */
export type Rows = Record<number, Row>

/** A date's second text. It counts before the milliseconds, which mean another day in another time zone. */
const dateTextOf = (name: string) => `${name}_dateformatstring_`

/** Another field's name reads that field's text as this field's type. */
export function readCell(field: Field, row: Row | undefined, name = field.name): Value {
  const text = row?.[name]
  if (!row || !text) return null
  switch (kindOf(field)) {
    case 'number':
    case 'wholeNumber':
      return readNumber(text)
    case 'date':
      return readDate(text, row[dateTextOf(name)])
    case 'time': {
      const time = readClock(text)
      return time === null ? text : new ClockTime(time)
    }
    case 'choice':
      return readChoice(field, text)
    case 'choices':
      return text.split('|').map((option) => readChoice(field, option))
    case 'areas':
      return text.replace('#!MULTI_ROW!#', '').split('~~').filter(Boolean)
    case 'record':
      return text.split('|')[1] || null
    case 'people':
      return text.split('|').flatMap((person) => person.split('&sep;')[1] ?? [])
    default:
      return text
  }
}

function readDate(text: string, dateText: string | null | undefined) {
  const milliseconds = readNumber(text)
  // 0 stands for no date.
  return (dateText && readDateTime(dateText)) || (milliseconds ? new Date(milliseconds) : null)
}

function readChoice({ options, scores }: Field, text: string) {
  return new Choice(text, readNumber(scores[options.indexOf(text)] ?? ''))
}

/** Rejects a value that the field cannot hold. */
export function writeCell(field: Field, row: Row, value: Value) {
  const isDate = kindOf(field) === 'date'
  if (isDate) delete row[dateTextOf(field.name)]
  if (isDate && value instanceof Date) row[dateTextOf(field.name)] = writeDateTime(value)
  row[field.name] = value === null ? '' : textFor(field, value)
}

function textFor(field: Field, value: Single | readonly Single[]): string {
  switch (kindOf(field)) {
    case 'number':
      return writeNumber(finite(toNumber(value))).replace(/^-?\d+$/, '$&.0')
    case 'wholeNumber':
      return String(Math.round(finite(toNumber(value))))
    case 'date':
      if (value instanceof Date) return String(finite(value.getTime()))
      throw new Problem('the result is no date')
    case 'time':
      return toText(typeof value === 'number' ? new ClockTime(value) : value)
    case 'choice':
      return optionFor(field, value)
    default:
      return toText(value)
  }
}

function finite(number: number) {
  if (!Number.isFinite(number)) throw new Problem('the result is no number')
  return number
}

/** The option with this text, else the one that counts as much. */
function optionFor(field: Field, value: Single | readonly Single[]) {
  const { options, properties } = field
  const text = toText(value)
  if (options.length === 0 || options.includes(text)) return text
  if (properties['equation-aggregate'] === 'whitespacetextsummarise') return text
  const number = numberIn(text)
  const option = options.find((candidate) => number !== null && numberIn(readChoice(field, candidate)) === number)
  if (option === undefined) throw new Problem('the result is none of its options')
  return option
}
