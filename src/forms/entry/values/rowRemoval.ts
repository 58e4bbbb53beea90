import { isList } from '@/forms/engine'

import { cellPath, readPath } from './fieldPath'

/** A row that is taken out of the columns with these keys; of an athlete's table, by the athlete and the row. */
export interface RowRemoval {
  keys: ReadonlySet<string>
  rows: readonly number[]
}

/** The same values without the row. */
export const withoutRow = <Values extends object>(values: Values, { keys, rows }: RowRemoval): Values => ({
  ...values,
  ...Object.fromEntries(
    Object.entries(values).flatMap(([key, value]) => (keys.has(key) ? [[key, withoutPartAt(value, rows)]] : [])),
  ),
})

/** A copy without the part at the rows. Those after it move up. */
function withoutPartAt(whole: unknown, [row, ...rest]: readonly number[]): unknown {
  if (!isList(whole) || row === undefined) return whole
  return rest.length === 0
    ? whole.filter((_, index) => index !== row)
    : whole.map((part: unknown, index) => (index === row ? withoutPartAt(part, rest) : part))
}

/** Where a cell stands afterwards; nothing when it has gone with its row. */
export function pathAfter({ keys, rows }: RowRemoval, path: string) {
  const { key, rows: own } = readPath(path)
  const last = rows.length - 1
  const [removed = 0, row] = [rows[last], own[last]]
  if (!keys.has(key) || row === undefined || rows.slice(0, last).some((part, index) => part !== own[index])) return path
  if (row === removed) return undefined
  return own.with(last, row > removed ? row - 1 : row).reduce((moved, part) => cellPath(moved, part), key)
}
