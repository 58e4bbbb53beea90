/*
 * Checks the guard against double presses on a clock that stands still, so the whole 400
 * milliseconds remain.
 */
import { DOUBLE_PRESS, firstPress, noteTimeOfPress, restOfPress } from './firstPress'

afterEach(() => jest.useRealTimers())

test('a second press counts as one, unless the clock was set back between the two', () => {
  jest.useFakeTimers()
  const step = jest.fn()
  const press = firstPress(step)
  noteTimeOfPress()
  press()
  press()
  expect(step).toHaveBeenCalledTimes(1)
  expect(restOfPress()).toBe(DOUBLE_PRESS)

  // An hour back makes the time passed negative, which leaves no rest to wait for.
  jest.setSystemTime(Date.now() - 3_600_000)
  press()
  expect(step).toHaveBeenCalledTimes(2)
  expect(restOfPress()).toBe(0)
})
