/*
 * Checks that an entry's start comes from the texts in its first row, and from its milliseconds
 * when those can't be read.
 */
import { getDateTimeFromJSON } from './eventFields'

test.each([
  ['09:05', [9, 5]],
  ['12:15 PM', [12, 15]],
  ['12:15 AM', [0, 15]],
  ['01:30 PM', [13, 30]],
])('an entry whose first row says %j starts then', (time, [hour, minute]) => {
  const rows = { 0: { _datetimestring_: '03/02/2024', _starttimestring_: time } }
  const { startTime } = getDateTimeFromJSON({ id: 1, userId: 1, formId: 1, rows, startTime: 0 })
  expect(startTime).toEqual(new Date(2024, 1, 3, hour, minute))
})

// "noon" fits neither clock pattern, so parsing gives undefined and the text "1000" is read as
// milliseconds.
test('without a readable time the milliseconds count', () => {
  const rows = { 0: { _datetimestring_: '03/02/2024', _starttimestring_: 'noon' } }
  const { startTime } = getDateTimeFromJSON({ id: 1, userId: 1, formId: 1, rows, startTime: '1000' })
  expect(startTime).toEqual(new Date(1000))
})
