import { rowsBetween } from './rowWindow'

test.each([
  [0, 250, 0, 3],
  [100, 200, 1, 2],
  [150, 200, 1, 2],
  [-500, 50, 0, 1],
  [250, 1000, 2, 3],
  [900, 1000, 3, 3],
])('rows between %i and %i', (from, to, start, end) => {
  expect(rowsBetween([100, 100, 100], from, to)).toEqual({ start, end })
})
