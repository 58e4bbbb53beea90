/*
 * Checks that the script restarts only when the time zone has changed, a resting place is on top
 * and no unsaved work is held.
 */
import { navigationRef, unsavedWork } from '@/navigation'
import { device } from '@/platform/device/double'
import { changeAppState, script } from '@/platform/lifecycle/double'

import { followRegion } from './followRegion'

const show = (...names: string[]) =>
  jest
    .spyOn(navigationRef, 'getRootState')
    .mockReturnValue(Object({ routes: names.map((name) => ({ key: name, name })) }))

/**
 * Running the timers skips the wait between the return and the check.
 */
const returnToApp = () => {
  changeAppState('background')
  changeAppState('active')
  jest.runAllTimers()
}

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('after a flight the script starts anew, once nothing that was typed gets lost', () => {
  show('Tabs')
  followRegion()
  returnToApp()
  expect(script.restarts).toBe(0)

  device.timeZone = 'Asia/Tokyo'
  // FormView on top prevents the first restart, the held work the second.
  show('Tabs', 'FormView')
  returnToApp()
  show('Tabs')
  const save = unsavedWork.hold('form')
  returnToApp()
  expect(script.restarts).toBe(0)

  save()
  returnToApp()
  expect(script.restarts).toBe(1)
})
