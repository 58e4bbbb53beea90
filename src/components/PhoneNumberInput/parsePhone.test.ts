/*
 * Pins how a text is split by its spaces: 7911 is cut into 791 and a 1 that goes to the number.
 */
import { parsePhone, PhoneTypes } from './parsePhone'

test.each([
  ['+44 791 112 3456', '44', '791', '112 3456'],
  ['+44 7911123456', '44', '791', '1123456'],
  ['+44 7', '44', '7', ''],
  ['  7911 123456 ', '', '791', '1 123456'],
])('%s', (text, countryCode, prefix, number) => {
  expect(parsePhone(text, PhoneTypes.MOBILE)).toEqual({ type: 1, countryCode, prefix, number })
})

// Trimming leaves "+44 " with a single group, so it is refused too.
test.each(['', '7911123456', '+44 '])('%j is no whole number', (text) => {
  expect(parsePhone(text, PhoneTypes.OTHER)).toBe(false)
})
