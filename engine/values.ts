import { writeDay } from './dates'
import { readNumber, writeNumber } from './numbers'

/** Why a field cannot be worked out. It stays empty, and the log tells the reason. */
export class Problem extends Error {}

/** A chosen option. In sums it counts by its score. */
export class Choice {
  readonly text: string
  readonly score: number | null

  constructor(text: string, score: number | null) {
    this.text = text
    this.score = score
  }
}

/** A time of day. */
export class ClockTime {
  readonly milliseconds: number

  constructor(milliseconds: number) {
    this.milliseconds = milliseconds
  }

  toString() {
    const minutes = Math.floor(this.milliseconds / 60_000)
    const hour = Math.floor(minutes / 60)
    return `${hour % 12 || 12}:${String(minutes % 60).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`
  }
}

/** Durations are numbers of milliseconds. */
export type Single = number | string | boolean | Date | ClockTime | Choice

/** Nothing, one value, or what somebody chose of several options. */
export type Value = Single | readonly Single[] | null

export const isList = (value: Value): value is readonly Single[] => Array.isArray(value)

export function listOf(value: Value): readonly Single[] {
  if (value === null) return []
  return isList(value) ? value : [value]
}

/** Null for what is no number. */
export function numberIn(value: Single): number | null {
  if (typeof value === 'number') return value
  if (typeof value === 'string') return readNumber(value)
  if (typeof value === 'boolean') return value ? 1 : 0
  if (value instanceof Choice) return value.score ?? readNumber(value.text)
  return value instanceof ClockTime ? value.milliseconds : null
}

export function toNumber(value: Single | readonly Single[]): number {
  return listOf(value).reduce<number>((sum, single) => {
    const number = numberIn(single)
    if (number === null) throw new Problem(`${value instanceof Date ? 'a date' : 'a text'} is used as a number`)
    return sum + number
  }, 0)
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
  const text = toText(value).toLowerCase()
  if (text === 'yes' || text === 'true') return true
  if (text === 'no' || text === 'false') return false
  return toNumber(value) !== 0
}
