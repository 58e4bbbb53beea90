import { readCell, type Row, type Rows } from './cells'
import type { Field } from './fields'
import { listOf, type Value } from './values'

/** Where a formula reads. */
export interface Scope extends Times {
  /** The row that columns are read in; null outside of rows. */
  readonly row: number | null
  readonly at: (row: number) => Scope
  readonly read: (field: Field) => Value
  /** Null when none of the fields is a column. */
  readonly rowCount: (fields: readonly Field[]) => number | null
}

/** Of the entry. */
export interface Times {
  readonly start: Date
  readonly finish: Date
  readonly enteredOn: Date
}

/** By the number of the table. */
type TableLengths = ReadonlyMap<number | null, number>

/** All tables of a form share the rows, and each is as long as its last cell says, empty or not. */
export function tableLengthsOf(fields: readonly Field[], rows: Rows): TableLengths {
  const lengths = new Map<number | null, number>()
  for (const [index, row] of Object.entries(rows)) {
    for (const { name, table } of fields) {
      if (table !== null && name in row) lengths.set(table, Math.max(lengths.get(table) ?? 0, Number(index) + 1))
    }
  }
  return lengths
}

/** Reads the entry that is being calculated. */
export function entryScope(rows: Rows, tableLengths: TableLengths, times: Times): Scope {
  const at = (row: number | null): Scope => ({
    ...times,
    row,
    at,
    read: (field) => readCell(field, rows[field.table === null ? 0 : (row ?? 0)]),
    rowCount(fields) {
      const tables = fields.filter(({ table }) => table !== null)
      return tables.length === 0 ? null : Math.max(...tables.map(({ table }) => tableLengths.get(table) ?? 0))
    },
  })
  return at(null)
}

/** Reads earlier entries, the oldest first: to a formula each of them is a row. */
export function historyScope(entries: readonly Rows[], times: Times): Scope {
  const at = (row: number | null): Scope => ({
    ...times,
    row,
    at,
    read: (field) => {
      const cells = filledCells(field, entries[row ?? 0] ?? {})
      return field.table === null ? (cells[0] ?? null) : cells.flatMap(listOf)
    },
    rowCount: (fields) => (fields.length === 0 ? null : entries.length),
  })
  return at(null)
}

/** The values of a field in an entry, row by row. */
export const filledCells = (field: Field, rows: Rows, name = field.name) =>
  Object.values<Row>(rows)
    .map((row) => readCell(field, row, name))
    .filter((value) => value !== null)
