/*
 * Tries the pure helpers behind the account's details. One full user record is spread with a few
 * changes, reduced by accountDetailsOf and searched for problems, while phone numbers and
 * addresses are checked alone. The expected problems are translated English texts, so a change of
 * wording fails here too.
 */
import { Sex } from '@/api'

import { accountDetailsOf, describeAddress, findAccountProblems, findPhoneProblems } from './accountDetails'

const user = {
  id: 7,
  username: 'anna',
  emailAddress: 'anna@example.com',
  firstName: 'Anna',
  lastName: 'Berg',
  dateOfBirth: '2003-04-17',
  language: 'German',
  sex: Sex.FEMALE,
}

test.each([
  ['a whole account', {}, {}],
  ['an empty name', { firstName: ' ' }, { firstName: 'First Name is required' }],
  ['an address without its at sign', { emailAddress: 'anna' }, { emailAddress: 'Must be a valid email address' }],
  ['no birthday', { dateOfBirth: null }, { dateOfBirth: 'Date of Birth is required' }],
  ['a language that the app lacks', { language: 'Klingon' }, { language: 'Language is required' }],
])('%s', (_, changes, problems) => {
  expect(findAccountProblems(accountDetailsOf({ ...user, ...changes }))).toEqual(problems)
})

test('what the server leaves empty is missing', () => {
  // Typed as a bare object, the nulls can be spread over the user without the compiler objecting.
  const bare: object = { addresses: null, phoneNumbers: null, knownAs: null }
  expect(accountDetailsOf({ ...user, ...bare })).not.toHaveProperty('addresses')
  // The order of the keys counts as well, since toEqual compares arrays by position.
  expect(Object.keys(accountDetailsOf({ ...user, ...bare }))).toEqual(Object.keys(accountDetailsOf(user)))
})

test('a phone number needs its kind, country and digits', () => {
  // A missing type falls back to index -1, which no kind has, and a number of one space trims to
  // nothing.
  expect(Object.keys(findPhoneProblems({ countryCode: '', phoneNumber: ' ' }))).toHaveLength(3)
  // Kind 0 is falsy but valid, as the fallback applies to a missing type only.
  expect(findPhoneProblems({ type: 0, countryCode: '61', phoneNumber: '491 570006' })).toEqual({})
})

test('what an address lacks leaves no gap', () => {
  expect(describeAddress({ type: 0, city: 'Graz', postcode: '8010' })).toBe('Graz\n8010')
  expect(describeAddress({ type: 0, address: 'Ring 1', suburb: 'Gries', city: 'Graz', country: 'Austria' })).toBe(
    'Ring 1\nGries, Graz\nAustria',
  )
})
