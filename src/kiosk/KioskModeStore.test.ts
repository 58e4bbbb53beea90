import type { SavedAccount } from '@/storage'

import { startKiosk } from './testKiosk'

const account = (guard: Partial<SavedAccount>): { currentAccount: SavedAccount } => ({
  currentAccount: { active: true, id: 7, type: 'password', url: 'https://club.com/rowing', username: 'anna', ...guard },
})

const PIN = 'asked for the PIN'
const STEP = 'step taken'

test.each<[string, Parameters<typeof startKiosk>[0], seen: string[], isStillKiosk: boolean]>([
  ['a PIN', { accounts: account({ pinEnabled: true }) }, [PIN], true],
  ['a PIN and a face', { accounts: account({ type: 'biometricLogin', pinEnabled: true }) }, [PIN], true],
  ['nothing', { accounts: account({}) }, [STEP], false],
  ['nothing, as it is an athlete’s own device', { user: { userTypeCheck: () => 'athlete' } }, [STEP], false],
])('a kiosk that is guarded by %s', (_, parts, seen, isStillKiosk) => {
  const { kiosk, stop } = startKiosk(parts)
  const happened: string[] = []
  kiosk.secureNavigation({ dispatch: () => happened.push(PIN) }, () => happened.push(STEP))
  expect(happened).toEqual(seen)
  expect(kiosk.isExpectedEntriesEnabled).toBe(isStillKiosk)
  stop()
})

test.each([true, false])('a kiosk that is guarded by a face: recognised is %s', async (isRecognised) => {
  const { auth } = startKiosk()
  const { kiosk, stop } = startKiosk({
    accounts: account({ type: 'biometricLogin' }),
    auth: { ...auth, biometricsCheck: async () => isRecognised },
  })
  const step = jest.fn()
  kiosk.secureNavigation({ dispatch() {} }, step)
  expect(step).not.toHaveBeenCalled()
  await Promise.resolve()
  await Promise.resolve()
  expect(step).toHaveBeenCalledTimes(isRecognised ? 1 : 0)
  expect(kiosk.isExpectedEntriesEnabled).toBe(true)
  stop()
})

test('at a kiosk the form is chosen first', () => {
  const { settings, stop } = startKiosk()
  expect(settings.settings.app.athleteSelectionFirst).toBe(false)
  stop()
})
