import { addDays, daysBetween } from '../dates'
import { Choice, ClockTime, isList, numberIn, Problem, type Single, toNumber, toText, type Value } from '../values'

type Filled = Exclude<Value, null>

interface Operator {
  /** Higher ones bind first. */
  readonly precedence: number
  readonly apply: (left: Value, right: Value) => Value
}

const DAY = 86_400_000

/** What is empty leaves the result empty. */
const ofFilled =
  (apply: (left: Filled, right: Filled) => Value) =>
  (left: Value, right: Value): Value =>
    left === null || right === null ? null : apply(left, right)

const arithmetic = (apply: (left: number, right: number) => number) =>
  ofFilled((left, right) => apply(toNumber(left), toNumber(right)))

const clockTime = (milliseconds: number) => new ClockTime(((milliseconds % DAY) + DAY) % DAY)

/** Joins texts. A day more is 1 more than a date; a time of day moves by a duration. */
function add(left: Filled, right: Filled): Value {
  if (typeof left === 'string' || typeof right === 'string') return toText(left) + toText(right)
  if (left instanceof Date) return addDays(left, toNumber(right))
  if (right instanceof Date) return addDays(right, toNumber(left))
  const sum = toNumber(left) + toNumber(right)
  return left instanceof ClockTime || right instanceof ClockTime ? clockTime(sum) : sum
}

/** Two dates are days apart. Of two times of day, the second is never before the first: 6:30 comes 8 hours after 22:30. */
function subtract(left: Filled, right: Filled): Value {
  if (left instanceof Date) {
    return right instanceof Date ? daysBetween(right, left) : addDays(left, -toNumber(right))
  }
  const difference = toNumber(left) - toNumber(right)
  if (!(left instanceof ClockTime)) return difference
  return right instanceof ClockTime ? clockTime(difference).milliseconds : clockTime(difference)
}

function divide(left: number, right: number) {
  if (right === 0) throw new Problem('it divides by zero')
  return left / right
}

/** An option is asked for by its text, whatever it scores. */
const namesOption = (text: Single, option: Single) => typeof text === 'string' && option instanceof Choice

/** Below 0 when the left one comes first. */
export function compare(left: Single, right: Single): number {
  if (left instanceof Date && right instanceof Date) return daysBetween(right, left)
  const [first, second] = [numberIn(left), numberIn(right)]
  if (first !== null && second !== null && !namesOption(left, right) && !namesOption(right, left)) return first - second
  return toText(left).toLowerCase().localeCompare(toText(right).toLowerCase())
}

const single = (value: Filled): Single => (isList(value) ? toText(value) : value)

const comparison =
  (holds: (order: number) => boolean) =>
  (left: Value, right: Value): Value => {
    // Comparing with "" asks whether something is empty.
    if (left === '' || right === '') return holds(toText(left) === toText(right) ? 0 : 1)
    return left === null || right === null ? null : holds(compare(single(left), single(right)))
  }

export const POWER = 6
export const COMPARISON = 3

export const OPERATORS: ReadonlyMap<string, Operator> = new Map(
  Object.entries<Operator>({
    '=': { precedence: COMPARISON, apply: comparison((order) => order === 0) },
    '<>': { precedence: COMPARISON, apply: comparison((order) => order !== 0) },
    '<': { precedence: COMPARISON, apply: comparison((order) => order < 0) },
    '<=': { precedence: COMPARISON, apply: comparison((order) => order <= 0) },
    '>': { precedence: COMPARISON, apply: comparison((order) => order > 0) },
    '>=': { precedence: COMPARISON, apply: comparison((order) => order >= 0) },
    '+': { precedence: 4, apply: ofFilled(add) },
    '-': { precedence: 4, apply: ofFilled(subtract) },
    '*': { precedence: 5, apply: arithmetic((left, right) => left * right) },
    '/': { precedence: 5, apply: arithmetic(divide) },
    '^': { precedence: POWER, apply: arithmetic((left, right) => left ** right) },
  }),
)
