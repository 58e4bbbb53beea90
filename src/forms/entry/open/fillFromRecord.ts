import { runInAction } from 'mobx'

import type { DatabaseRecord } from '@/api'
import { columnOfRecord, escapedName, type FormValues, isEmpty, isList } from '@/forms/engine'

import { cellPath, type FormState, partAt } from '../values'

/** Which part of a value belongs to a cell; nothing when the value has more rows than the cell tells. */
function rowsIn(value: unknown, [row, ...rest]: readonly number[]): readonly number[] | undefined {
  if (!isList(value)) return []
  if (row === undefined) return undefined
  const own = rowsIn(value[row], rest)
  return own && [row, ...own]
}

/**
 * A chosen record fills the fields that are named like its columns. From a cell it fills the cells beside it, whose
 * other rows stay as they are. From outside a table it fills no column: which row it means, nobody has said.
 * `cell` tells its rows. What was entered since the choice stays, too: the record may have come late. `before` is what the form held then.
 * What the record says to an `unasked` question waits until that is asked.
 */
export function fillFromRecord(
  form: FormState,
  record: DatabaseRecord,
  cell: readonly number[] = [],
  before: FormValues = form.all,
  unasked: ReadonlySet<string> = new Set(),
) {
  const recordRow = record.rows['0'] ?? {}
  runInAction(() => {
    for (const column of Object.keys(recordRow)) {
      const key = escapedName(column)
      const rows = rowsIn(form.values[key], cell)
      if (!Object.hasOwn(form.values, key) || !rows) continue
      const [held, heldBefore] = [form.all, before].map((values) => partAt(values[key], rows))
      if (held !== heldBefore && !(isEmpty(held) && isEmpty(heldBefore))) continue
      const path = rows.reduce((whole, row) => cellPath(whole, row), key)
      const value = columnOfRecord(column, recordRow)
      if (unasked.has(key)) form.replaceAside(path, value)
      else form.handleChange(path, value)
    }
  })
}
