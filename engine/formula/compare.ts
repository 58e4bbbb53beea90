/*
 * Decides how two values of a formula compare, for the operators that ask for equality or order.
 * Empty values are settled first; filled ones get a signed difference, where 0 means equal.
 * Without such a difference, equality can fall back to comparing words, while a question of order
 * raises a Problem.
 */
import { daysBetween } from '../dates.ts'
import { rounded } from '../numbers.ts'
import { isTime, Moment } from '../times.ts'
import { Choice, type Filled, isList, numberIn, Problem, toText, type Value } from '../values.ts'
import { inMilliseconds } from './arithmetic.ts'
import { inPlainSigns } from './signs.ts'

/** Below 0 when the left one comes first. Words have no order: "Tired" isn't more than "Fresh". */
export function compare(left: Filled, right: Filled): number {
  const order = orderOf(left, right)
  if (order === null) throw new Problem('it asks which is more of what has no number')
  return order
}

function orderOf(left: Filled, right: Filled): number | null {
  if (left instanceof Date && right instanceof Date) {
    // Only two moments differ by the time of day; a moment beside a plain date is compared by
    // days.
    return left instanceof Moment && right instanceof Moment
      ? left.getTime() - right.getTime()
      : daysBetween(right, left)
  }
  // A duration of 90 minutes against the plain number 90 raises a Problem here, while against 0 it
  // compares normally.
  if (isTime(left) || isTime(right)) {
    const [first, second] = inMilliseconds(left, right)
    return first - second
  }
  const [first, second] = [numberIn(left), numberIn(right)]
  return first === null || second === null ? null : rounded(first) - rounded(second)
}

/** An option is asked for by its text, whatever it counts as. */
const namesOption = (text: Filled, option: Filled) =>
  typeof text === 'string' && (option instanceof Choice || isList(option))

const isWritten = (value: Filled) => typeof value === 'string' || value instanceof Choice || isList(value)

const wordOf = (value: Filled) => inPlainSigns(toText(value)).trim().toLowerCase()

function isSame(left: Filled, right: Filled) {
  // An option "Hard" that counts as 3 is not equal to the text "3", because words are compared
  // then.
  if (!namesOption(left, right) && !namesOption(right, left)) {
    const order = orderOf(left, right)
    // When neither side is written and there is no order, compare is called for the Problem it
    // throws.
    if (order !== null || !(isWritten(left) || isWritten(right))) return compare(left, right) === 0
  }
  return wordOf(left) === wordOf(right)
}

/** Comparing with "" asks whether something is empty. Whatever else is compared with nothing gives nothing. */
export const equality =
  (isWanted: boolean) =>
  (left: Value, right: Value): Value => {
    // This has to come before the check for null, or asking whether an empty field is "" would
    // give null instead of an answer.
    if (left === '' || right === '') return (toText(left) === toText(right)) === isWanted
    return left === null || right === null ? null : isSame(left, right) === isWanted
  }

export const comparison =
  (holds: (order: number) => boolean) =>
  (left: Value, right: Value): Value => {
    if (left === '' || right === '') throw new Problem('only = and <> ask whether something is empty')
    return left === null || right === null ? null : holds(compare(left, right))
  }
