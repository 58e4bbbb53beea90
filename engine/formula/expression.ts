import type { Field } from '../fields.ts'
import type { RowReads, Scope } from '../scope.ts'
import { listOf, type Single, type Value } from '../values.ts'

/** A formula or a part of one, ready to be worked out as often as needed. */
export interface Expression {
  readonly evaluate: (scope: Scope) => Value
  /** Every field that it reads. */
  readonly fields: readonly Field[]
  /** What it reads outside of totals. With a column among it, there is a value for each row. */
  readonly byRow: RowReads
  /** What it reads when a total asks it row by row: `max(Reps, Load)` is the largest of the row then. */
  readonly inRow: RowReads
}

export const NOTHING: RowReads = { fields: [], times: false }

export const constant = (value: Value): Expression => ({
  evaluate: () => value,
  fields: [],
  byRow: NOTHING,
  inRow: NOTHING,
})

export const reading = (fields: readonly Field[], evaluate: Expression['evaluate'], times = false): Expression => ({
  evaluate,
  fields,
  byRow: { fields, times },
  inRow: { fields, times },
})

export const combine = (parts: readonly Expression[], evaluate: Expression['evaluate']): Expression => ({
  evaluate,
  fields: parts.flatMap(({ fields }) => fields),
  byRow: together(parts.map(({ byRow }) => byRow)),
  inRow: together(parts.map(({ inRow }) => inRow)),
})

const together = (reads: readonly RowReads[]): RowReads => ({
  fields: reads.flatMap(({ fields }) => fields),
  times: reads.some(({ times }) => times),
})

/** Its value in every row, or its only one. */
export const valuesIn = (scope: Scope, { evaluate, inRow }: Expression): readonly Single[] =>
  (scope.rowsOf(inRow) ?? [scope]).flatMap((row) => listOf(evaluate(row)))

/** The newest that is filled. What went wrong in older rows no longer matters. */
export function lastValueIn(scope: Scope, { evaluate, inRow }: Expression): Value {
  const rows = scope.rowsOf(inRow) ?? [scope]
  for (let index = rows.length - 1; index >= 0; index -= 1) {
    const value = evaluate(rows[index] ?? scope)
    if (listOf(value).length > 0) return value
  }
  return null
}
