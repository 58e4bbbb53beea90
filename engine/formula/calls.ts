import type { Scope } from '../scope'
import { listOf, toCondition, type Value } from '../values'
import { combine, constant, type Expression, valuesIn } from './expression'
import { FUNCTIONS } from './functions'
import { type Total, totalOf, TOTALS } from './totals'

type Call = (values: readonly Expression[]) => Expression

const conditionIn = (scope: Scope, { evaluate }: Expression) => toCondition(evaluate(scope))

/**
 * Asks one condition after the other until one settles the answer, so the others may divide by zero. What is empty
 * leaves the answer open.
 */
const junction =
  (settling: boolean): Call =>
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

export const not: Call = ([condition = constant(null)]) =>
  combine([condition], (scope) => {
    const holds = conditionIn(scope, condition)
    return holds === null ? null : !holds
  })

/** Works out only the value that the condition asks for. */
const choice: Call = (values) => {
  const [condition = constant(null), whenTrue = constant(null), whenFalse = constant(null)] = values
  return combine(values, (scope) => {
    const holds = conditionIn(scope, condition)
    return holds === null ? null : (holds ? whenTrue : whenFalse).evaluate(scope)
  })
}

/** Within a row, several values are the row's own; one alone would have no total, so it goes over all rows. */
const totalCall =
  (total: Total): Call =>
  (values) => {
    const isOfRow = ({ row }: Scope) => row !== null && values.length > 1
    const { evaluate, fields } = combine(values, (scope) =>
      totalOf(
        total,
        values.flatMap((value) => (isOfRow(scope) ? listOf(value.evaluate(scope)) : valuesIn(scope, value))),
      ),
    )
    return { evaluate, fields, rowFields: [] }
  }

const functionCall =
  (apply: (values: readonly Exclude<Value, null>[], scope: Scope) => Value): Call =>
  (values) =>
    combine(values, (scope) => {
      const given = values.map(({ evaluate }) => evaluate(scope))
      const filled = given.filter((value) => value !== null)
      return filled.length === given.length ? apply(filled, scope) : null
    })

/** What can stand before a bracket. */
export const CALLS: ReadonlyMap<string, Call> = new Map([
  ['and', and],
  ['or', or],
  ['not', not],
  ['if', choice],
  ...[...TOTALS].map(([name, total]) => [name, totalCall(total)] as const),
  ...[...FUNCTIONS].map(([name, apply]) => [name, functionCall(apply)] as const),
])
