/*
 * Checks which buttons a toast offers, and the timing of a toast that closes by itself, by a clock
 * that the test moves.
 */
import { act, render, screen } from '@testing-library/react-native'
import { AccessibilityInfo } from 'react-native'

import { Toastie } from './Toastie'
import { ToastieModal } from './ToastieModal'

const undo = { label: 'Undo', onPress: () => {} }

test.each([
  ['one button', [undo], 2],
  ['two buttons', [undo, { ...undo, label: 'Redo' }], 0],
])('a dismissable toast with %s', async (_, buttons, shown) => {
  await render(<Toastie buttons={buttons} dismissable title="Saved" type="success" />)
  expect(screen.queryAllByRole('button')).toHaveLength(shown)
})

test('a toast is spoken once and hides itself half a second after its duration, however often its screen is drawn', async () => {
  jest.useFakeTimers()
  const setVisible = jest.fn()
  const speak = jest.spyOn(AccessibilityInfo, 'announceForAccessibility')
  // Each drawing passes a new `setVisible` function, which must neither restart the timer nor
  // repeat the announcement.
  const toast = () => <ToastieModal duration={3000} setVisible={(to) => setVisible(to)} title="Saved" visible />
  await render(toast())
  await act(() => jest.advanceTimersByTime(2000))
  await screen.rerender(toast())
  // 2000 + 1499 is 3499, one millisecond short of the duration of 3000 and the slide of 500. A
  // timer restarted by the second drawing would still be far from its end.
  await act(() => jest.advanceTimersByTime(1499))
  expect(setVisible).not.toHaveBeenCalled()
  await act(() => jest.advanceTimersByTime(1))
  expect(setVisible).toHaveBeenCalledWith(false)
  expect(speak.mock.calls).toEqual([['Saved']])
  jest.useRealTimers()
})
