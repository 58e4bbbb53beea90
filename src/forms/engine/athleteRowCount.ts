import type { Field } from './Field'
import { CALCULATION_FIELD_TYPES } from './FormItemTypes'
import { isList } from './values'

/**
 * How many rows an athlete has in a table of a group entry, given the columns that its grid shows: as many as the
 * shortest of those that are filled in. A longer one comes from an earlier entry. Calculated ones follow the others, and
 * may be behind. Nothing when no column has rows.
 */
export function athleteRowCount(columns: readonly Field[], cellsOf: (column: Field) => unknown) {
  const entered = columns.filter(({ formItemType }) => !CALCULATION_FIELD_TYPES.includes(formItemType))
  const lengths = (entered.length > 0 ? entered : columns).map(cellsOf).filter(isList)
  return lengths.length > 0 ? Math.min(...lengths.map(({ length }) => length)) : undefined
}
