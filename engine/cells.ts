import { readText } from '../src/api/shapes.ts'
import { clockTimeIn, readClock, readDateTime, writeDateTime } from './dates.ts'
import type { Field } from './fields.ts'
import { kindOf } from './fieldTypes.ts'
import { readNumber, rounded, writeNumber } from './numbers.ts'
import { ClockTime, Duration } from './times.ts'
import { Choice, type Filled, numberIn, Problem, toNumber, toText, truthIn, type Value } from './values.ts'

/** How the fields' values stand in an entry: as texts, row by row. */

export type Row = Record<string, string | null | undefined>

/** By their number. Row 0 also holds what isn't in a table. */
export type Rows = Record<number, Row>

/** A date's second text. It counts before the milliseconds, which mean another day in another time zone. */
const dateTextOf = (name: string) => `${name}_dateformatstring_`

/**
 * Another field's name reads that field's text as this field's type. `decision` is what the field holds that decides about
 * the options.
 */
export function readCell(field: Field, row: Row | undefined, name = field.name, decision?: string | null): Value {
  const text = readText(row?.[name])
  if (!row || !text) return null
  switch (kindOf(field)) {
    case 'number':
    case 'wholeNumber':
      return readNumber(text)
    case 'duration': {
      const milliseconds = readNumber(text)
      return milliseconds === null ? null : new Duration(milliseconds)
    }
    case 'date':
      return readDate(text, row[dateTextOf(name)])
    case 'time': {
      const time = readClock(text)
      return time === null ? text : new ClockTime(time)
    }
    case 'choice':
      return readChoice(field, text, decision)
    case 'choices':
      return text.split('|').map((option) => readChoice(field, option, decision))
    case 'areas':
      return text.replace('#!MULTI_ROW!#', '').split('~~').filter(Boolean)
    case 'record':
    case 'person':
      return text.split('|')[1] || null
    case 'people':
      return text.split('|').flatMap((person) => person.split('&sep;')[1] ?? [])
    default:
      return text
  }
}

function readDate(text: string, dateText: string | null | undefined) {
  const date = (dateText && readDateTime(dateText)) || new Date(readNumber(text) ?? 0)
  // 0 stands for no date.
  return date.getTime() ? date : null
}

/** It counts by its score, else by the number that it begins with: 7 for "7 - Very hard". */
function readChoice(field: Field, text: string, decision?: string | null) {
  const [, number = ''] = /^\s*(-?\d+(?:[.,]\d+)?)(?!\s*[-–:/.,x×]?\s*\d)/.exec(text) ?? []
  const truth = truthIn(text)
  return new Choice(
    text,
    readNumber(field.scores[placeOf(field, text, decision)] ?? '') ??
      readNumber(number) ??
      (truth === null ? null : Number(truth)),
  )
}

/** An option can stand in several groups, with a score in each. "Run:" comes before those of that group. */
function placeOf({ options, decidedBy }: Field, text: string, decision: string | null | undefined) {
  if (!decidedBy || !decision) return options.indexOf(text)
  const { scores, options: decisions } = decidedBy
  const group = scores.length > 0 ? Number.parseInt(scores[decisions.indexOf(decision)] ?? '', 10) : decision
  return options.indexOf(text, options.indexOf(`${group}:`) + 1)
}

/** Rejects a value that the field cannot hold. */
export function writeCell(field: Field, row: Row, value: Value) {
  const isDate = kindOf(field) === 'date'
  if (isDate) delete row[dateTextOf(field.name)]
  if (isDate && value instanceof Date) row[dateTextOf(field.name)] = writeDateTime(value)
  row[field.name] = value === null ? '' : textFor(field, value)
}

function textFor(field: Field, value: Filled): string {
  switch (kindOf(field)) {
    case 'number':
    case 'duration':
      return writeNumber(toNumber(value)).replace(/^-?\d+$/, '$&.0')
    case 'wholeNumber':
      return String(Math.round(rounded(toNumber(value))))
    case 'date':
      if (value instanceof Date) return String(value.getTime())
      throw new Problem('the result is no date')
    case 'time':
      return String(clockTimeOf(value))
    case 'choice':
      return optionFor(field, value)
    default:
      return toText(value)
  }
}

function clockTimeOf(value: Filled) {
  if (value instanceof Date) return clockTimeIn(value)
  const milliseconds = typeof value === 'string' ? readClock(value) : toNumber(value)
  // A small number was meant as hours.
  if (milliseconds === null || (milliseconds > 0 && milliseconds < 1000))
    throw new Problem('the result is no time of day')
  return new ClockTime(milliseconds)
}

/** The option with this text, else the one that counts as much. */
function optionFor(field: Field, value: Filled) {
  const { options, properties } = field
  const text = toText(value)
  if (options.length === 0 || options.includes(text)) return text
  if (properties['equation-aggregate'] === 'whitespacetextsummarise') return text
  const number = numberIn(value)
  const option = options.find((candidate) => number !== null && readChoice(field, candidate).number === number)
  if (option === undefined) throw new Problem('the result is none of its options')
  return option
}
