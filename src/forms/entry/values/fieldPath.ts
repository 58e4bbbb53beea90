import { isList } from '@/forms/engine'

/**
 * Where a value stands in an open form: the field's key, and for a cell of a table its row, as in "Load[2]". In a group
 * entry the first row is the athlete. Keys hold no brackets of their own.
 */
export function readPath(path: string) {
  const [key = '', ...rows] = path.split('[')
  return { key, rows: rows.map((row) => Number.parseInt(row, 10)) }
}

export const cellPath = (key: string, row: number, subrow?: number) =>
  `${key}[${row}]${subrow === undefined ? '' : `[${subrow}]`}`

/** Any value of a form can be a list of such, so a cell is of its column's type. */
export const partAt = <Value>(whole: Value, rows: readonly number[]) =>
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- see above
  rows.reduce((part: unknown, row) => (isList(part) ? part[row] : undefined), whole) as Value | undefined

/** A copy with another part at the rows. Rows that a list lacks before it are empty. */
export function withPartAt(whole: unknown, [row, ...rest]: readonly number[], part: unknown): unknown {
  if (row === undefined) return part
  const list = isList(whole) ? [...whole] : []
  while (list.length < row) list.push(null)
  list[row] = withPartAt(list[row], rest, part)
  return list
}
