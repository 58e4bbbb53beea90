/*
 * Checks how secureNavigation guards the way out of a kiosk: by PIN, by biometrics, by a full
 * sign-in or not at all. A fake dispatch records which screen would open, and the step records
 * whether it was taken. The last tests cover a session that has ended and the order in which form
 * and athlete are chosen.
 */
import type { SavedAccount } from '@/storage'

import { startKiosk } from './kioskForTests'

type Given = Parameters<typeof startKiosk>[0]

const guardedBy = (guard: Partial<SavedAccount>): Given => ({
  accounts: {
    currentAccount: {
      active: true,
      id: 7,
      type: 'password',
      url: 'https://club.com/rowing',
      username: 'anna',
      ...guard,
    },
  },
})

const recognises = async () => true
const PIN = 'asked for the PIN'
const SIGN_IN = 'asked for the password'
const STEP = 'step taken'

// A PIN goes before biometrics when an account has both. A face that isn't recognised leads to
// nothing at first, neither the step nor a screen.
test.each<[string, Given, seen: string[], isStillKiosk: boolean]>([
  ['a PIN', guardedBy({ pinEnabled: true }), [PIN], true],
  ['a PIN and a face', guardedBy({ type: 'biometricLogin', pinEnabled: true }), [PIN], true],
  ['a face', { ...guardedBy({ biometricEnabled: true }), auth: { biometricsCheck: recognises } }, [STEP], true],
  ['the face of somebody else', guardedBy({ biometricEnabled: true }), [], true],
  ['nothing', guardedBy({}), [SIGN_IN], true],
  ["nothing, being an athlete's own", { user: { getRole: () => 'athlete' } }, [STEP], false],
])('a kiosk that is guarded by %s', async (_, given, seen, isStillKiosk) => {
  const { kiosk, stop } = startKiosk(given)
  const happened: string[] = []
  // Any screen other than the PIN's is noted as the sign-in.
  const dispatch = ({ payload }: object & { payload?: object }) =>
    happened.push(Object(payload).name === 'PIN' ? PIN : SIGN_IN)
  kiosk.secureNavigation({ dispatch }, () => happened.push(STEP))
  await jest.advanceTimersByTimeAsync(0)
  expect(happened).toEqual(seen)
  expect(kiosk.isKiosk).toBe(isStillKiosk)
  stop()
})

test('a coach whose face is not recognised three times can give the password', async () => {
  const { kiosk, stop } = startKiosk(guardedBy({ biometricEnabled: true }))
  const opened: unknown[] = []
  const dispatch = ({ payload }: object & { payload?: object }) => opened.push(payload)
  // The third failure opens the sign-in and sets the tally back to 0, so the fourth is a first one
  // again and opens nothing more.
  for (let tries = 0; tries < 4; tries++) {
    kiosk.secureNavigation({ dispatch }, () => opened.push(STEP))
    await jest.advanceTimersByTimeAsync(0)
  }
  expect(opened).toEqual([{ name: 'Login', params: { forgotPin: true } }])
  stop()
})

test('a kiosk stays one while its session has ended, and at its sign-in nobody is asked for the PIN first', () => {
  const { auth, kiosk, settings, stop } = startKiosk(guardedBy({ pinEnabled: true }))
  // Without an open account's settings, isKiosk goes by the saved account instead.
  settings.openAccount(null)
  Object.assign(auth, { isSignedIn: false })
  expect(kiosk.isKiosk).toBe(true)
  const step = jest.fn()
  kiosk.secureNavigation({ dispatch: () => {} }, step)
  expect(step).toHaveBeenCalled()
  stop()
})

test('at a kiosk the form is chosen first', () => {
  const { settings, stop } = startKiosk()
  expect(settings.settings.app.athleteSelectionFirst).toBe(false)
  stop()
})

// Applies to the tests above as well, since Jest registers the hooks of a file before it runs any
// test.
beforeEach(() => jest.useFakeTimers())
