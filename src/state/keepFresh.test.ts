/*
 * Takes one `look` on a fake clock through short and long absences, midnight and a restart, and
 * counts the calls of `ask`.
 */
import { changeAppState } from '@/platform/lifecycle/double'

import { keepFresh } from './keepFresh'

const minutes = (count: number) => jest.advanceTimersByTime(count * 60_000)

beforeEach(() => jest.useFakeTimers({ now: new Date(2027, 0, 20, 20) }))

test('what the server has said is asked for again after a while away, and with each new day', () => {
  const ask = jest.fn()
  const look = { time: Date.now() }
  const stop = keepFresh(ask, look)
  changeAppState('background')
  minutes(3)
  changeAppState('active')
  // Nothing is old on a screen that somebody reads.
  minutes(60)
  expect(ask).toHaveBeenCalledTimes(0)

  changeAppState('background')
  minutes(30)
  expect(ask).toHaveBeenCalledTimes(0)
  changeAppState('active')
  expect(ask).toHaveBeenCalledTimes(1)
  // From 21:33 to 1:33 a check runs every minute, and only the one at midnight finds a new day.
  minutes(4 * 60)
  expect(ask).toHaveBeenCalledTimes(2)

  stop()
  minutes(10)
  expect(ask).toHaveBeenCalledTimes(2)
  keepFresh(ask, look)()
  expect(ask).toHaveBeenCalledTimes(3)
})
