/*
 * Holds the way back to its exact moment: absent after 14,999 milliseconds, there after one more.
 * It fails if `PATIENCE` is anything but 15 seconds.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { WayBack } from './WayBack'

test('a wait of 15 seconds offers the way back', async () => {
  jest.useFakeTimers()
  const goBack = jest.fn()
  await render(<WayBack onPress={goBack} />)
  await act(() => jest.advanceTimersByTime(14_999))
  expect(screen.queryByRole('button')).toBeNull()
  await act(() => jest.advanceTimersByTime(1))
  await fireEvent.press(screen.getByRole('button', { name: 'Go back' }))
  expect(goBack).toHaveBeenCalledTimes(1)
  jest.useRealTimers()
})
