/*
 * Checks the step up and the step down from one cell, in tables with and without subrows, at both
 * edges, and from a cell at -1, -1, which has no neighbour either way.
 */
import { neighbour } from './neighbour'

const cell = (row: number, subrow?: number) => ({ row, column: 1, ...(subrow !== undefined && { subrow }) })

test.each([
  [cell(0), { rows: 5 }, undefined, cell(1)],
  [cell(4), { rows: 5 }, cell(3), undefined],
  [{ row: -1, column: -1 }, { rows: 5 }, undefined, undefined],
  [cell(2, 0), { rows: 5, subrows: 3 }, cell(1, 0), cell(2, 1)],
  [cell(2, 2), { rows: 5, subrows: 3 }, cell(2, 1), cell(3, 0)],
  [cell(0, 1), { rows: 1, subrows: 3 }, cell(0, 0), cell(0, 2)],
  [cell(0, 2), { rows: 1, subrows: 3 }, cell(0, 1), undefined],
])('beside %j of %j', (from, size, above, below) => {
  expect(neighbour(from, -1, size)).toEqual(above)
  expect(neighbour(from, 1, size)).toEqual(below)
})
