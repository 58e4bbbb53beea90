/*
 * Moves fake timers over the turn of an hour, first with the app in use and then with it in the
 * background.
 */
import { changeAppState } from '@/platform/lifecycle/double'

import { serve, startSignedIn } from './sessionForTests'

test('whoever stays signed in while summer time begins at the site knows its new offset within the hour', async () => {
  jest.useFakeTimers({ now: new Date(2027, 2, 28, 0, 30) })
  const { accounts, stop } = await startSignedIn()
  const offsetAfter = async (minutes: number) => {
    await jest.advanceTimersByTimeAsync(minutes * 60_000)
    return accounts.currentAccount?.timezoneOffset
  }
  serve({ getApplicationDescriptionMobile: () => ({ timezoneOffset: 3_600_000 }) })
  // From 0:30 these 20 minutes reach 0:50, still the same hour; the next 11 reach 1:01, and the
  // check asks.
  expect(await offsetAfter(20)).toBe(0)
  expect(await offsetAfter(11)).toBe(3_600_000)

  changeAppState('background')
  serve({ getApplicationDescriptionMobile: () => ({ timezoneOffset: 7_200_000 }) })
  expect(await offsetAfter(600)).toBe(3_600_000)
  changeAppState('active')
  // The change of state itself runs the check; no minute has to pass.
  expect(await offsetAfter(0)).toBe(7_200_000)
  stop()
})
