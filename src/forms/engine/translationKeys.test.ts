/*
 * Pins how texts become translation keys, and which texts of a list get one.
 */
import { convertFieldToKey, convertOptionToKey, key, withKeysOfTheirOwn } from './translationKeys'

test.each([
  ['Sleep Quality', 'sleep-quality'],
  ['Morning  Wellness', 'morning--wellness'],
  ['RPE (1-10)', 'rpe-110'],
  ['A - B', 'a--b'],
  ['Café Crème', 'café-crème'],
  ['Straße', 'straße'],
  ['Ørsted', 'rsted'],
  ['Hello !', 'hello-'],
  ['!!! Hello', 'hello'],
  ['a\u00A0b', 'ab'],
  ['x\ty', 'x-y'],
  ['睡眠', ''],
  [null, ''],
])('%j is the key part %j', (text, part) => {
  expect(key(text)).toBe(part)
})

test('keys name the form first', () => {
  expect(convertFieldToKey('Wellness', 'Sleep Quality')).toBe('form.wellness.element.sleep-quality')
  expect(convertOptionToKey('Wellness', 'Sleep', 'Very good')).toBe('form.wellness.sleep.very-good')
})

test('texts that a translation could make read the same have no key of their own', () => {
  // "< 7 h" and "> 7 h" both become "7-h", "+1" and "-1" both become "1", and the Japanese texts
  // become empty. "Other" stands twice but is counted once, because equal texts are merged before
  // keys are compared.
  const options = ['< 7 h', '> 7 h', '+1', '-1', '良い', '悪い', '7 to 8 h', 'Other', 'Other']
  expect([...withKeysOfTheirOwn(options)]).toEqual(['7 to 8 h', 'Other'])
})
