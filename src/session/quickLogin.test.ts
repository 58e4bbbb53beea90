/*
 * Checks the ways back into a saved account: PIN, typed password, face and lasting token, and what
 * taking them away leaves behind. The tests start from a fresh signed-in session in `running` and
 * use doubles for the keystore, sensor, cookies, network and server. What they compare is spread
 * over several places that have to agree: the account in the list, the credentials in the keystore
 * and the kiosk setting in the account's store.
 */
import { biometricState } from '@/platform/biometrics/double'
import { storedCookies } from '@/platform/cookies/double'
import { refuseCredentials, storedCredentials } from '@/platform/credentials/double'
import { sentRequests } from '@/platform/http/double'
import { regainConnection } from '@/platform/network/double'
import { accountStorage } from '@/storage'

import { getProfileCredentialsFromKeychain, updateProfileCredentialsInKeychain } from './credentials'
import { anna, askedOperations, serve, startSignedIn } from './sessionForTests'

let running: Awaited<ReturnType<typeof startSignedIn>>

/**
 * Read anew at each call, since accounts change during a test. After a sign-out there is none, so
 * tests that need the id then take it beforehand.
 */
const currentAccount = () => running.accounts.currentAccount!
const credentials = () => getProfileCredentialsFromKeychain(currentAccount().id)

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  running = await startSignedIn()
})

afterEach(() => {
  running.stop()
  regainConnection()
})

test('a PIN signs in with the stored password, and only the right one', async () => {
  const { auth } = running
  // An empty text isn't four digits, so nothing is saved and the account stays as it was.
  expect(await auth.setupPinLogin(currentAccount(), '')).toBe(false)
  expect(await auth.setupPinLogin(currentAccount(), '0420')).toBe(true)
  expect(currentAccount()).toMatchObject({ type: 'pinLogin', pinEnabled: true })
  expect(await auth.pinUnlock(currentAccount(), '0421')).toBe(false)
  expect(await auth.pinUnlock(currentAccount(), '0420')).toBe(true)
  // An empty list means success with no steps left; a failed sign-in would give `false`.
  expect(await auth.loginWithStored(currentAccount())).toEqual([])
  expect((await credentials())?.pinCode).toBe('0420')
})

test.each([
  ['taking the PIN away', () => running.auth.disablePinLogin(currentAccount())],
  ['a full sign-out', () => running.auth.logout(true)],
])('after %s the account asks for its password, and kiosk mode is off', async (_, takeAway) => {
  const { auth, accounts, storage } = running
  await auth.setupPinLogin(currentAccount(), '0420')
  storage.openSettings?.setMultipleSettings({ account: { kioskMode: true } })
  // Store and id are held before `takeAway`, because a sign-out leaves neither a current account
  // nor an open store to ask.
  const accountStore = storage.storage
  const { id } = currentAccount()
  await takeAway()
  expect(accounts.getAccountById(id)).toMatchObject({ type: 'password', pinEnabled: false })
  // The password itself stays stored, but `passwordRequired` keeps it from being used unasked.
  expect(await getProfileCredentialsFromKeychain(id)).toMatchObject({
    passwordRequired: true,
    password: 'pool-1',
    pinCode: '',
  })
  expect(accountStore?.get('settings')?.kioskMode).toBe(false)
})

test('a PIN that the device has lost locks nobody in or out', async () => {
  const { auth, storage } = running
  await auth.setupPinLogin(currentAccount(), '0420')
  storage.openSettings?.setMultipleSettings({ account: { kioskMode: true } })
  // An empty keystore answers that nothing is there, which differs from one that fails. The PIN
  // can't be used any more, so taking it away succeeds and kiosk mode ends with it.
  storedCredentials.clear()
  expect(await auth.disablePinLogin(currentAccount())).toBe(true)
  expect(currentAccount()).toMatchObject({ type: 'password', pinEnabled: false })
  expect(storage.storage?.get('settings')?.kioskMode).toBe(false)
})

test('a keystore that fails for a moment takes no PIN away, and no kiosk', async () => {
  const { auth, storage } = running
  await auth.setupPinLogin(currentAccount(), '0420')
  storage.openSettings?.setMultipleSettings({ account: { kioskMode: true } })
  refuseCredentials()
  // A sign-in that can't read the keystore must not conclude that the PIN is gone.
  await auth.loginWithPassword('anna', 'pool-1', true)
  // False, and nothing is changed: the account still has its PIN once the keystore answers again.
  expect(await auth.disablePinLogin(currentAccount())).toBe(false)
  refuseCredentials(false)
  expect(currentAccount()).toMatchObject({ pinEnabled: true })
  expect(await auth.pinUnlock(currentAccount(), '0420')).toBe(true)
  expect(accountStorage(currentAccount().id).get('settings')?.kioskMode).toBe(true)
})

test('a sign-out leaves the PIN, but no session', async () => {
  const { auth, storage } = running
  await auth.setupPinLogin(currentAccount(), '0420')
  const { id } = currentAccount()
  expect(await auth.logout()).toBe(true)
  expect(askedOperations().at(-1)).toBe('logout')
  // The request still carries the token, so the stored one may be emptied no sooner than the
  // server has been told.
  expect(sentRequests.at(-1)?.headers['session-header']).toMatch('token-')
  expect([auth.isAuthed, running.user.user, running.accounts.currentAccount, storage.storage]).toEqual([
    false,
    null,
    null,
    null,
  ])
  // The PIN outlives the sign-out for the next unlock, while the session token is emptied.
  expect(await getProfileCredentialsFromKeychain(id)).toMatchObject({ pinCode: '0420', sessionToken: '' })
  expect(storedCookies.size).toBe(0)
})

test('a face signs in only where the device knows it', async () => {
  const { auth } = running
  expect(await auth.setupBiometricLogin(currentAccount())).toBe(false)
  // From here on the device reports a sensor; without a type, setup gives up before it prompts.
  biometricState.type = 'face'
  expect(await auth.setupBiometricLogin(currentAccount())).toBe(true)
  expect(currentAccount()).toMatchObject({ type: 'biometricLogin', biometricEnabled: true })
  expect(await auth.biometricLogin(currentAccount())).toEqual([])
  biometricState.recognises = false
  expect(await auth.biometricLogin(currentAccount())).toBe(false)
  // The prompt is built from the name that iOS uses for the sensor.
  expect(biometricState.prompts.at(-1)).toBe('Confirm Face ID')

  // A team knows the code of the tablet that it shares.
  biometricState.knowsDeviceCode = true
  // The face is still not recognised, but a sign-in lets the device code stand in for it.
  // `biometricsCheck` refuses the code, hence the `false` below.
  expect(await auth.biometricLogin(currentAccount())).toEqual([])
  expect(await auth.biometricsCheck(currentAccount())).toBe(false)
})

test.each([
  ['6.12.9', undefined],
  ['6.13', 'lasting'],
])('an account without a password gets a lasting token from a server of version %s: %s', async (buildNumber, token) => {
  // `registerDevice` would answer for both versions, so the absence of a token in the first case
  // comes from the app's own check of the version.
  serve({
    completeSSOLogin: () => anna,
    getApplicationDescriptionMobile: () => ({ buildNumber }),
    registerDevice: () => 'lasting',
  })
  await running.auth.loginWithSSO('cookie', { id: 1 }, true)
  await running.auth.setupPersistentToken('anna')
  // An empty token and none at all count as the same.
  expect((await credentials())?.persistentToken || undefined).toBe(token)
})

test('a device that a former app has registered keeps its name, or its next token would be for another one', async () => {
  serve({ persistentUserLogin: () => anna, registerDevice: () => 'newer' })
  const { auth } = running
  // The last argument is the device name under which the former app registered; it is kept as
  // `suppliedDeviceId`.
  await auth.persistentLogin('anna', 'old', 'lasting', 'former-device')
  auth.setIsAuthed(true)
  const { id } = currentAccount()
  await auth.logout()
  // The sign-out left no current account, so the saved one is chosen again before the password
  // sign-in.
  running.accounts.switchAccount(id)
  await auth.loginWithPassword('anna', 'pool-1', true)
  await auth.setupPersistentToken('anna')
  // A supplied device name goes before the one that would be derived from the username, also after
  // a sign-in by password.
  expect(sentRequests.at(-1)?.body).toMatchObject({ deviceId: 'former-device' })
  expect(await credentials()).toMatchObject({ persistentToken: 'newer', suppliedDeviceId: 'former-device' })
})

test('wrong PINs count together until a right one, and after five none is right for a while, which grows', async () => {
  const { auth } = running
  // The clock stands at 0 until a test step moves it, so pauses can be checked to the millisecond.
  // `nextTick` and `setImmediate` stay real, so that awaited work that uses them can go on.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'], now: 0 })
  await auth.setupPinLogin(currentAccount(), '0420')
  // Enters the PINs one after another, as each try must see the count left by the one before.
  // Gives the last answer and the pause that follows.
  const enter = async (...pins: string[]) => {
    const answers = []
    for (const pin of pins) answers.push(await auth.pinUnlock(currentAccount(), pin))
    return [answers.at(-1), await auth.pinPause(currentAccount())]
  }
  // Four wrong ones cause no pause, and the right one sets the count back to 0; otherwise the next
  // four would already reach the limit.
  expect(await enter('1', '2', '3', '4', '0420')).toEqual([true, 0])
  expect(await enter('1', '2', '3', '4')).toEqual([false, 0])
  expect(await enter('5')).toEqual([false, 60_000])
  jest.setSystemTime(59_999)
  // One millisecond is left of the minute. Both PINs are refused without being compared, so the
  // right one fails and the wrong one isn't counted.
  expect(await enter('0420', '6')).toEqual([false, 1])
  jest.setSystemTime(60_000)
  // The sixth wrong one in a row doubles the pause: 60,000 * 2 = 120,000.
  expect(await enter('7')).toEqual([false, 120_000])
  // A clock that is set back keeps nobody out for longer.
  jest.setSystemTime(-1_000_000)
  // By the clock alone 60,000 + 120,000 + 1,000,000 ms would be left; the result is capped at the
  // length of the pause.
  expect(await auth.pinPause(currentAccount())).toBe(120_000)
  // The last wrong PIN was at 60,000, so its pause of 120,000 ends exactly now.
  jest.setSystemTime(180_000)
  expect(await enter('0420')).toEqual([true, 0])

  // So do passwords that are typed without a connection.
  const type = (password: string) => auth.passwordUnlock(currentAccount(), { password, username: 'anna' })
  await enter('1', '2', '3', '4')
  // After four wrong PINs the wrong password is the fifth try and starts a minute's pause, in
  // which the right password is refused as well.
  expect([await type('pool-2'), await type('pool-1')]).toEqual([false, false])
  jest.setSystemTime(240_000)
  expect(await type('pool-1')).toBe(true)
  jest.useRealTimers()
})

test('two changes of credentials at once are both kept', async () => {
  const { id } = currentAccount()
  // Both start before either has finished. If each read the old credentials and wrote them back
  // whole, the later one would wipe out the other's change.
  await Promise.all([
    updateProfileCredentialsInKeychain(id, { pinCode: '0420' }),
    updateProfileCredentialsInKeychain(id, { persistentToken: 'lasting' }),
  ])
  expect(await credentials()).toMatchObject({ persistentToken: 'lasting', pinCode: '0420' })
})

test('changes of credentials keep what they do not name, also the password when the new one is empty', async () => {
  const before = await credentials()
  // The last argument is the password; an empty one leaves the stored one in place. The PIN's form
  // isn't checked at this level, but in `setupPinLogin`.
  expect(await updateProfileCredentialsInKeychain(currentAccount().id, { pinCode: '1' }, '')).toBe(true)
  expect(await credentials()).toEqual({ ...before, pinCode: '1' })
  expect(await updateProfileCredentialsInKeychain(1, { pinCode: '1' })).toBe(false)
})

test('an account that was not to be remembered can be kept for a PIN, and keeps its id and its entries', async () => {
  const { accounts, auth, storage } = running
  await auth.loginWithPassword('anna', 'pool-1', false)
  auth.setIsAuthed(true)
  const { id } = currentAccount()
  const accountStore = storage.storage?.id
  // Not remembered means that the account is current with type `session`, but isn't in the list of
  // saved ones.
  expect([currentAccount().type, accounts.accounts]).toEqual(['session', []])

  expect(await auth.keepAccount('pool-1')).toMatchObject({ id, active: true, type: 'password' })
  expect(accounts.accounts).toHaveLength(1)
  // Until something guards it, nobody else comes in by what is stored.
  expect(await credentials()).toMatchObject({ password: 'pool-1', passwordRequired: true })
  // Keeping the account neither signs the person out nor opens another store, so entries made
  // before stay within reach.
  expect([auth.isAuthed, storage.storage?.id]).toEqual([true, accountStore])

  // With no sensor the setup fails before it touches the account, which goes on asking for its
  // password.
  biometricState.type = null
  expect(await auth.setupBiometricLogin(currentAccount())).toBe(false)
  expect(currentAccount()).toMatchObject({ id, type: 'password' })
})
