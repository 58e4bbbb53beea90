/*
 * Checks the lookup in both directions and the order of the REST texts against the numbers.
 */
import { HierarchyOfTrust, Sex } from './enumerations'
import { FormType, Sex as SexTexts } from './rest/enumerations'

test('members are found by name and by number, and nothing else is a member', () => {
  expect([Sex.FEMALE, Sex[1]]).toEqual([1, 'FEMALE'])
  // 3 is one past the last member, and "toString" would be found on an ordinary object.
  const keys: (string | number)[] = [0, 2, '1', 'SMS', 3, 'sms', 'toString']
  expect(keys.map((key) => key in HierarchyOfTrust)).toEqual([true, true, true, true, false, false, false])
})

test('the texts stand in the order of the numbers', () => {
  expect(Object.values(FormType)[5]).toBe('RESOURCE')
  expect(SexTexts).toEqual({ MALE: 'MALE', FEMALE: 'FEMALE', UNSPECIFIED: 'UNSPECIFIED' })
})
