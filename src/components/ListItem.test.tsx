/*
 * Checks what a `ListItem` offers to press, finding each control by role and name as a screen
 * reader would.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'

import { ListItem } from './ListItem'

test('a row with a switch is one switch, which asks for the other position', async () => {
  const onPress = jest.fn()
  const row = (disabled: boolean) => (
    <ListItem disabled={disabled} rightElement="switch" rightElementValue title="Offline" onPress={onPress} />
  )
  await render(row(false))
  const control = screen.getByRole('switch', { name: 'Offline', checked: true })
  await fireEvent.press(control)
  // The switch was on, so the press asks for `false`; the row doesn't flip itself.
  expect(onPress.mock.calls).toEqual([[false]])

  await screen.rerender(row(true))
  await fireEvent.press(control)
  // Still the one call from before: the disabled row ignored the second press.
  expect(onPress).toHaveBeenCalledTimes(1)
})

test('the right icon and the row are buttons beside each other', async () => {
  const [openRow, openMenu] = [jest.fn(), jest.fn()]
  await render(<ListItem rightElementOnPress={openMenu} rightElementValue="delete" title="Account" onPress={openRow} />)
  // The icon's label comes first and the row's title after it, which tells such buttons apart in a
  // list.
  await fireEvent.press(screen.getByRole('button', { name: 'Remove, Account' }))
  expect([openRow, openMenu].map((press) => press.mock.calls.length)).toEqual([0, 1])
  await fireEvent.press(screen.getByRole('button', { name: 'Account' }))
  expect([openRow, openMenu].map((press) => press.mock.calls.length)).toEqual([1, 1])
})
