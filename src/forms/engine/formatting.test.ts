/*
 * Pins how numbers are written in a form's format and how times are rounded to quarter hours.
 */
import { formatNumber } from './formatNumber'
import { nearestQuarter, nextQuarter } from './entryTimes'

// Grouping signs in a format are ignored, a decimal comma is read as a point, and blanks give an
// empty text, not 0.
test.each([
  [3.14649, '0.00', '3.15'],
  ['5', '0.00', '5.00'],
  [0, '0.0', '0.0'],
  [3, null, '3'],
  [3.6, '0', '4'],
  [3, 'None', '3.0'],
  [3, '', '3.0'],
  ['', '0.00', ''],
  [null, '0.00', ''],
  [1234.5, '#,##0.00', '1234.50'],
  ['7,5', '0.0', '7.5'],
  [' ', '0.0', ''],
  ['heavy', '0.0', 'heavy'],
  [[[1, ''], [2.5]], '0.0', [['1.0', ''], ['2.5']]],
])('%j in the format %j reads %j', (value, format, text) => {
  expect(formatNumber(value, format)).toEqual(text)
})

// At 23:50 the next quarter would be midnight, so the day's last quarter is taken.
test.each([
  ['2024-03-04T10:00:40', '2024-03-04T10:00:00'],
  ['2024-03-04T10:01:00', '2024-03-04T10:15:00'],
  ['2024-03-04T23:50:00', '2024-03-04T23:45:00'],
])('%s moves up to %s', (time, quarter) => {
  expect(nextQuarter(new Date(time))).toEqual(new Date(quarter))
})

// Exactly half a quarter, 7 minutes 30 seconds, rounds up.
test.each([
  ['2024-03-04T10:07:29', '2024-03-04T10:00:00'],
  ['2024-03-04T10:07:30', '2024-03-04T10:15:00'],
  ['2024-03-04T23:53:00', '2024-03-04T23:45:00'],
])('an entry made at %s starts at %s', (time, quarter) => {
  expect(nearestQuarter(new Date(time))).toEqual(new Date(quarter))
})
