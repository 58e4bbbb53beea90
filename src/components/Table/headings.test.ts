/*
 * Checks estimates made from letter widths: how many lines a heading wraps to, and how far
 * enlarged letters shrink to keep a word whole.
 */
import { device } from '@/platform/device/double'

import { longestWord } from '../fittingSize'
import { countLines, sizeInCell } from './headings'

test.each([
  ['Minutes', 1],
  ['Coach Arrived At', 2],
  ['Session RPE (1-10)', 2],
  ['Average Heart Rate of the Session', 4],
  // Broken where its column ends.
  ['Höchstgeschwindigkeit', 2],
])('%s takes %d line(s) in a column of the usual width', (heading, lines) => {
  // Letters of 14 in a width of 96 leave about 6.9 ems a line.
  expect(countLines(heading, 14, 96)).toBe(lines)
})

test('a column has room for the longest word', () => {
  expect(countLines('Maximale Höchstgeschwindigkeit', 14, longestWord('Maximale Höchstgeschwindigkeit', 14))).toBe(2)
})

test.each([
  ['Liam', 1, 14],
  ['Maximiliana Theodora', 1, 14],
  ['Liam', 2, 28],
  ['Maximiliana Theodora', 2, 20],
  ['Maximiliana\nTheodora', 2, 20],
  // Broken at any size.
  ['maximilianatheodora.freifrau', 2, 28],
])('"%s" with texts of %d times their size is %d points high in a narrow cell', (text, fontScale, size) => {
  device.fontScale = fontScale
  // The result comes without the growth, so it is multiplied back in: 20 points at scale 2 are
  // returned as 10.
  expect(fontScale * sizeInCell(text, 14, 124)).toBe(size)
  device.fontScale = 1
})
