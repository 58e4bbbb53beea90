import type { EventValue, FormValues } from './Event'
import { areSameRows, findRows, fitPlaces, mergeRows, type Row, withArrived } from './mergeRows'
import { isEmpty, isList } from './values'

/** By form key. */
export type Values = Readonly<Partial<FormValues>>

/** The form keys of a table's columns. */
export interface Columns {
  entered: readonly string[]
  calculated: readonly string[]
}

export interface TableVersions {
  /** What both have started from. */
  former: Values
  own: Values
  others: Values
  /** Whether the own version was sent without an answer. Its rows may have arrived. */
  isSent: boolean
}

type MergeCell = (key: string, former: EventValue, own: EventValue, others: EventValue) => EventValue

/** What the own version has to take over in its tables. */
export function mergeTables(tables: readonly Columns[], versions: TableVersions, mergeCell: MergeCell): Values {
  const together = findTogether(tables, versions)
  const apart = tables.filter((table) => !together.includes(table)).map((table) => [table])
  return Object.assign({}, ...[together, ...apart].map((group) => mergeGroup(group, versions, mergeCell)))
}

/**
 * All tables share the rows of their entry, and what stands in one row can belong together: a load has to stay with its
 * exercise. A table whose rows somebody has moved alone, or where one of two new rows would be lost, is merged alone.
 */
function findTogether(tables: readonly Columns[], versions: Omit<TableVersions, 'isSent'>): readonly Columns[] {
  const whole = joined(tables)
  const { former, own, others } = versions
  const wholeRows = rowsOf(whole, former)
  const changed = [own, others].map((values) => ({ values, places: findRows(wholeRows, rowsOf(whole, values)) }))
  const together = tables.filter((table) =>
    fitPlaces(
      rowsOf(table, former),
      changed.map(({ values, places }) => ({ places, rows: rowsOf(table, values) })),
    ),
  )
  return together.length === tables.length ? tables : findTogether(together, versions)
}

const joined = (tables: readonly Columns[]): Columns => ({
  entered: tables.flatMap(({ entered }) => entered),
  calculated: tables.flatMap(({ calculated }) => calculated),
})

function mergeGroup(tables: readonly Columns[], { former, own, others, isSent }: TableVersions, mergeCell: MergeCell) {
  const whole = joined(tables)
  const held = { ...others, ...own }
  const [formerRows = [], ownRows = [], othersRows = []] = [former, own, others].map((values) => rowsOf(whole, values))
  const rows = mergeRows(
    isSent ? withArrived(formerRows, ownRows, othersRows) : formerRows,
    ownRows,
    othersRows,
    (cell, ownCell, othersCell, column) => mergeCell(whole.entered[column] ?? '', cell, ownCell, othersCell),
    tables.length > 1 ? tables.flatMap(({ entered }, table) => entered.map(() => table)) : [],
  )
  const merged = valuesOf(whole, rows, held)
  const changed = tables.filter((table) => !areSameRows(rowsOf(table, merged), rowsOf(table, own)))
  return Object.assign({}, ...changed.map((table) => valuesOf(table, rowsOf(table, merged), held)))
}

/** Tables may end in rows that nobody has filled in. */
export function rowsOf({ entered, calculated }: Columns, values: Values): readonly Row[] {
  const cellsAt = (keys: readonly string[], row: number) =>
    keys.map((key) => {
      const cells = values[key]
      return isList(cells) ? asCell(cells[row]) : ''
    })
  const rowCount = Math.max(0, ...entered.map((key) => (isList(values[key]) ? values[key].length : 0)))
  const rows = Array.from({ length: rowCount }, (_, row) => ({
    entered: cellsAt(entered, row),
    calculated: cellsAt(calculated, row),
  }))
  return rows.slice(0, rows.findLastIndex((row) => !row.entered.every(isEmpty)) + 1)
}

function valuesOf({ entered, calculated }: Columns, rows: readonly Row[], held: Values) {
  const columns = [
    ...entered.map((key, column) => [key, rows.map((row) => row.entered[column])] as const),
    ...calculated.map((key, column) => [key, rows.map((row) => row.calculated[column])] as const),
  ]
  return Object.fromEntries(
    columns.flatMap(([key, cells]) => {
      const before = held[key]
      if (!isList(before)) return []
      const length = Math.max(cells.length, before.length)
      return [[key, Array.from({ length }, (_, row) => asCell(cells[row]))]]
    }),
  )
}

const asCell = (value: EventValue | Date | undefined): EventValue => (value instanceof Date ? null : (value ?? ''))
