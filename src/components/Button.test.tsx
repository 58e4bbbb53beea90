import { fireEvent, render, screen } from '@testing-library/react-native'

import { Button } from './Button'

test('a disabled button ignores presses and keeps the text colour of its type', async () => {
  const onPress = jest.fn()
  await render(
    <Button disabled onPress={onPress} type="danger">
      Delete
    </Button>,
  )
  await fireEvent.press(screen.getByRole('button', { name: 'Delete' }))
  expect(onPress).not.toHaveBeenCalled()
  expect(screen.getByRole('button')).toHaveStyle({ backgroundColor: '#555555' })
  expect(screen.getByText('Delete')).toHaveStyle({ color: '#121212' })
})
