/*
 * Checks typed numbers on their way into a record and back into text. A country code typed with
 * the number wins over the picked one: 0043 gives +43 although 44 was passed.
 */
import { parsePhone, phoneText, PhoneTypes } from './phones'

// The leading 0 is dropped for 44 but stays for 39, where it belongs to the number.
test.each([
  ['07911 123456', '44', '+44 7911 123456'],
  ['+44 7911 123456', '44', '+44 7911 123456'],
  ['0043 664 1234567', '44', '+43 664 1234567'],
  ['06 1234 5678', '39', '+39 06 1234 5678'],
  // No such number is known, but it may be new.
  ['6000123456', '44', '+44 600 0123456'],
])('%s, typed for +%s, is kept as %s', (text, callingCode, kept) => {
  const record = parsePhone(text, callingCode, PhoneTypes.OTHER)
  expect(record && [`+${record.countryCode}`, record.prefix, record.number].join(' ')).toBe(kept)
  expect(record && phoneText(record)).toBe(kept)
})

test.each(['', '12', 'ask Anna'])('%j is no phone number', (text) => {
  expect(parsePhone(text, '44', PhoneTypes.OTHER)).toBeNull()
})

// The first text is rewritten because its parsed number lacks the 0; the second already equals its
// parsed number and stays as it is.
test('a number that was kept with its 0 can be called', () => {
  expect(phoneText({ type: 3, countryCode: '44', prefix: '079', number: '11 123456' })).toBe('+44 7911 123456')
  expect(phoneText({ type: 3, countryCode: '61', prefix: '491', number: '570006' })).toBe('+61 491 570006')
})
