/*
 * Drives the search bar through its test ID and roles, and checks both the text it shows and what
 * it passes to its caller.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'

import { SearchBar } from './SearchBar'

const text = () => screen.getByTestId('search-bar').props['value']

test('the clear button comes with a text and empties it', async () => {
  const [handleClear, onChangeText] = [jest.fn(), jest.fn()]
  await render(<SearchBar handleClear={handleClear} onChangeText={onChangeText} />)
  expect(screen.queryByRole('button', { name: 'Clear' })).toBeNull()

  await fireEvent.changeText(screen.getByTestId('search-bar'), 'knee')
  expect(onChangeText).toHaveBeenCalledWith('knee')
  await fireEvent.press(screen.getByRole('button', { name: 'Clear' }))
  expect(handleClear).toHaveBeenCalledTimes(1)
  expect(text()).toBe('')
})

test("the caller's new text takes the place of what was typed", async () => {
  await render(<SearchBar value="knee" />)
  await fireEvent.changeText(screen.getByTestId('search-bar'), 'knees')
  // Only a `value` that differs from the last one given counts: "knee" to "ankle" drops the typed
  // "knees".
  await screen.rerender(<SearchBar value="ankle" />)
  expect(text()).toBe('ankle')
})
