import type { EventValue } from './Event'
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

/**
 * The columns that a form has got since a group entry was begun, with as many rows for each athlete as the others have: the
 * shortest would have the rest of them go. Values are by form key.
 */
export function fillNewColumns(
  tables: readonly { readonly fields: readonly Field[] }[],
  values: Readonly<Partial<Record<string, EventValue | Date>>>,
  isNew: (column: Field) => boolean,
) {
  const cellsOf = ({ safeName }: Field, athlete: number) => {
    const ofAthletes = values[safeName]
    return isList(ofAthletes) ? ofAthletes[athlete] : undefined
  }
  return Object.fromEntries(
    tables.flatMap(({ fields }) => {
      const known = fields.filter((field) => !isNew(field))
      return fields.filter(isNew).flatMap((field) => {
        const ofAthletes = values[field.safeName]
        if (!isList(ofAthletes)) return []
        const filled = ofAthletes.map((cells, athlete): EventValue => {
          if (!isList(cells)) return cells
          const rowCount = athleteRowCount(known, (column) => cellsOf(column, athlete)) ?? 0
          return Array.from({ length: Math.max(cells.length, rowCount) }, (_, row) => cells[row] ?? '')
        })
        return [[field.safeName, filled]]
      })
    }),
  )
}
