/*
 * Checks the lines that `profileFields` makes of a person: phone numbers, sex, e-mail address and
 * birth date. Fields are looked up by their translated English labels.
 */
import type { PhoneRecord, UserRecord } from '@/api'
import { i18n } from '@/i18n'

import { profileFields } from './profileFields'

/**
 * Gives a list, so that a test can also expect no field at all.
 */
const fieldsOf = (label: string, person: object) => {
  const record: UserRecord = { id: 5, username: 'anna', ...person }
  return profileFields(record, i18n.t).filter((field) => field.label === label)
}

// Type 1 is the mobile phone. The call address keeps the plus and loses the spaces, while the
// copied text loses both. A record without any digits gives no line.
test.each([
  [
    { type: 1, countryCode: '61', prefix: '491', number: '57 0011' },
    [{ value: '+61 491 57 0011', address: 'tel:+61491570011', copy: { text: '61491570011' } }],
  ],
  [{ type: 1, countryCode: '', prefix: '0491', number: '57' }, [{ value: '0491 57', address: 'tel:049157' }]],
  [{ type: 1, countryCode: '', prefix: '', number: '' }, []],
])('phone %j', (phone: PhoneRecord, expected) => {
  expect(fieldsOf('Mobile Phone Number', { phoneNumbers: [phone] })).toMatchObject(expected)
})

// The number 0 and the text '1' are both understood; an unknown or absent value leaves the line
// there, but empty.
test.each([
  [0, 'Male'],
  ['1', 'Female'],
  [2, ''],
  [undefined, ''],
])('sex %j', (sex, value) => expect(fieldsOf('Sex', { sex })).toMatchObject([{ value }]))

test('only an e-mail address that there is can be written to', () => {
  const anna = { emailAddress: 'anna@club.com' }
  expect(fieldsOf('Email Address', anna)).toMatchObject([{ address: 'mailto:anna@club.com' }])
  // `toEqual` rather than `toMatchObject`, so that a stray `address` or `copy` would fail the
  // test.
  expect(fieldsOf('Email Address', {})).toEqual([{ label: 'Email Address', value: '' }])
})

test('a birth date reads as dates of its site do', () => {
  const fields = profileFields({ id: 5, username: 'anna', dateOfBirth: '2002-09-28' }, i18n.t, 'dd/MM/yyyy')
  expect(fields.map(({ value }) => value)).toContain('28/09/2002')
})
