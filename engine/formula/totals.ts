import { type Single, toNumber, toText, type Value } from '../values'
import { compare } from './operators'

/** Makes one value of many. Empty ones are left out, and of none at all there is no total. */
export type Total = (values: readonly [Single, ...Single[]]) => Value

const sum = (values: readonly Single[]) => values.reduce<number>((total, value) => total + toNumber(value), 0)

const average = (values: readonly Single[]) => sum(values) / values.length

const last: Total = (values) => values[values.length - 1] ?? null

const joined =
  (separator: string): Total =>
  (values) =>
    values.map(toText).join(separator)

const extreme =
  (sign: 1 | -1): Total =>
  (values) =>
    values.reduce((best, value) => (compare(value, best) * sign > 0 ? value : best))

const median: Total = (values) => {
  const numbers = values.map(toNumber)
  // oxlint-disable-next-line unicorn/no-array-sort -- a list of its own, and older web views know no other way
  numbers.sort((first, second) => first - second)
  const middle = (numbers.length - 1) / 2
  return average([Math.floor(middle), Math.ceil(middle)].map((index) => numbers[index] ?? 0))
}

/** Of a sample: one value alone has none. */
const deviation: Total = (values) => {
  if (values.length === 1) return null
  const mean = average(values)
  return Math.sqrt(sum(values.map((value) => (toNumber(value) - mean) ** 2)) / (values.length - 1))
}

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
    median,
    stdev: deviation,
    count: (values) => values.length,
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
    count: (values) => values.length,
    firstvalue: ([value]) => value,
    lastvalue: last,
    whitespacetextsummarise: joined(' '),
  }),
)

export const totalOf = (total: Total, [first, ...others]: readonly Single[]): Value =>
  first === undefined ? null : total([first, ...others])
