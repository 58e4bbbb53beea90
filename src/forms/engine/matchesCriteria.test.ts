/*
 * Checks single tests of a value against a target, then rules that combine several of them over
 * the values of a form.
 */
import { escapedName } from './escapedName'
import { conditionalFilter, matchesCriteria } from './matchesCriteria'

// The empty text isn't treated alike on both sides: as a value it equals nothing but another empty
// text and meets no size test, while as a target it counts as 0, so '0' equals it and '5' is
// greater.
test.each([
  [10, '10.0', 'Equal To', true],
  ['1e1', ' 10 ', 'Equal To', true],
  ['Yes', 'yes', 'Equal To', false],
  ['', '', 'Equal To', true],
  ['', '0', 'Equal To', false],
  ['0', '', 'Equal To', true],
  ['0x10', '16', 'Equal To', false],
  [['5'], '5', 'Equal To', true],
  [['5', '6'], '5', 'Equal To', false],
  ['No', 'Yes', 'Not Equal To', true],
  [null, 'Yes', 'Not Equal To', false],
  [undefined, '', 'Equal To', false],
  ['Left Knee', 'knee', 'Contains', true],
  ['9', '10', 'Less than', true],
  ['', '10', 'Less than', false],
  ['tired', '10', 'Less than', false],
  ['5', '', 'Greater than', true],
  ['5', '5', 'Greater than or equal to', true],
  ['5', '5', 'Less than or equal to', true],
  ['5', '5', 'Longer than', false],
])('%j and %j: "%s" is %s', (value, target, operator, expected) => {
  expect(matchesCriteria(value, target, operator)).toBe(expected)
})

// Values are stored under escaped names, while filters carry the plain ones. A filter on an
// unknown field fails even with "Not Equal To", and a rule without filters holds although matchAll
// is false.
test('a rule asks for all of its filters or for any, of fields by their plain names', () => {
  const values = { [escapedName('Load (a.u.)')]: '7', Ill: 'No' }
  const heavy = { fieldName: 'Load (a.u.)', operator: 'Greater than', value: '5' }
  const ill = { fieldName: 'Ill', operator: 'Equal To', value: 'Yes' }
  const unknown = { fieldName: 'Gone', operator: 'Not Equal To', value: 'Yes' }
  expect(conditionalFilter(values, { filters: [heavy, ill], matchAll: false })).toBe(true)
  expect(conditionalFilter(values, { filters: [heavy, ill], matchAll: true })).toBe(false)
  expect(conditionalFilter(values, { filters: [heavy, unknown], matchAll: true })).toBe(false)
  expect(conditionalFilter(values, { filters: [], matchAll: false })).toBe(true)
})
