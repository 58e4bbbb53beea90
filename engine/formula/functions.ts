import { yearsBetween } from '../dates'
import type { Scope } from '../scope'
import { Problem, toNumber, toText, type Value } from '../values'

type Filled = Exclude<Value, null>

/** Gets filled values only: an empty one leaves the result empty. */
type FormulaFunction = (values: readonly Filled[], scope: Scope) => Value

const missing = (): never => {
  throw new Problem('a function needs more values')
}

const ofNumber =
  (apply: (number: number) => number): FormulaFunction =>
  ([value = missing()]) =>
    apply(toNumber(value))

const ofText =
  (apply: (text: string) => Value): FormulaFunction =>
  ([value = missing()]) =>
    apply(toText(value))

const ofDate =
  (apply: (date: Date, scope: Scope) => number): FormulaFunction =>
  ([value = missing()], scope) => {
    if (value instanceof Date) return apply(value, scope)
    throw new Problem('a function needs a date')
  }

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** Of a time of day, or of a date's. */
const ofClock =
  (apply: (milliseconds: number) => number): FormulaFunction =>
  ([value = missing()]) =>
    apply(value instanceof Date ? value.getHours() * HOUR + value.getMinutes() * MINUTE : toNumber(value))

/** How often the unit fits into a duration. */
const duration = (unit: number) => ofNumber((milliseconds) => milliseconds / unit)

const rounded =
  (round: (number: number) => number): FormulaFunction =>
  ([value = missing(), digits = 0]) => {
    const unit = 10 ** toNumber(digits)
    // 1.005 * 100 comes out a little below 100.5.
    return round(Number((toNumber(value) * unit).toPrecision(15))) / unit
  }

const part =
  (cut: (text: string, length: number) => string): FormulaFunction =>
  ([text = missing(), length = 1]) =>
    cut(toText(text), toNumber(length))

export const FUNCTIONS: ReadonlyMap<string, FormulaFunction> = new Map(
  Object.entries<FormulaFunction>({
    abs: ofNumber(Math.abs),
    round: rounded(Math.round),
    floor: rounded(Math.floor),
    ceiling: rounded(Math.ceil),
    sqrt: ofNumber(Math.sqrt),
    exp: ofNumber(Math.exp),
    ln: ofNumber(Math.log),
    log: ofNumber(Math.log10),
    mod: ([value = missing(), divisor = missing()]) => toNumber(value) % toNumber(divisor),

    days: duration(24 * HOUR),
    hours: duration(HOUR),
    minutes: duration(MINUTE),
    seconds: duration(1000),

    length: ofText((text) => text.length),
    lower: ofText((text) => text.toLowerCase()),
    upper: ofText((text) => text.toUpperCase()),
    trim: ofText((text) => text.trim()),
    left: part((text, length) => text.slice(0, length)),
    right: part((text, length) => text.slice(Math.max(0, text.length - length))),
    contains: ([text = missing(), words = missing()]) =>
      toText(text).toLowerCase().includes(toText(words).toLowerCase()),

    date: ([year = missing(), month = missing(), day = missing()]) =>
      new Date(toNumber(year), toNumber(month) - 1, toNumber(day)),
    year: ofDate((date) => date.getFullYear()),
    month: ofDate((date) => date.getMonth() + 1),
    day: ofDate((date) => date.getDate()),
    /** From Monday, 1, to Sunday, 7. */
    weekday: ofDate((date) => date.getDay() || 7),
    hour: ofClock((milliseconds) => Math.floor(milliseconds / HOUR)),
    minute: ofClock((milliseconds) => Math.floor((milliseconds % HOUR) / MINUTE)),
    /** In whole years, on the day of the entry. */
    age: ofDate((date, { start }) => yearsBetween(date, start)),
    today: () => new Date(),
    /** When the entry starts and finishes. */
    start: (_, { start }) => start,
    finish: (_, { finish }) => finish,
  }),
)
