import { longestWord } from '../fittingSize'
import { countLines } from './headings'

test.each([
  ['Minutes', 1],
  ['Coach Arrived At', 2],
  ['Session RPE (1-10)', 2],
  ['Average Heart Rate of the Session', 4],
  // Broken where its column ends.
  ['Höchstgeschwindigkeit', 2],
])('%s takes %d line(s) in a column of the usual width', (heading, lines) => {
  expect(countLines(heading, 14, 96)).toBe(lines)
})

test('a column has room for the longest word', () => {
  expect(countLines('Maximale Höchstgeschwindigkeit', 14, longestWord('Maximale Höchstgeschwindigkeit', 14))).toBe(2)
})
