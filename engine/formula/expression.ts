import type { Field } from '../fields'
import type { Scope } from '../scope'
import { listOf, type Single, type Value } from '../values'

/** A formula or a part of one, ready to be worked out as often as needed. */
export interface Expression {
  readonly evaluate: (scope: Scope) => Value
  /** Every field that it reads. */
  readonly fields: readonly Field[]
  /** Those that it reads outside of totals. With a column among them, it has a value for each row. */
  readonly rowFields: readonly Field[]
}

export const constant = (value: Value): Expression => ({ evaluate: () => value, fields: [], rowFields: [] })

export const fieldValue = (field: Field): Expression => ({
  evaluate: (scope) => scope.read(field),
  fields: [field],
  rowFields: [field],
})

export const combine = (parts: readonly Expression[], evaluate: Expression['evaluate']): Expression => ({
  evaluate,
  fields: parts.flatMap(({ fields }) => fields),
  rowFields: parts.flatMap(({ rowFields }) => rowFields),
})

/** Its value in every row, or its only one. */
export function valuesIn(scope: Scope, { evaluate, rowFields }: Expression): readonly Single[] {
  const rowCount = scope.rowCount(rowFields)
  if (rowCount === null) return listOf(evaluate(scope))
  return Array.from({ length: rowCount }, (_, row) => listOf(evaluate(scope.at(row)))).flat()
}
