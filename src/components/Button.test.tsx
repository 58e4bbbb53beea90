/*
 * Renders a disabled button with an icon and checks that a press doesn't reach the caller, that
 * the fill is the one for disabled buttons, and that text and icon both keep the colour of their
 * type.
 */
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons'
import { fireEvent, render, screen } from '@testing-library/react-native'

import { Button } from './Button'

const icon = () => {
  // The icon font draws an icon as a text of one character, and the glyph map has its code point.
  const glyph = String.fromCodePoint(Number(MaterialCommunityIcons.glyphMap.delete))
  return screen.getByText(glyph, { includeHiddenElements: true })
}

test('a disabled button ignores presses and keeps the text colour of its type', async () => {
  const onPress = jest.fn()
  await render(
    <Button disabled leftIcon="delete" onPress={onPress} type="danger">
      Delete
    </Button>,
  )
  await fireEvent.press(screen.getByRole('button'))
  expect(onPress).not.toHaveBeenCalled()
  expect(screen.getByRole('button')).toHaveStyle({ backgroundColor: '#555555' })
  for (const part of [screen.getByText('Delete'), icon()]) expect(part).toHaveStyle({ color: '#121212' })
})
