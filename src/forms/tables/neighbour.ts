import type { CellCoords } from '@/forms/engine'

interface TableSize {
  rows: number
  /** Of the cell's own row, where rows have several lines. */
  subrows?: number | undefined
}

export const isCell = (coords: CellCoords | undefined): coords is CellCoords =>
  coords !== undefined && coords.row >= 0 && coords.column >= 0

/** The cell above (-1) or below (1) in the same column; nothing at the table's edge. Another row is entered at its first line. */
export function neighbour(from: CellCoords | undefined, step: -1 | 1, { rows, subrows }: TableSize) {
  if (!isCell(from)) return undefined
  const { row, column, subrow = -1 } = from
  if (subrow < 0 || subrows === undefined) return isWithin(row + step, rows) ? { ...from, row: row + step } : undefined
  if (isWithin(subrow + step, subrows)) return { row, column, subrow: subrow + step }
  return isWithin(row + step, rows) ? { row: row + step, column, subrow: 0 } : undefined
}

/** Where the keyboard's "next" leads: through the line, then on to the next one. */
export function nextPlace(
  from: CellCoords,
  size: { rows: number; columns: number },
  canEdit: (place: CellCoords) => boolean,
): CellCoords | undefined {
  for (let place = from.row * size.columns + from.column + 1; place < size.rows * size.columns; place++) {
    const next = { row: Math.floor(place / size.columns), column: place % size.columns }
    if (canEdit(next)) return next
  }
  return undefined
}

const isWithin = (index: number, count: number) => index >= 0 && index < count
