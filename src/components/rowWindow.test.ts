/*
 * Checks which rows a stretch of the list covers, and how the drawn window nears the wanted one.
 */
import { nextWindow, rowsBetween } from './rowWindow'

// Touching isn't enough: from 100 to 200, row 0 ends and row 2 begins at the limits.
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

const SEEN = { start: 50, end: 60 }

test.each([
  ['what can be seen comes at once, and a piece more', { start: 52, end: 58 }, { start: 50, end: 60 }],
  ['the rest follows piece by piece', { start: 50, end: 60 }, { start: 48, end: 62 }],
  ['up to the margin', { start: 41, end: 69 }, { start: 40, end: 70 }],
  ['what is there may stay', { start: 30, end: 75 }, { start: 30, end: 75 }],
  ['but not for ever', { start: 10, end: 100 }, { start: 20, end: 90 }],
  ['elsewhere it begins anew', { start: 0, end: 10 }, SEEN],
])('%s', (_, drawn, next) => {
  // Around 50 to 60, drawing grows to 40 and 70, and is cut beyond 20 and 90.
  expect(nextWindow(drawn, SEEN, 100, { margin: 10, piece: 2, kept: 30 })).toEqual(next)
})
