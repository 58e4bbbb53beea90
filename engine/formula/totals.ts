import { plus } from '../numbers.ts'
import { ClockTime, DAY, Duration, isTime } from '../times.ts'
import { Problem, type Single, toNumber, toText, type Value } from '../values.ts'
import { inMilliseconds } from './arithmetic.ts'
import { compare } from './compare.ts'

/** Makes one value of many. Empty ones are left out, and of none at all there is no total but their number. */
export type Total = (values: readonly [Single, ...Single[]]) => Value

const sumOf = (numbers: readonly number[]) => numbers.reduce(plus, 0)

const averageOf = (numbers: readonly number[]) => sumOf(numbers) / numbers.length

function medianOf(numbers: readonly number[]) {
  // oxlint-disable-next-line unicorn/no-array-sort -- a list of its own, and older web views know no other way
  const sorted = [...numbers].sort((first, second) => first - second)
  const middle = (sorted.length - 1) / 2
  return averageOf([Math.floor(middle), Math.ceil(middle)].map((index) => sorted[index] ?? 0))
}

/** Of a sample. */
function deviationOf(numbers: readonly number[]) {
  const mean = averageOf(numbers)
  return Math.sqrt(sumOf(numbers.map((number) => plus(number, -mean) ** 2)) / (numbers.length - 1))
}

/** Of times comes a time, even when a 0 is among them. */
const ofAmounts =
  (calculate: (numbers: readonly number[]) => number, ofClockTimes: (milliseconds: number) => Value): Total =>
  (values) => {
    const time = values.find(isTime)
    if (!time) return calculate(values.map(toNumber))
    const milliseconds = values.map((value) => inMilliseconds(time, value)[1])
    return values.some((value) => value instanceof ClockTime)
      ? ofClockTimes(calculate(milliseconds.map(nearTo(time.milliseconds))))
      : new Duration(calculate(milliseconds))
  }

/** Between 23:00 and 1:00 lies midnight, not noon: a time of day is at most half a day away from another. */
const nearTo = (time: number) => (other: number) => time + new ClockTime(other - time + DAY / 2).milliseconds - DAY / 2

const toClockTime = (milliseconds: number) => new ClockTime(milliseconds)

const sum = ofAmounts(sumOf, () => {
  throw new Problem('times of day have no sum')
})
const average = ofAmounts(averageOf, toClockTime)
const deviation = ofAmounts(deviationOf, (milliseconds) => new Duration(milliseconds))

const count: Total = (values) => values.length

const last: Total = (values) => values[values.length - 1] ?? null

const joined =
  (separator: string): Total =>
  (values) =>
    values.map(toText).join(separator)

const extreme =
  (sign: 1 | -1): Total =>
  (values) =>
    values.reduce((best, value) => (compare(value, best) * sign > 0 ? value : best))

const minimum = extreme(-1)
const maximum = extreme(1)

export const TOTALS: ReadonlyMap<string, Total> = new Map(
  Object.entries<Total>({
    sum,
    average,
    minimum,
    min: minimum,
    maximum,
    max: maximum,
    median: ofAmounts(medianOf, toClockTime),
    stdev: (values) => (values.length === 1 ? null : deviation(values)),
    count,
    first: ([value]) => value,
    last,
    join: joined(''),
  }),
)

/** What a field's "equation-aggregate" may say. */
export const AGGREGATES: ReadonlyMap<string, Total> = new Map(
  Object.entries<Total>({
    sum,
    average,
    minimum,
    maximum,
    count,
    firstvalue: ([value]) => value,
    lastvalue: last,
    whitespacetextsummarise: joined(' '),
  }),
)

export const totalOf = (total: Total, [first, ...others]: readonly Single[]): Value =>
  first === undefined ? (total === count ? 0 : null) : total([first, ...others])
