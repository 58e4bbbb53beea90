import { daysBetween } from '../dates.ts'
import { plus } from '../numbers.ts'
import type { Scope } from '../scope.ts'
import { listOf, Problem, sound, toCondition, toNumber } from '../values.ts'
import { combine, constant, type Expression, NOTHING, reading, valuesIn } from './expression.ts'
import { type FormulaFunction, FUNCTIONS } from './functions.ts'
import { type Total, totalOf, TOTALS } from './totals.ts'

/** What can stand before a bracket, with the values in it. */
interface Call {
  readonly least: number
  readonly most: number
  readonly of: (values: readonly Expression[]) => Expression
}

const conditionIn = (scope: Scope, { evaluate }: Expression) => toCondition(evaluate(scope))

/**
 * Asks one condition after the other until one settles the answer, so the others may divide by zero. What is empty
 * leaves the answer open.
 */
const junction =
  (settling: boolean): Call['of'] =>
  (conditions) =>
    combine(conditions, (scope) => {
      let answer: boolean | null = !settling
      for (const condition of conditions) {
        const holds = conditionIn(scope, condition)
        if (holds === settling) return settling
        if (holds === null) answer = null
      }
      return answer
    })

export const and = junction(false)
export const or = junction(true)

export const not = (condition: Expression) =>
  combine([condition], (scope) => {
    const holds = conditionIn(scope, condition)
    return holds === null ? null : !holds
  })

/** Works out only the value that the condition asks for. */
const choice: Call['of'] = (values) => {
  const [condition = constant(null), whenTrue = constant(null), whenFalse = constant(null)] = values
  return combine(values, (scope) => {
    const holds = conditionIn(scope, condition)
    return holds === null ? null : (holds ? whenTrue : whenFalse).evaluate(scope)
  })
}

/** Within a row, several values are the row's own; one alone would have no total, so it goes over all rows. */
const totalCall =
  (total: Total): Call['of'] =>
  (values) => {
    const totalOver = (valuesOf: typeof valuesIn) => (scope: Scope) =>
      totalOf(
        total,
        values.flatMap((value) => valuesOf(scope, value)),
      )
    const overRows = totalOver(valuesIn)
    if (values.length === 1) return sameInEachRow(values, overRows)
    const ofRow = totalOver((scope, { evaluate }) => listOf(evaluate(scope)))
    const expression = combine(values, (scope) => sound((scope.isRow ? ofRow : overRows)(scope)))
    return { ...expression, byRow: NOTHING }
  }

function sameInEachRow(values: readonly Expression[], evaluate: Expression['evaluate']): Expression {
  const key = {}
  const { fields } = combine(values, evaluate)
  return { fields, byRow: NOTHING, inRow: NOTHING, evaluate: (scope) => scope.once(key, () => sound(evaluate(scope))) }
}

const MOST_DAYS = 366

/** The total of each of the last days, 0 for one without an entry: what training load is judged by. */
const daily: Call['of'] = ([value = constant(null), count = constant(null)]) =>
  sameInEachRow([value, count], (scope) => {
    if (!scope.rowsOf({ fields: [], times: true })) throw new Problem('only a history field knows other days')
    const length = toNumber(count.evaluate(scope) ?? 0)
    if (length > MOST_DAYS) throw new Problem('it asks for more days than a year has')
    const days = Array.from({ length }, () => 0)
    for (const row of scope.rowsOf({ ...value.inRow, times: true }) ?? []) {
      const daysAgo = daysBetween(row.times.start, row.today)
      const amount = days[daysAgo] === undefined ? null : value.evaluate(row)
      if (amount !== null) days[daysAgo] = plus(days[daysAgo] ?? 0, toNumber(amount))
    }
    return days
  })

const functionCall =
  ({ apply }: FormulaFunction): Call['of'] =>
  (values) =>
    combine(values, (scope) => {
      const given = values.map(({ evaluate }) => evaluate(scope))
      const [first, ...others] = given.filter((value) => value !== null)
      const isFilled = first !== undefined && !given.includes(null)
      return isFilled ? sound(apply([first, ...others], scope)) : null
    })

/** Of the entry: to a history formula each entry has its own. */
const entryTime = (name: 'start' | 'finish'): Call => ({
  least: 0,
  most: 0,
  of: () => reading([], ({ times }) => sound(times[name]), true),
})

export const CALLS: ReadonlyMap<string, Call> = new Map([
  ['and', { least: 1, most: Infinity, of: and }],
  ['or', { least: 1, most: Infinity, of: or }],
  ['if', { least: 2, most: 3, of: choice }],
  ['start', entryTime('start')],
  ['finish', entryTime('finish')],
  ['today', { least: 0, most: 0, of: () => reading([], ({ today }) => today) }],
  ['daily', { least: 2, most: 2, of: daily }],
  ...[...TOTALS].map(([name, total]) => [name, { least: 1, most: Infinity, of: totalCall(total) }] as const),
  ...[...FUNCTIONS].map(([name, rule]) => [name, { ...rule, of: functionCall(rule) }] as const),
])
