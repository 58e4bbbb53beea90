/*
 * Opens choice fields of several types through `openField`, presses their texts as a user would,
 * and checks what the form stores and that the field counts as touched.
 */
import { fireEvent, screen } from '@testing-library/react-native'

import { openField } from './fieldForTests'

const options = ['No', 'Maybe', 'Yes']

// Several choices are stored in one string with "|" between them, in the order of the options:
// 'Yes' and then 'No' gives 'Yes|No'.
test.each([
  ['Single Selection', null, ['Maybe'], 'Maybe'],
  ['True / False', null, ['True'], 'True'],
  ['Multiple Selection', 'Yes', ['No'], 'Yes|No'],
  ['Tick', 'No', ['Field '], 'Maybe'],
  ['Dropdown', 'No', ['No', 'Yes'], 'Yes'],
  ['Search List', null, ['Select an option', 'Yes'], 'Yes'],
])('a %s field that holds %p, pressed at %p, stores %p', async (formItemType, value, presses, stored) => {
  const form = await openField({ formItemType, options }, value)
  for (const text of presses) await fireEvent.press(screen.getByText(text))
  expect(form.values['Field']).toBe(stored)
  expect(form.touched.has('Field')).toBe(true)
})

test('a question that depends on a field which the app does not show can be answered, and shows its answer', async () => {
  // 'Sprints' stands under both headings, yet the opened list must offer it once, since
  // `getByText` throws on two matches. The headings themselves must not be offered.
  const groups = ['Pool:', 'Sprints', 'Technique', 'Gym:', 'Power', 'Sprints']
  const properties = { 'conditional-option': 'Session' }
  const form = await openField({ formItemType: 'Dropdown', options: groups, properties }, 'Power')
  await fireEvent.press(screen.getByText('Power'))
  expect(screen.queryByText('Gym:')).toBeNull()
  await fireEvent.press(screen.getByText('Sprints'))
  expect(form.values['Field']).toBe('Sprints')
})

test('a locked field shows its choice and takes no other', async () => {
  const form = await openField({ formItemType: 'Single Selection', options }, 'Yes', true)
  // The third radio is 'Yes', as in `options`.
  expect(screen.getAllByRole('radio')[2]).toBeChecked()
  await fireEvent.press(screen.getByText('No'))
  expect(form.values['Field']).toBe('Yes')
})
