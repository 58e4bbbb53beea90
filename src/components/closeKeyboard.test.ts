/*
 * Checks that waiting for the keyboard has an end of its own.
 */
import { KeyboardController } from 'react-native-keyboard-controller'

import { closeKeyboard } from './closeKeyboard'

test('closing the keyboard ends when it has gone, also where it never tells', async () => {
  jest.useFakeTimers()
  jest.mocked(KeyboardController.isVisible).mockReturnValue(true)
  // This promise never settles, so only the time limit of 1000 milliseconds can end the wait: not
  // after 300, but by 1300.
  jest.mocked(KeyboardController.dismiss).mockReturnValue(new Promise(() => {}))
  const onClosed = jest.fn()
  const closing = closeKeyboard().then(onClosed)
  await jest.advanceTimersByTimeAsync(300)
  expect(onClosed).not.toHaveBeenCalled()
  await jest.advanceTimersByTimeAsync(1000)
  await closing
})
