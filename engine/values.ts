import { writeDay } from './dates.ts'
import { readNumber, writeNumber } from './numbers.ts'
import { type ClockTime, type Duration, isTime } from './times.ts'

/** Why a field cannot be worked out. It stays empty, and the log tells the reason. */
export class Problem extends Error {}

/** A chosen option. */
export class Choice {
  readonly text: string
  /** What it counts as in sums; null for one that is only a text. */
  readonly number: number | null

  constructor(text: string, number: number | null) {
    this.text = text
    this.number = number
  }
}

export type Single = number | string | boolean | Date | ClockTime | Duration | Choice

/** Nothing, one value, or several: what somebody chose, or one for each day. */
export type Value = Single | readonly Single[] | null

export type Filled = Exclude<Value, null>

export const isList = (value: Value): value is readonly Single[] => Array.isArray(value)

export function listOf(value: Value): readonly Single[] {
  if (value === null) return []
  return isList(value) ? value : [value]
}

/** Null for what is no number. Several values count together. */
export function numberIn(value: Filled): number | null {
  if (typeof value === 'number') return value
  if (typeof value === 'string') return readNumber(value)
  if (typeof value === 'boolean') return value ? 1 : 0
  if (value instanceof Date) return null
  if (value instanceof Choice) return value.number
  if (isTime(value)) return value.milliseconds
  return value.reduce<number | null>((sum, single) => {
    const number = numberIn(single)
    return sum === null || number === null ? null : sum + number
  }, 0)
}

export function toNumber(value: Filled): number {
  const number = numberIn(value)
  if (number !== null) return number
  throw new Problem(`${value instanceof Date ? 'a date' : 'a text'} is used as a number`)
}

export function toText(value: Value): string {
  return listOf(value)
    .map((single) => {
      if (typeof single === 'number') return writeNumber(single)
      if (typeof single === 'boolean') return single ? 'True' : 'False'
      if (single instanceof Choice) return single.text
      return single instanceof Date ? writeDay(single) : String(single)
    })
    .join(', ')
}

/** Null when nothing is known. */
export function toCondition(value: Value): boolean | null {
  if (value === null || typeof value === 'boolean') return value
  return (typeof value === 'string' ? truthIn(value) : null) ?? toNumber(value) !== 0
}

/** Null for what is neither a yes nor a no. */
export function truthIn(text: string): boolean | null {
  const word = text.trim().toLowerCase()
  if (word === 'yes' || word === 'true') return true
  return word === 'no' || word === 'false' ? false : null
}

/** Rejects what numbers and dates can't be: a root of -1 must not end as "NaN" in a text. */
export function sound(value: Value): Value {
  const number = value instanceof Date ? value.getTime() : value
  if (typeof number === 'number' && !Number.isFinite(number)) throw new Problem('there is no such number or date')
  return value
}
