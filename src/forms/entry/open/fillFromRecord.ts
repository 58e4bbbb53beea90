import { runInAction } from 'mobx'

import type { DatabaseRecord } from '@/api'
import { type CellCoords, escapedName, isList } from '@/forms/engine'

import { cellPath, type FormState } from '../values'

/**
 * A chosen record fills the fields that are named like its columns. From a cell it fills the cells beside it, whose
 * other rows stay as they are. From outside a table it fills no column: which row it means, nobody has said.
 */
export function fillFromRecord(form: FormState, record: DatabaseRecord, coords?: CellCoords) {
  runInAction(() => {
    for (const [column, value] of Object.entries(record.rows['0'] ?? {})) {
      const key = escapedName(column)
      const isColumn = isList(form.values[key])
      if (!Object.hasOwn(form.values, key) || (isColumn && !coords)) continue
      form.handleChange(isColumn && coords ? cellPath(key, coords.row, coords.subrow) : key, value)
    }
  })
}
