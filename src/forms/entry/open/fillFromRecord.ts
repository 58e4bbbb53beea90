import { runInAction } from 'mobx'

import type { DatabaseRecord } from '@/api'
import { type CellCoords, escapedName } from '@/forms/engine'

import { cellPath, type FormState } from '../values'

/**
 * A chosen record fills the fields that are named like its columns. From a cell it fills the cells beside it. The other
 * rows stay as they are.
 */
export function fillFromRecord(form: FormState, record: DatabaseRecord, coords?: CellCoords) {
  const { row, subrow } = coords ?? {}
  const rows = [row, subrow].filter((index) => index !== undefined)
  runInAction(() => {
    for (const [column, value] of Object.entries(record.rows['0'] ?? {})) {
      const key = escapedName(column)
      if (key in form.values) form.handleChange(cellPath(key, ...rows), value)
    }
  })
}
