/*
 * Defines the functions that a formula can call by name, each with the number of values it takes
 * and the calculation itself. Small builders first turn the values into numbers, texts, dates or
 * times of day, so that an entry states little more than its calculation. The calls built from
 * this map pass on the scope as well, which age needs for the start of the entry.
 */
import { clockTimeIn, yearsBetween } from '../dates.ts'
import { plus, rounded } from '../numbers.ts'
import type { Scope } from '../scope.ts'
import { DAY, HOUR, MINUTE } from '../times.ts'
import { type Filled, Problem, toNumber, toText, type Value } from '../values.ts'
import { DAYS_OF_A_CENTURY } from './arithmetic.ts'

export interface FormulaFunction {
  /** How many values it takes. */
  readonly least: number
  readonly most: number
  /** Gets filled values only: an empty one leaves the result empty. */
  readonly apply: (values: readonly [Filled, ...Filled[]], scope: Scope) => Value
}

const takes = (least: number, most: number, apply: FormulaFunction['apply']): FormulaFunction => ({
  least,
  most,
  apply,
})

const ofNumber = (apply: (number: number) => number) => takes(1, 1, ([value]) => apply(toNumber(value)))

const ofText = (apply: (text: string) => Value) => takes(1, 1, ([value]) => apply(toText(value)))

const ofDate = (apply: (date: Date, scope: Scope) => number) =>
  takes(1, 1, ([value], scope) => {
    // Numbers and texts are refused, not converted, so year(2027) raises a Problem.
    if (value instanceof Date) return apply(value, scope)
    throw new Problem('a function needs a date')
  })

/** Of a time of day, or of a date's. */
const ofClock = (apply: (milliseconds: number) => number) =>
  takes(1, 1, ([value]) => apply(toNumber(value instanceof Date ? clockTimeIn(value) : value)))

/** How often the unit fits into a duration. */
const duration = (unit: number) => ofNumber((milliseconds) => milliseconds / unit)

const toDigits = (round: (number: number) => number) =>
  takes(1, 2, ([value, digits = 0]) => {
    // Negative digits round to tens or hundreds: with -2 the unit is 0.01, so 1234 becomes 12.34,
    // then 12, then 1200.
    const unit = 10 ** toNumber(digits)
    // 1.005 * 100 comes out a little below 100.5.
    return round(Number((rounded(toNumber(value)) * unit).toPrecision(15))) / unit
  })

/**
 * Without a length, one character is taken. The start for right is held at 0: for "abc" and 5 it
 * would be -2, and slice(-2) would give only "bc".
 */
const part = (cut: (text: string, length: number) => string) =>
  takes(1, 2, ([text, length = 1]) => cut(toText(text), toNumber(length)))

/**
 * CALLS adds these entries last, so a name that it already has would be replaced by the one here.
 */
export const FUNCTIONS: ReadonlyMap<string, FormulaFunction> = new Map(
  Object.entries<FormulaFunction>({
    abs: ofNumber(Math.abs),
    round: toDigits(Math.round),
    floor: toDigits(Math.floor),
    ceiling: toDigits(Math.ceil),
    sqrt: ofNumber(Math.sqrt),
    exp: ofNumber(Math.exp),
    ln: ofNumber(Math.log),
    log: ofNumber(Math.log10),
    mod: takes(2, 2, ([value, divisor = 1]) => {
      // The result takes the sign of the divisor: for -1 and 7 the quotient is about -0.14, its
      // floor -1, and -1 + 7 gives 6.
      const [number, unit] = [toNumber(value), toNumber(divisor)]
      return plus(number, -unit * Math.floor(rounded(number / unit)))
    }),

    // Dates are a number of days apart already.
    days: ofNumber((number) => (Math.abs(number) <= DAYS_OF_A_CENTURY ? number : number / DAY)),
    hours: duration(HOUR),
    minutes: duration(MINUTE),
    seconds: duration(1000),

    length: ofText((text) => text.length),
    lower: ofText((text) => text.toLowerCase()),
    upper: ofText((text) => text.toUpperCase()),
    trim: ofText((text) => text.trim()),
    left: part((text, length) => text.slice(0, length)),
    right: part((text, length) => text.slice(Math.max(0, text.length - length))),
    contains: takes(2, 2, ([text, words = '']) => toText(text).toLowerCase().includes(toText(words).toLowerCase())),

    date: takes(3, 3, ([year, month = 1, day = 1]) => new Date(toNumber(year), toNumber(month) - 1, toNumber(day))),
    year: ofDate((date) => date.getFullYear()),
    month: ofDate((date) => date.getMonth() + 1),
    day: ofDate((date) => date.getDate()),
    /** From Monday, 1, to Sunday, 7. */
    weekday: ofDate((date) => date.getDay() || 7),
    hour: ofClock((milliseconds) => Math.floor(milliseconds / HOUR)),
    minute: ofClock((milliseconds) => Math.floor((milliseconds % HOUR) / MINUTE)),
    /** In whole years, on the day of the entry. */
    age: ofDate((date, { times }) => yearsBetween(date, times.start)),
  }),
)
