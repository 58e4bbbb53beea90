import { isEmailAddress } from '../../isEmailAddress'
import { mobileRecord } from './mobileRecord'

test.each([
  ['anna.berg+pool@swim-club.example.com', true],
  ['anna@example', false],
  ['anna example.com', false],
  ['anna@-example.com', false],
  ['', false],
])('e-mail address %j', (text, isAddress) => expect(isEmailAddress(text)).toBe(isAddress))

test.each([
  ['0412 345 678', 'AU', { countryCode: '61', prefix: '412', number: '345678' }],
  ['(07911) 123456', 'GB', { countryCode: '44', prefix: '7911', number: '123456' }],
  // Somebody abroad types the whole number without picking its country.
  ['+43 664 1234567', 'GB', { countryCode: '43', prefix: '664', number: '1234567' }],
])('mobile number %s in %s', (text, country, record) => {
  expect(mobileRecord(text, country)).toEqual({ type: 1, ...record })
})

test.each([
  ['12', 'GB'],
  ['0412 345 678', 'GB'],
  ['0412 345 678', ''],
])('%s is no number in %j', (text, country) => expect(mobileRecord(text, country)).toBeNull())
