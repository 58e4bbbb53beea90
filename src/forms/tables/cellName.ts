import { type CellCoords, createTranslatorFunction, type Field, type FormItemType } from '@/forms/engine'
import { cellPath, fieldValue2TextConverter } from '@/forms/entry'

import type { OpenValues } from './FormCell'

/** What a cell is called: above its input, and for those who hear the grid or the input. */
export interface CellName {
  title: string
  subtitle?: string
  spoken: string
}

interface NamedCell {
  field: Field
  coords: CellCoords
  /** Of the table that it stands in. */
  columns: readonly Field[]
}

/** A first column of these tells the lines of its table apart, as exercises do. A number or a "Yes" tells nothing. */
const NAMING = new Set<string | undefined>([
  'Single Line Text',
  'Dropdown',
  'Search List',
  'Single Selection',
  'Database',
  'Single Athlete',
  'Date',
  'Time',
] satisfies FormItemType[])

/** "Back squat", for every other cell of its line. */
function lineName({ form }: OpenValues, { field, coords, columns: [first] }: NamedCell) {
  if (!first || first === field || !NAMING.has(first.formItemType)) return ''
  const { formItemType, properties, safeName } = first
  const value = form.valueAt(cellPath(safeName, coords.row, coords.subrow))
  return fieldValue2TextConverter({ formItemType, properties, value })
}

const columnName = ({ viewModel }: OpenValues, { field }: NamedCell) =>
  createTranslatorFunction(viewModel.i18n)(field.translationKeys.name)

const join = (line: string, column: string) => (line ? `${line} · ${column}` : column)

/** In the table of one entry, whose rows have numbers. */
export function nameInTable(open: OpenValues, cell: NamedCell): CellName {
  const [line, column] = [lineName(open, cell), columnName(open, cell)]
  const rowNumber = cell.coords.row + 1
  const name = join(line, column)
  return {
    title: line ? name : `${column} (${rowNumber})`,
    spoken: `${open.viewModel.i18n.t('components.table.row', { rowNumber })}, ${name}`,
  }
}

/** In a group entry, where an athlete can have several lines. */
export function nameInGroup(open: OpenValues, athlete: string, cell: NamedCell): CellName {
  const { subrow } = cell.coords
  const isInTable = subrow !== undefined
  const title = join(isInTable ? lineName(open, cell) : '', columnName(open, cell))
  const subtitle = isInTable ? `${athlete} - Line ${subrow + 1}` : athlete
  return { title, subtitle, spoken: `${subtitle}, ${title}` }
}
