/*
 * Drives the field as a user would, through the search sheet, the badges and the switch between
 * front and back, and compares the string that the form holds afterwards.
 */
import { fireEvent, screen } from '@testing-library/react-native'

import { openField } from '@/forms/entry/screens/inputs/fieldForTests'

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }))
const tick = (name: string) => fireEvent.press(screen.getByText(name))
const properties = { 'maxiumumn-number-items': '2' }

test('areas are found by name, up to the maximum, beside one that no figure knows', async () => {
  const form = await openField({ formItemType: 'Body Area', properties }, '#!MULTI_ROW!#Tail')
  await fireEvent.press(screen.getByText('Tap to search body areas'))
  await fireEvent.changeText(screen.getByTestId('search-bar'), 'KNEE')
  // A 'Body Area' field searches the complex options, where just the left and the right knee
  // match, though the search is in capitals.
  expect(screen.getAllByRole('checkbox')).toHaveLength(2)
  await tick('Left Knee')
  await tick('Right Knee')
  screen.getByText('You can only select up to 2 areas for this question.')
  // Tail has no row in the list but counts towards the maximum: with both knees that makes 3 of 2.
  expect(screen.getByRole('button', { name: 'Save 3' })).toBeDisabled()
  await tick('Left Knee')
  await press('Save 2')
  expect(form.values['Field']).toBe('#!MULTI_ROW!#Tail~~Right Knee')

  // Two presses at once: the area beside it has moved under the finger.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now())
  // With the clock standing still, the second press comes at the same moment as the first and must
  // be ignored, so Tail stays.
  await press('Remove Right Knee')
  await press('Remove Tail')
  clock.mockRestore()
  expect(form.values['Field']).toBe('#!MULTI_ROW!#Tail')
  await press('Clear all')
  expect(form.values['Field']).toBe('#!MULTI_ROW!#')
})

test('a locked entry shows its areas, from both sides, and changes nothing', async () => {
  // Left Wrist belongs to the complex figures only, yet a simple field still counts and names it.
  await openField({ formItemType: 'Simple Body Area' }, 'Head Neck~~Left Wrist', true)
  screen.getByText('2 areas selected')
  screen.getByText('Head / Neck')
  screen.getByText('Left Wrist')
  expect(screen.queryByRole('button')).toBeNull()
  await fireEvent.press(screen.getByRole('radio', { name: 'Back' }))
  // The drawing is hidden from screen readers, so the query has to ask for hidden elements.
  screen.getByTestId('body-diagram--back', { includeHiddenElements: true })
})
