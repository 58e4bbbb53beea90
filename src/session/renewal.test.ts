/*
 * Plays through what becomes of a session when the connection returns, for somebody at work and
 * for an app that the system has woken. Each test begins with Anna signed in, a PIN stored and the
 * connection gone. It then scripts the server's answers, brings the connection back, moves the
 * fake clock on and reads the flags of `auth` and `offline`. `serve` has to come before the time
 * that lets the renewal ask. `running` is shared by the tests and their helpers, and is replaced
 * before each test, once more in the background group.
 */
import { i18n } from '@/i18n'
import { unsavedWork } from '@/navigation'
import { refuseCredentials } from '@/platform/credentials/double'
import { device } from '@/platform/device'
import { sentRequests } from '@/platform/http/double'
import { changeAppState } from '@/platform/lifecycle/double'
import { loseConnection, regainConnection } from '@/platform/network/double'

import { getProfileCredentialsFromKeychain, updateProfileCredentialsInKeychain } from './credentials'
import { tellTimeZone } from './sessionEffects'
import { anna, askedOperations, serve, startSession, startSignedIn } from './sessionForTests'

let running: Awaited<ReturnType<typeof startSignedIn>>

/**
 * Moves the fake clock by one second and lets pending promises run in between. That is just enough
 * after a reconnect for the renewal to start and, with prompt answers, to finish.
 */
const settle = () => jest.advanceTimersByTimeAsync(1000)

/** Anna works on without a connection, and the session on the server ends meanwhile. */
beforeEach(async () => {
  i18n.startAnew()
  jest.useFakeTimers()
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  running = await startSignedIn()
  await running.auth.setupPinLogin(running.accounts.currentAccount!, '0420')
  await settle()
  loseConnection()
})

// The network double outlives a single test, so the connection is put back for the next one. The
// session is stopped first, so that this return is no longer meant for it.
afterEach(() => {
  running.stop()
  regainConnection()
  jest.useRealTimers()
})

/**
 * A function, not a value, because `running` is replaced and its flags change during a test. Both
 * can be false, when somebody has to sign in or finish a step, but no test expects both to be
 * true.
 */
const flags = () => ({ online: running.auth.isAuthed, offline: running.offline.isAuthedOffline })

test('work goes on offline, and with the connection comes a new session for the same account', async () => {
  const { accounts, offline } = running
  expect(flags()).toEqual({ online: false, offline: true })
  const account = accounts.currentAccount!
  await updateProfileCredentialsInKeychain(account.id, { passwordRequired: true })

  regainConnection()
  // One millisecond short of the second that passes before the renewal, so this pins down that the
  // session isn't renewed at once.
  await jest.advanceTimersByTimeAsync(999)
  expect(flags()).toEqual({ online: false, offline: true })
  await settle()
  expect(flags()).toEqual({ online: true, offline: false })
  // Whoever has opened the app without a connection lacks the names that the site gives to its forms.
  const asked = ['ping', 'isLoggedIn', 'getApplicationDescriptionMobile', 'loginUser', 'all']
  // The order follows `renew`: it asks first whether the old session holds, signs in with the
  // stored credentials only when it doesn't, and fetches the form names last. Comparing just the
  // tail leaves out the requests of the sign-in before the test.
  expect(askedOperations().slice(-asked.length)).toEqual(asked)
  // Signing in again must neither save a second entry for the account nor change the one there is.
  expect(accounts.accounts).toEqual([account])
  // `passwordRequired` was written just before the reconnect, and the PIN during the setup. A
  // renewal that stored fresh credentials over the old ones would lose them.
  expect(await getProfileCredentialsFromKeychain(account.id)).toMatchObject({ passwordRequired: true, pinCode: '0420' })
  // The user stays on the screen where they are writing.
  expect(offline.reconnectNavScreen).toBeNull()
})

test('a session that still holds is simply taken up again, also when the server writes ids as texts', async () => {
  // `isStillSignedIn` compares the ids with `===`, so both have to be of one type by then.
  // Otherwise a session that holds would count as ended, and `loginUser` would be asked.
  serve({ isLoggedIn: () => ({ user: { ...anna.user, id: String(anna.user.id) } }) })
  regainConnection()
  await settle()
  expect(flags()).toEqual({ online: true, offline: false })
  expect(askedOperations().slice(-2)).toEqual(['isLoggedIn', 'all'])

  loseConnection()
  regainConnection()
  await settle()
  // The second time nothing follows `isLoggedIn`: the form names are there in the right language
  // since the first renewal, so `all` isn't asked again.
  expect(askedOperations().at(-1)).toBe('isLoggedIn')
})

test('whoever has opened the app without a connection after a flight has the days of the new place on the server, too', async () => {
  const stop = tellTimeZone(running)
  const place = jest.replaceProperty(device, 'timeZone', 'Asia/Tokyo')
  regainConnection()
  await settle()
  expect(sentRequests.at(-1)).toMatchObject({ body: { newTimezone: 'Asia/Tokyo' } })
  place.restore()
  stop()
})

const terms = { type: 'termsdocumentloginaction', value: { documentId: 1, username: 'anna' } }
const code = { type: 'multifactorauthenticationloginaction', value: { channel: 0 } }

test('nothing that the server asks is answered without the person: its screen opens, and nobody is signed in before', async () => {
  serve({ loginUser: () => ({ ...anna, loginActions: [terms, code] }) })
  regainConnection()
  await settle()
  // Neither flag is left: `renew` sets `isAuthed` to `isComplete`, which is false with two steps
  // open, and ends the offline work in the same action.
  expect(flags()).toEqual({ online: false, offline: false })
  expect(running.auth.loginActions).toEqual([terms, code])
  expect(running.offline.reconnectNavScreen).toBe('AuthLoading')
  expect(askedOperations()).not.toContain('acceptTermsDocument')

  running.offline.setReconnectNavScreen(null)
  serve({ isLoggedIn: () => anna })
  // With steps left and no offline work, `renewUserLogin` takes it that somebody is signing in by
  // hand and returns false at once. The valid session that the server would now report therefore
  // can't carry anyone past the terms and the code.
  expect(await running.auth.renewUserLogin()).toBe(false)
  expect(flags()).toEqual({ online: false, offline: false })
  expect(running.offline.reconnectNavScreen).toBeNull()
})

test('at a kiosk a step that the server still wants waits for the coach to sign in', async () => {
  running.storage.openSettings?.setMultipleSettings({ account: { kioskMode: true } })
  serve({ loginUser: () => ({ ...anna, loginActions: [{ type: 'passwordexpiryloginaction', value: {} }] }) })
  regainConnection()
  await settle()
  expect(flags()).toEqual({ online: false, offline: false })
  // Away from a kiosk the steps stay for the next screen to open. Here `renew` takes the way
  // through `requireSignIn`, so none are left for an athlete to see.
  expect(running.auth.loginActions).toBeNull()
  expect(running.offline.reconnectNavScreen).toBe('LastLogin')
})

const signIns = () => askedOperations().filter((name) => name === 'loginUser').length

test('a renewal that fails or gets no answer leaves the user at work, says so, and begins again after growing pauses', async () => {
  const answers = [() => Promise.reject(new Error('lost again')), () => new Promise(() => {}), () => anna]
  // The sign-in of the setup counts as 1 and the running request is counted already, so the first
  // renewal sees 2 and takes `answers[0]`, which rejects. The second never gets an answer, and the
  // third gets Anna.
  serve({ loginUser: () => answers[signIns() - 2]?.() })
  expect(running.offline.trouble).toBe('offline')
  regainConnection()
  await settle()
  expect(flags()).toEqual({ online: false, offline: true })
  expect(running.offline.trouble).toBe('signedOut')

  await jest.advanceTimersByTimeAsync(2000)
  expect(signIns()).toBe(3)
  // The second attempt is given up after 15 seconds without an answer, and then a pause of 4
  // seconds follows, twice the first one. After 3999 ms of it the count is still 3, and one more
  // millisecond starts the third renewal.
  await jest.advanceTimersByTimeAsync(15_000 + 3999)
  expect(signIns()).toBe(3)
  await jest.advanceTimersByTimeAsync(1)
  expect(flags()).toEqual({ online: true, offline: false })
  expect(running.offline.trouble).toBeNull()
})

test('whoever opens the app while a slow server renews their session is told of no failure', async () => {
  const answer = Promise.withResolvers()
  serve({ loginUser: () => answer.promise })
  regainConnection()
  await settle()
  // Coming back to the app asks for a renewal while one is under way. `renewUserLogin` hands out
  // the promise it already has, so the slow request is neither repeated nor reported as failed.
  changeAppState('background')
  changeAppState('active')
  await jest.advanceTimersByTimeAsync(3000)
  expect(running.offline.trouble).toBe('connecting')
  answer.resolve(anna)
  await settle()
  expect(flags()).toEqual({ online: true, offline: false })
})

test('a keystore that fails for a moment sends nobody away from their work', async () => {
  // An error of the keystore has to reach `begin` as an error, which leaves the user at work. If
  // it looked like missing credentials, `renew` would go on to `requireSignIn`.
  refuseCredentials()
  regainConnection()
  await settle()
  expect([flags(), running.offline.reconnectNavScreen]).toEqual([{ online: false, offline: true }, null])
  refuseCredentials(false)
  await jest.advanceTimersByTimeAsync(2000)
  expect(flags()).toEqual({ online: true, offline: false })
})

test('a renewal that broke off between its requests is taken up when the app is opened again', async () => {
  const loginUser = () => ({ ...anna, loginActions: [code] })
  serve({
    // Breaks the renewal after `isLoggedIn` and before `loginUser`, so no step is known yet and
    // the user stays at work offline.
    getApplicationDescriptionMobile: () => {
      throw new Error('lost again')
    },
    loginUser,
  })
  regainConnection()
  await settle()
  expect(flags()).toEqual({ online: false, offline: true })

  serve({ loginUser })
  changeAppState('active')
  await settle()
  expect(flags()).toEqual({ online: false, offline: false })
  expect(running.auth.loginActions).toEqual([code])
  expect(running.offline.reconnectNavScreen).toBe('AuthLoading')
})

/**
 * A refusal that `isCredentialRefusal` recognises, so `enterWithStored` turns it into false and
 * the user has to sign in. Other errors are thrown on and lead to another attempt.
 */
const refusal = {
  __is_rpc_exception__: true,
  type: 'LoginException',
  value: { detailMessage: 'Username or password incorrect' },
}

test('at a kiosk whose coach has a new password, an athlete finishes first what they are writing', async () => {
  running.storage.openSettings?.setMultipleSettings({ account: { kioskMode: true } })
  // `hold` marks work as unsaved until the function it returns is called. Until then `renew` waits
  // in `whenGone`, with the offline work still open.
  const finish = unsavedWork.hold('form')
  serve({ loginUser: () => refusal })
  regainConnection()
  await settle()
  expect(flags()).toEqual({ online: false, offline: true })
  // The coach may come by and sign in.
  expect(running.offline.trouble).toBe('signedOut')
  finish()
  await settle()
  expect(flags()).toEqual({ online: false, offline: false })
  expect(running.offline.reconnectNavScreen).toBe('LastLogin')
})

test.each([
  ['whose password is another one by now', true, 'LastLogin'],
  ['who is not remembered', false, 'Login'],
])('somebody %s is asked to sign in again', async (_, rememberMe, screen) => {
  const { accounts, auth, offline, storage } = running
  // Signing in with a password needs the connection, so the session is first renewed, then
  // replaced by one with the `rememberMe` of the case, and only then cut off.
  regainConnection()
  await settle()
  await auth.loginWithPassword('anna', 'pool-1', rememberMe)
  auth.setIsAuthed(true)
  const account = accounts.currentAccount
  loseConnection()

  serve({ loginUser: () => refusal })
  regainConnection()
  await settle()
  expect(flags()).toEqual({ online: false, offline: false })
  expect(offline.reconnectNavScreen).toBe(screen)
  // The user's storage is closed, but the account stays the current one, so that the sign-in
  // screen still knows whom to ask.
  expect([accounts.currentAccount?.id, storage.storage]).toEqual([account?.id, null])
})

test('a renewal waits for whoever signs in by hand, and comes after them when they fail', async () => {
  const answer = Promise.withResolvers()
  serve({ loginUserAndRegisterIfNecessary: () => answer.promise })
  regainConnection()
  // Half a second is less than the pause before the renewal, so the sign-in by hand begins first.
  await jest.advanceTimersByTimeAsync(500)
  const before = signIns()
  const signIn = running.auth.loginWithMagicLink('demo.example.com', 'northside', 'link')
  await jest.advanceTimersByTimeAsync(60_000)
  // Even a minute later nothing has been asked, because `renewUserLogin` returns false while an
  // attempt by hand is open.
  expect(signIns()).toBe(before)
  answer.resolve(null)
  expect(await signIn).toBe(false)
  await settle()
  expect(flags()).toEqual({ online: true, offline: false })
})

test('a sign-out during the renewal holds', async () => {
  const answer = Promise.withResolvers()
  serve({ isLoggedIn: () => answer.promise })
  regainConnection()
  await settle()
  await running.auth.logout()
  // The server confirms the session only after the sign-out. `isWanted` is checked again after
  // each wait in `renew`, so the late answer changes nothing.
  answer.resolve(anna)
  await settle()
  expect(flags()).toEqual({ online: false, offline: false })
})

test('another account that becomes current takes nothing over from the signed-in user', () => {
  const { accounts, storage, user } = running
  accounts.addAccount({ ...accounts.currentAccount!, id: 2, username: 'ben' })
  expect(accounts.currentAccount?.username).toBe('ben')
  expect([flags().offline, user.user, storage.storage]).toEqual([false, null, null])
})

/**
 * Keeps apart what the flags above don't: an app may hold a session for its background work while
 * no person counts as signed in.
 */
const opened = () => ({ session: running.auth.isAuthed, person: running.auth.isSignedIn })

describe('woken in the background, with nobody at work', () => {
  /** The app was ended, and the system starts it again. */
  beforeEach(() => {
    // The outer setup has run already, so the device knows the account and its credentials.
    // `keepsDevice` carries them into the new start, while the state in memory begins afresh.
    running.stop()
    regainConnection()
    running = startSession({ keepsDevice: true })
  })

  test('the app gets a session, also when its connection comes and goes, but only the person gets in', async () => {
    const { accounts, auth, storage } = running
    expect(await auth.renewUserLogin()).toBe(true)
    expect(opened()).toEqual({ session: true, person: false })
    expect(storage.storage).not.toBeNull()

    loseConnection()
    await settle()
    regainConnection()
    await settle()
    expect(opened()).toEqual({ session: true, person: false })

    // An empty list means that no steps are left. The sign-in by hand takes the place of the
    // background session, and `setIsAuthed(true)`, called here in place of the screen, lets the
    // person in.
    expect(await auth.loginWithStored(accounts.currentAccount!)).toEqual([])
    expect(opened()).toEqual({ session: false, person: false })
    auth.setIsAuthed(true)
    expect(opened()).toEqual({ session: true, person: true })
  })

  test('what the server wants of the person waits for their sign-in', async () => {
    serve({ loginUser: () => ({ ...anna, loginActions: [code] }) })
    expect(await running.auth.renewUserLogin()).toBe(false)
    // Nobody is at work, so `renew` forgets the user with the steps it has found and opens no
    // screen. The saved account remains for the sign-in to come.
    expect([running.auth.loginActions, running.offline.reconnectNavScreen]).toEqual([null, null])
    expect(running.accounts.currentAccount?.username).toBe('anna')
  })

  test('whoever signs in meanwhile stays signed in', async () => {
    const answer = Promise.withResolvers()
    serve({ isLoggedIn: () => answer.promise })
    const renewal = running.auth.renewUserLogin()
    await running.auth.loginWithStored(running.accounts.currentAccount!)
    running.auth.setIsAuthed(true)
    // The answer says that the old session is gone, but by now `isWanted` is false. `renew` stops
    // before it sends the stored credentials and leaves the new session alone.
    answer.resolve(null)
    expect(await renewal).toBe(false)
    expect(opened()).toEqual({ session: true, person: true })
  })
})
