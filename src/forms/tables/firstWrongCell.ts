/*
 * Finds the topmost cell whose error shows, turning the view model's row numbers, which count from
 * 1, into coords that count from 0.
 */
import type { CellCoords, Field } from '@/forms/engine'

import { errorAt, type OpenValues } from './FormCell'

interface WrongCell {
  coords: CellCoords
  field: Field
  error: string
}

/** The topmost cell that is wrong in a table with these columns. */
export function firstWrongCell(open: OpenValues, columns: readonly Field[]) {
  const { multiRowsFieldError } = open.viewModel
  const wrong = columns.flatMap((field, column) =>
    (multiRowsFieldError.get(field.name) ?? []).flatMap((number): WrongCell[] => {
      const coords = { row: number - 1, column }
      const error = errorAt(open, field, coords)
      return error ? [{ coords, field, error }] : []
    }),
  )
  // Within one row the leftmost column wins, since cells come column by column and a tie keeps the
  // earlier.
  return wrong.reduce<WrongCell | undefined>(
    (first, cell) => (first && first.coords.row <= cell.coords.row ? first : cell),
    undefined,
  )
}
