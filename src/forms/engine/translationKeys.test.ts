import { convertFieldToKey, convertOptionToKey, key } from './translationKeys'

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
