/*
 * Checks how a report's columns are typed, sized and sorted, through the two exported functions
 * alone. Single columns go through a helper into the typing and sizing; whole rows are sorted by
 * one cell, with the type given, not detected.
 */
import { getTypesAndWidths, sortRows } from './reportColumns'

/**
 * Without `indexed: false` the widths would start with the index column's 0, and that would be
 * taken for this column's width.
 */
const columnOf = (cells: readonly string[], header = 'Name') => {
  const [[type], [width]] = getTypesAndWidths({ headers: [header], rows: cells.map((cell) => [cell]), indexed: false })
  return { type, width }
}

// Order of the checks matters: "1200" could be a time of day, but a column of nothing but numbers
// is one of numbers. 2023 has neither a day 366 nor a week 53, so those texts stay strings.
test.each([
  [['2023-01-05', '2023-02-01'], 'date'],
  [['2023', '20231225', '2023-12-25T10:30:00Z', '2023-W52-1', '2024-366', '10:30', '24:00', '12'], 'date'],
  [['20', '22', '1200', '1500'], 'number'],
  [['9:00 AM', '', '4:00 PM'], 'time'],
  [['03/02/2026', '12 Sep 2026'], 'string'],
  [['03/02/2026', '04/02/2026 10:30'], 'date'],
  [['72.5', ' ', '-1e3', ''], 'number'],
  [['2023-02-29'], 'string'],
  [['2023-366'], 'string'],
  [['2023-W53'], 'string'],
  [['24:30', '9:05'], 'time'],
  [['12.5', 'abc'], 'string'],
  [['', ''], 'string'],
])('a column of %j holds the type "%s"', (cells, type) => {
  expect(columnOf(cells).type).toBe(type)
})

// "Maximum heart rate" has 18 letters: 18 * 10 + 10 of padding = 190. Cells get no padding, and 40
// letters stop at the most, 250.
test.each([
  ['Load', [''], 50],
  ['Maximum heart rate', [''], 190],
  ['Weight', ['72.5', '80'], 70],
  ['Notes', ['x'.repeat(40)], 250],
])('a column "%s" has the width of its longest text', (header, cells, width) => {
  expect(columnOf(cells, header).width).toBe(width)
})

test('rows past the limit have no say, and an index column keeps its width', () => {
  const rows = [['1'], ['5'], ['a long text']]
  // The third row would make this a column of strings, 110 wide.
  expect(getTypesAndWidths({ headers: ['Sets'], rows, arrayLimit: 2 })).toEqual([['number'], [0, 50]])
  expect(getTypesAndWidths({ rows })).toEqual([[], []])
})

// Times compare as numbers: "12:30 AM" is 30, "4:00 PM" 1600. An empty time counts as infinite and
// comes last, while an empty date has an empty key and comes first.
test.each([
  ['string' as const, undefined, ['banana', 'Apple', 'apple'], ['Apple', 'apple', 'banana']],
  ['number' as const, undefined, ['10', '-', '9'], ['9', '10', '-']],
  ['time' as const, undefined, ['4:00 PM', '', '12:30 AM', '9:00 a.m.'], ['12:30 AM', '9:00 a.m.', '4:00 PM', '']],
  ['time' as const, undefined, ['100:05', '59:59.1', '59:59.02'], ['59:59.02', '59:59.1', '100:05']],
  [
    'date' as const,
    undefined,
    ['02-01-2024 4:00 PM', '02-01-2024 9:00 AM', '01-01-2024 10:00 PM'],
    ['01-01-2024 10:00 PM', '02-01-2024 9:00 AM', '02-01-2024 4:00 PM'],
  ],
  ['date' as const, undefined, ['01-02-2024', '', '25-12-2023'], ['', '25-12-2023', '01-02-2024']],
  ['date' as const, 'MM/dd/yyyy', ['02/01/2024', '12/25/2023'], ['12/25/2023', '02/01/2024']],
  ['date' as const, 'dd.MM.yyyy', ['01.02.2024', '25.12.2023'], ['25.12.2023', '01.02.2024']],
  [
    'date' as const,
    'dd LLL yyyy',
    ['03 Apr 2024', '25 Mar 2024', '31 Dec 2023'],
    ['31 Dec 2023', '25 Mar 2024', '03 Apr 2024'],
  ],
  ['date' as const, 'LLL dd, yyyy', ['Apr 3, 2024', 'Mar 25, 2024'], ['Mar 25, 2024', 'Apr 3, 2024']],
])('cells of the type "%s" sort in their own order', (type, pattern, cells, sorted) => {
  // The empty first cell shows that the column's index is heeded: sorting by it would leave the
  // rows as they were.
  const rows = cells.map((cell) => ({ cells: ['', cell] }))
  expect(sortRows(rows, true, type, 1, pattern).map((row) => row.cells[1])).toEqual(sorted)
})
