/*
 * Steps the slider as a screen reader does, through its accessibility actions, and checks the
 * value it reports and the text it announces.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'

import { Slider } from './Slider'

const options = ['Low', 'Medium', 'High'].map((label, value) => ({ value, label }))
const turn = (actionName: string) =>
  fireEvent(screen.getByRole('adjustable'), 'accessibilityAction', { nativeEvent: { actionName } })

// A value that matches no option has the place -1, so an increment lands on 0. A step beyond the
// last option is held there and reports that option again. '1' matches the number 1.
test.each<[unknown, string, number, string]>([
  [undefined, 'increment', 0, ''],
  [0, 'increment', 1, 'Low'],
  ['1', 'decrement', 0, 'Medium'],
  [2, 'increment', 2, 'High'],
  ['No longer offered', 'increment', 0, 'No longer offered'],
])('from %p, a step of "%s" chooses option %p', async (value, step, chosen, text) => {
  const onChange = jest.fn()
  const { rerender } = await render(<Slider onChange={onChange} translatedOptions={options} value={value} />, {
    wrapper: GestureHandlerRootView,
  })
  expect(screen.getByRole('adjustable').props['aria-valuetext']).toBe(text)
  await turn(step)
  expect(onChange).toHaveBeenCalledWith(chosen)

  // The step above has already called it, which would fail the last check.
  onChange.mockClear()
  await rerender(<Slider readOnly onChange={onChange} translatedOptions={options} value={value} />)
  await turn(step)
  expect(onChange).not.toHaveBeenCalled()
})
