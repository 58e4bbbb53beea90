import { addDays, daysBetween, readClock } from '../dates.ts'
import { plus } from '../numbers.ts'
import { ClockTime, Duration, isTime, MINUTE, Moment } from '../times.ts'
import { type Filled, numberIn, Problem, toNumber, toText } from '../values.ts'

/** Whoever means more than this has a duration in milliseconds in mind. */
export const DAYS_OF_A_CENTURY = 36_525

/** A text that is no number joins what it is added to. */
const isWord = (value: Filled) => !(value instanceof Date) && numberIn(value) === null

export function add(left: Filled, right: Filled): Filled {
  if (isWord(left) || isWord(right)) return join(left, right)
  if (left instanceof Date) return moved(left, right, 1)
  if (right instanceof Date) return moved(right, left, 1)
  return isTime(left) || isTime(right) ? shifted(left, right, 1) : plus(toNumber(left), toNumber(right))
}

export const join = (left: Filled, right: Filled) => toText(left) + toText(right)

/** The start and the finish of an entry are a duration apart, other dates days. */
export function subtract(left: Filled, right: Filled): Filled {
  if (left instanceof Moment && right instanceof Moment) return new Duration(left.getTime() - right.getTime())
  if (left instanceof Date) return right instanceof Date ? daysBetween(right, left) : moved(left, right, -1)
  return isTime(left) || isTime(right) ? shifted(left, right, -1) : plus(toNumber(left), -toNumber(right))
}

export function divide(left: number, right: number) {
  if (right === 0) throw new Problem('it divides by zero')
  return left / right
}

/** A day more is 1 more than a date. */
function moved(date: Date, by: Filled, direction: 1 | -1) {
  if (by instanceof Duration) return new Date(date.getTime() + direction * by.milliseconds)
  const days = toNumber(by)
  if (Math.abs(days) > DAYS_OF_A_CENTURY) throw new Problem('a date moves by more than a century')
  return addDays(date, direction * days)
}

/** Of two times of day, the second is never before the first: 6:30 comes 8 hours after 22:30. */
function shifted(left: Filled, right: Filled, direction: 1 | -1) {
  const [first, second] = inMilliseconds(left, right)
  const milliseconds = first + direction * second
  const clocks = [left, right].filter((value) => value instanceof ClockTime).length
  if (clocks === 0) return new Duration(milliseconds)
  if (clocks === 1) return new ClockTime(milliseconds)
  if (direction === 1) throw new Problem('two times of day have no sum')
  return new Duration(new ClockTime(milliseconds).milliseconds)
}

/** Of which one is a time. A small number beside it was meant as hours or minutes. */
export function inMilliseconds(left: Filled, right: Filled) {
  const [first, second] = [millisecondsIn(left), millisecondsIn(right)]
  const [time, other, number] = isTime(left) ? [first, right, second] : [second, left, first]
  if (!isTime(other) && number !== 0 && Math.abs(number) < 1000 && Math.abs(time) >= MINUTE) {
    throw new Problem('a time meets a number: hours(…), minutes(…) and seconds(…) make numbers of durations')
  }
  return [first, second] as const
}

const millisecondsIn = (value: Filled) => (typeof value === 'string' ? readClock(value) : null) ?? toNumber(value)
