import { runInAction } from 'mobx'

import {
  CALCULATION_FIELD_TYPES,
  type EventValue,
  type Field,
  type FormViewModel,
  getDefaultFieldValue,
  isEmpty,
  isList,
  type WholeTable,
} from '@/forms/engine'
import { cellPath, type FormState } from '@/forms/entry'

/**
 * What happens to whole rows. The rows of a table stand in one list for each column; in a group entry each athlete has
 * lists of their own, whose rows go by `subrow`, and the athletes are the rows of every plain field.
 */
export interface RowPlace {
  row: number
  subrow?: number | undefined
}

type Cells = readonly EventValue[]

const isCells = (value: unknown): value is Cells => isList(value)

/** The whole table of some columns: a grid leaves out others. */
export const tableOf = ({ selectedForm }: FormViewModel, columns: readonly Field[]) =>
  selectedForm.tables.find(({ fields }) => fields.some((field) => columns.includes(field)))

function columnAt(form: FormState, { safeName }: Field, { row, subrow }: RowPlace) {
  const path = subrow === undefined ? safeName : cellPath(safeName, row)
  const cells = form.valueAt(path)
  return { path, cells: isCells(cells) ? cells : [], index: subrow ?? row }
}

/** All new lists are there before the first is written, and they are written as one change. */
function change(
  form: FormState,
  fields: readonly Field[],
  place: RowPlace,
  to: (cells: Cells, index: number) => Cells,
) {
  // What is still being typed belongs to a row that may be another one afterwards.
  form.flush()
  const columns = fields.map((field) => {
    const { path, cells, index } = columnAt(form, field, place)
    return { path, before: cells, cells: to(cells, index) }
  })
  runInAction(() => {
    form.setFieldValues(columns.map(({ path, cells }) => [path, cells]))
    // As for what is typed: another date of the entry would bring back what an earlier one holds.
    for (const { path, before, cells } of columns) {
      for (const [row, cell] of cells.entries()) if (cell !== before[row]) form.setFieldTouched(cellPath(path, row))
    }
  })
}

/** Copies what the fields hold at the row into all rows after it. */
export const fillDown = (form: FormState, fields: readonly Field[], place: RowPlace) =>
  change(form, fields, place, (cells, index) => cells.map((cell, at) => (at < index ? cell : (cells[index] ?? ''))))

export const clear = (form: FormState, fields: readonly Field[], place: RowPlace) =>
  change(form, fields, place, (cells, index) => cells.map((cell, at) => (at === index ? '' : cell)))

/** Takes the row out of all columns of the table, or those left out would slip by one. */
export function deleteRow(form: FormState, { fields, unreadKeys }: WholeTable, { row, subrow }: RowPlace) {
  const unread = unreadKeys.filter((key) => key in form.all)
  const rows = subrow === undefined ? [row] : [row, subrow]
  form.removeRow({ keys: new Set([...fields.map(({ safeName }) => safeName), ...unread]), rows })
}

/** A row that consists of calculations alone would count as empty until they have run. */
const newCell = (field: Field, column: number) => {
  if (CALCULATION_FIELD_TYPES.includes(field.formItemType)) return column === 0 ? ' ' : ''
  return getDefaultFieldValue(field)
}

/**
 * Adds rows to a table, or to that of one athlete. A column that is longer than the table keeps what it holds: that shows
 * as the others grow.
 */
export function addRows(form: FormState, fields: readonly Field[], count: number, rowCount: number, athlete?: number) {
  const place = { row: athlete ?? 0, subrow: athlete === undefined ? undefined : 0 }
  const rows = Array.from({ length: rowCount + count }, (_, row) => row)
  form.flush()
  form.setFieldValues(
    fields.map((field, column) => {
      const { path, cells } = columnAt(form, field, place)
      const added = rows.slice(cells.length).map((row) => (row < rowCount ? '' : newCell(field, column)))
      return [path, [...cells, ...added]] as const
    }),
  )
}

/** A slider always stands somewhere, so it counts from the moment that its cell is opened. */
export function startSlider(form: FormState, field: Field, { row, subrow }: RowPlace) {
  const path = cellPath(field.safeName, row, subrow)
  const start = getDefaultFieldValue(field) || field.options?.[0]
  if (field.formItemType === 'Slider' && start !== undefined && isEmpty(form.valueAt(path)))
    form.handleChange(path, start)
}
