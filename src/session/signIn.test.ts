/*
 * Takes the sign-in along its ways: password, link, OAuth, single sign-on, PIN, stored credentials
 * and the offline copy. A login gives the steps that are still to be done, or false when it lets
 * nobody in, and only `setIsAuthed(true)` then opens the session; tests leave that call out where
 * somebody is to stay halfway. Each test begins on a fresh device with a site that admits Anna. It
 * calls `serve` again to change the site's mind, and `startSession` with `keepsDevice` to start
 * the app again.
 */
import { waitFor } from '@testing-library/react-native'

import { isOutage, kelvoraAPI } from '@/api'
import { storedCookies } from '@/platform/cookies/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { storedTexts } from '@/platform/key-value/double'

import { accountStorage, type SavedAccount } from '@/storage'
import { waitingEntry } from '@/storage/entryForTests'

import type { Auth } from './Auth'
import { getProfileCredentialsFromKeychain } from './credentials'
import { anna, askedOperations, serve, startSession } from './sessionForTests'
import { connectBeside } from './siteConnection'

/**
 * The whole `user` is replaced, so Ben has no language, but he shares Anna's permissions.
 */
const ben = { ...anna, user: { id: 8, username: 'ben' } }

let running: ReturnType<typeof startSession>

beforeEach(() => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  serve()
  running = startSession()
})

// The session stops first, so that the returning connection can't start a renewal in it. The
// network double is shared, and a test that lost the connection would leave the next one offline.
afterEach(() => {
  running.stop()
  regainConnection()
})

const credentialsOfCurrent = () => getProfileCredentialsFromKeychain(running.accounts.currentAccount?.id)

test('a remembered sign-in saves the account, and its secrets only among the credentials', async () => {
  const { accounts, auth, user } = running
  expect(await auth.loginWithPassword('anna', 'pool-1', true)).toEqual([])

  expect(askedOperations()).toEqual(['getApplicationDescriptionMobile', 'loginUser'])
  expect(user.user?.id).toBe(7)
  // The user is known by now, but the session opens only with `setIsAuthed(true)`.
  expect(auth.isAuthed).toBe(false)
  expect(accounts.accounts).toEqual([accounts.currentAccount])
  expect(accounts.currentAccount).toMatchObject({
    type: 'password',
    active: true,
    url: 'https://demo.example.com/northside',
    username: 'anna',
    applicationName: 'North Side',
    kelvoraVersion: '2025.1.0',
  })
  // Compared as a whole, so a further field among the credentials, such as a PIN, would fail here.
  expect(await credentialsOfCurrent()).toEqual({
    url: 'https://demo.example.com/northside',
    username: 'anna',
    sessionToken: kelvoraAPI.sessionToken,
    password: 'pool-1',
    // Until its user has chosen a PIN or a fingerprint nothing else keeps others out.
    passwordRequired: true,
  })
  expect(storedCookies.get('https://demo.example.com')).toEqual({ JSESSIONID: kelvoraAPI.sessionToken })
  // Joins the texts of every store into one, so a single pattern finds the password or any token
  // from `serve`, wherever it was written. The credentials have a double of their own and aren't
  // among them.
  const stored = [...storedTexts.values()].flatMap((texts) => Array.from(texts.values())).join()
  expect(stored).not.toMatch(/pool-1|token-/)
})

// Signs in three times: remembered, not remembered, remembered again. The list of accounts and the
// credentials follow the choice each time, while the id has to stay, because the store of the
// entries is opened by it.
test('somebody who is not remembered any more leaves no password, and keeps the same store for their entries', async () => {
  const { accounts, auth } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  const id = accounts.currentAccount?.id
  await auth.logout()
  await auth.loginWithPassword('anna', 'pool-1')

  // The account is current without being in the list, so code that looks for it only there won't
  // find it.
  expect(accounts.accounts).toEqual([])
  expect(accounts.currentAccount).toMatchObject({ id, type: 'session' })
  expect(await credentialsOfCurrent()).toBeNull()
  await auth.logout()
  await auth.loginWithPassword('anna', 'pool-1', true)
  expect(accounts.currentAccount?.id).toBe(id)
})

// The session is never opened here, so the store holds just the two keys that the test writes.
// Each further start keeps the device and clears up once.
test('what is left of somebody who was not to be remembered goes at the next start, once nothing waits', async () => {
  await running.auth.loginWithPassword('anna', 'pool-1')
  const storage = accountStorage(Number(running.accounts.currentAccount?.id))
  storage.set('missedHealthSync', 1)
  // Nobody can read it, so it may be an entry that she had begun.
  storage.set('unfinished/1', Object({}))
  await startSession({ keepsDevice: true }).auth.forgetUnsaved()
  // One unfinished entry holds back the whole store, the other key included.
  expect(storage.keys()).toHaveLength(2)
  storage.remove('unfinished/1')
  await startSession({ keepsDevice: true }).auth.forgetUnsaved()
  expect(storage.keys()).toEqual([])
})

// The list is damaged in two ways: without its last 30 characters it can't be parsed, and with
// `undefined` its key is deleted. In both cases the account's own store and credentials are all
// that still tells of Anna.
test.each([
  ['is cut off', (list: string) => list.slice(0, -30)],
  ['is lost', () => undefined],
])('no saved account goes when the list of them %s', async (_, damage) => {
  const { accounts, auth } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  const { id } = accounts.currentAccount!
  const texts = storedTexts.get('default')!
  const damaged = damage(texts.get('accounts')!)
  if (damaged === undefined) texts.delete('accounts')
  else texts.set('accounts', damaged)

  // Somebody else signs in before the next start, and the list is written anew.
  for (const comes of [false, true, false]) {
    // The first start meets the damaged list, the second lets Ben in, and the third clears up by a
    // list that names him but not Anna. That last one is the hardest case: a list that reads well
    // isn't proof that it is complete.
    const next = startSession({ keepsDevice: true })
    await next.auth.forgetUnsaved()
    serve({ loginUser: () => ben })
    if (comes) await next.auth.loginWithPassword('ben', 'pool-1', true)
    next.stop()
  }
  // Read by the id from before the damage, since the list can't lead there any more.
  expect(accountStorage(id).get('settings')?.offlineUser?.user.id).toBe(anna.user.id)
  expect(await getProfileCredentialsFromKeychain(id)).toMatchObject({ password: 'pool-1' })
})

// Both sign-ins wait for the same promise. The one by stored credentials has to give up within 15
// seconds with an error that counts as an outage; the typed one is still waiting after another 60
// seconds and takes the answer.
test('nobody waits long for a silent server whom the device knows, and whoever typed a new password waits on', async () => {
  jest.useFakeTimers()
  const { accounts, auth } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  const account = accounts.currentAccount!
  await auth.requireSignIn()
  const answer = Promise.withResolvers()
  serve({ loginUser: () => answer.promise })

  const ends: unknown[] = []
  // The rejection is caught at once and noted, so the test can see after 15 seconds whether it has
  // come, without waiting for it.
  const known = auth.loginWithStored(account).catch((error: unknown) => ends.push(isOutage(error)))
  await jest.advanceTimersByTimeAsync(15_000)
  expect(ends).toEqual([true])
  await known
  // `isKnownHere` says no, so there is nothing on the device to fall back on, and giving up early
  // would gain nothing.
  const typed = auth.loginWithPassword('anna', 'pool-2', true, { isKnownHere: async () => false })
  await jest.advanceTimersByTimeAsync(60_000)
  answer.resolve(anna)
  expect(await typed).toEqual([])
  jest.useRealTimers()
})

// Anna's offline copy is open when Ben's account becomes current, with no sign-out between. If her
// store stayed open until Ben is in, his user would be written over hers.
test('whoever chooses their account while another one is still open writes nothing into that', async () => {
  const { accounts, auth } = running
  const enter = async (username: string) => {
    await auth.loginWithPassword(username, 'pool-1', true)
    auth.setIsAuthed(true)
    return accounts.currentAccount!
  }
  const annas = await enter('anna')
  await auth.requireSignIn()
  serve({ loginUser: () => ben })
  const bens = await enter('ben')
  await auth.requireSignIn()

  const stored = await getProfileCredentialsFromKeychain(annas.id)
  await auth.offlineLoginWithPassword('anna', 'pool-1', annas, stored!)
  accounts.switchAccount(bens.id)
  await enter('ben')
  expect(accountStorage(annas.id).get('settings')?.offlineUser?.user.id).toBe(anna.user.id)
})

// The same sign-out with an entry that the server has and with one that it lacks.
test.each([
  ['nothing', true],
  ['what the server lacks', false],
])('somebody who is not remembered leaves %s when they sign out', async (_, synced) => {
  const { accounts, auth, storage } = running
  await auth.loginWithPassword('anna', 'pool-1')
  auth.setIsAuthed(true)
  const { id } = accounts.currentAccount!
  storage.openSettings?.setMultipleSettings({ account: { activeWidgets: ['reports'] } })
  storage.storage?.set('entry/5', { ...waitingEntry, data: '', id: 5, synced })
  await auth.leave()
  // An entry that isn't synced keeps the settings beside it, so two keys are left; a synced one
  // goes together with them.
  expect(accountStorage(id).keys()).toHaveLength(synced ? 0 : 2)
})

/**
 * Each row holds a way to sign in, the type that the account is saved with, and the part of the
 * credentials that a later sign-in needs. A new way needs its operation in the answers of the test
 * below as well.
 */
const ROADS: [string, (auth: Auth) => Promise<unknown>, type: string, credentials: object][] = [
  [
    'a link',
    (auth) => auth.loginWithMagicLink('demo.example.com', 'northside', 'link'),
    'password',
    { password: 'link' },
  ],
  [
    'OAuth',
    (auth) => auth.loginWithOAuth('demo.example.com', 'northside', 'code', 'a%2Bb'),
    'oAuth',
    { password: 'code', persistentToken: '' },
  ],
  [
    'single sign-on',
    (auth) => auth.loginWithSSO('cookie', { id: 1 }, true),
    'SSO',
    { password: 'cookie', passwordRequired: true },
  ],
  [
    'single sign-on of newer servers',
    (auth) => auth.newLoginWithSSO('cookie', { id: 1 }, true),
    'SSO',
    { password: 'cookie', passwordRequired: true },
  ],
  [
    'a former app',
    (auth) => auth.persistentLogin('anna', 'old', 'lasting', 'former-device'),
    'persistent',
    { persistentToken: 'lasting', sessionToken: 'old', suppliedDeviceId: 'former-device' },
  ],
]

test.each(ROADS)('signing in by %s saves an account that can sign in again', async (_, signIn, type, credentials) => {
  const loginActions = [{ type: 'mfasetuploginaction' }]
  // The steps come with the answer to most logins, but `isLoggedIn` answers without them here, so
  // a way that relies on it has to ask `getLoginActions`.
  const result = { ...anna, loginActions }
  serve({
    completeSSOLogin: () => result,
    getLoginActions: () => loginActions,
    isLoggedIn: () => anna,
    loginUserAndRegisterIfNecessary: () => result,
    // The state arrives as `a%2Bb` and has to be sent decoded, as `a+b`; with any other state the
    // site lets nobody in.
    oauthLoginUser: ({ body }) => (JSON.stringify(body).includes('"state":"a+b"') ? result : null),
    persistentUserLogin: () => result,
  })
  expect(await signIn(running.auth)).toEqual(loginActions)
  expect(running.auth.loginActions).toEqual(loginActions)
  expect(running.accounts.currentAccount).toMatchObject({ type, username: 'anna' })
  expect(await credentialsOfCurrent()).toMatchObject(credentials)
  expect(storedCookies.get('https://demo.example.com')).toEqual({ JSESSIONID: kelvoraAPI.sessionToken })
})

// Without a typed password each link is stored as the password too, so `second` takes the place of
// `first`. Once `pool-1` has been typed, a third link must leave it alone.
test('a link leaves the password that is stored, which signs in more than once', async () => {
  serve({ loginUserAndRegisterIfNecessary: () => anna })
  const { auth } = running
  const follow = (token: string) => auth.loginWithMagicLink('demo.example.com', 'northside', token)
  await follow('first')
  await follow('second')
  expect(await credentialsOfCurrent()).toMatchObject({ linkToken: 'second', password: 'second' })
  await auth.loginWithPassword('anna', 'pool-1', true)
  await follow('third')
  expect(await credentialsOfCurrent()).toMatchObject({ password: 'pool-1' })
})

// The server takes a link once, so the second attempt gets null for it. It can succeed only with
// the answer to the first request, which was abandoned but is still on its way.
test('a link that is followed again takes the slow answer that nobody had waited for', async () => {
  const { auth } = running
  const answer = Promise.withResolvers()
  const follow = () => auth.loginWithMagicLink('demo.example.com', 'northside', 'link')
  serve({ loginUserAndRegisterIfNecessary: () => answer.promise })
  const first = follow()
  // The answer is looked up when a request arrives. If the site changed before that, the first
  // request would get null as well.
  await waitFor(() => expect(askedOperations()).toContain('loginUserAndRegisterIfNecessary'))
  auth.abandonSignIn()
  serve({ loginUserAndRegisterIfNecessary: () => null })
  const second = follow()
  answer.resolve(anna)
  // The abandoned attempt lets nobody in, even though its own request brought the answer; the
  // second one gets the empty list of steps.
  expect([await first, await second]).toEqual([false, []])
  // Once somebody is in, only the server says what it is worth.
  expect(await follow()).toBe(false)
})

// Restarts twice on the same device, first with a step left and then with none. `loginUser` gives
// null meanwhile, so only the open session can bring Anna back.
test('the session that a link has begun goes on when the app was ended, as long as the server has it', async () => {
  const steps = [{ type: 'mfasetuploginaction' }]
  serve({ loginUserAndRegisterIfNecessary: () => ({ ...anna, loginActions: steps }) })
  await running.auth.loginWithMagicLink('demo.example.com', 'northside', 'link')
  const comeBack = async (left: object[]) => {
    // Taken before the restart: the site then knows just this token, so the new run has to send
    // the one that the old run got last.
    const session = kelvoraAPI.sessionToken
    running.stop()
    running = startSession({ keepsDevice: true })
    serve({
      getLoginActions: () => left,
      isLoggedIn: ({ headers }) => (headers['session-header'] === session ? anna : null),
      loggedInUser: () => anna,
      loginUser: () => null,
    })
    return running.auth.loginWithStored(running.accounts.currentAccount!)
  }
  expect(await comeBack(steps)).toEqual(steps)
  // Nothing else asks for the permissions while somebody is at work.
  expect(await comeBack([])).toEqual([])
  expect(running.user.permissions).toEqual(anna.permissions)

  // `loginUser` would admit Anna again by default, so the refusal below shows that the link isn't
  // tried as a password when the session has ended.
  serve({ isLoggedIn: () => null })
  await expect(running.auth.loginWithStored(running.accounts.currentAccount!)).rejects.toMatchObject({
    subType: 'IncorrectUsernamePasswordException',
  })
  // Five wrong passwords lock the account.
  expect(askedOperations()).not.toContain('loginUser')
})

// Stepping back at an open step must leave the session on the server, because the link can't be
// used again. Once Anna is in, the same link opens nothing.
test('whoever steps back before they were in goes on by the same link, and nobody after that', async () => {
  const { auth } = running
  const result = { ...anna, loginActions: [{ type: 'mfasetuploginaction' }] }
  const follow = () => auth.loginWithMagicLink('demo.example.com', 'northside', 'link')
  serve({ loginUserAndRegisterIfNecessary: () => result })
  await follow()
  await auth.logout()
  serve({
    getLoginActions: () => result.loginActions,
    // Evaluated with each request: had the `logout` above been sent to the server, the session
    // would be gone and the second `follow` would fail.
    isLoggedIn: () => (askedOperations().includes('logout') ? null : anna),
    loginUserAndRegisterIfNecessary: () => null,
  })
  expect(await follow()).toEqual(result.loginActions)
  auth.setIsAuthed(true)
  expect(await follow()).toBe(false)
})

test('two people whom the server does not name have two accounts, also where one was to be renewed', async () => {
  const { accounts, auth } = running
  // An account is called by the time at which it is made.
  let time = Date.now()
  // Each reading gives a later millisecond. With the real clock two accounts made at once could
  // get the same id, and the test would pass or fail by chance.
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => time++)
  const signIn = async (userId: number, account: { id: number }) => {
    serve({ getLoginActions: () => [], isLoggedIn: () => ({ user: { id: userId } }) })
    await auth.newLoginWithSSO('cookie', account, true)
    return accounts.currentAccount!
  }
  const first = await signIn(7, { id: 1 })
  // User 8 comes back for the account of user 7 and must not take it over, so a second one is
  // made.
  expect(await signIn(8, first)).not.toMatchObject({ id: first.id })
  // User 7 finds the first account again although the answer has no username; the user's id is
  // what tells the two apart.
  expect(await signIn(7, first)).toMatchObject({ id: first.id, username: ' ' })
  expect(accounts.accounts).toHaveLength(2)
  clock.mockRestore()
})

/** Whoever signs in now, in whatever way. */
const admit = (result: typeof anna) =>
  serve({
    completeSSOLogin: () => result,
    isLoggedIn: () => result,
    loginUser: () => result,
    oauthLoginUser: () => result,
  })

type Regain = (auth: Auth, regained: SavedAccount) => Promise<unknown>

test.each<[string, Regain]>([
  ['a password', (auth, regained) => auth.loginWithPassword('anna', 'pool-1', true, { regained })],
  ['single sign-on', (auth, regained) => auth.loginWithSSO('cookie', regained, true, regained)],
  [
    'OAuth',
    async (auth, regained) => {
      // `loginWithOAuth` isn't told which account is to be regained, so that is settled here,
      // before the provider's code is handed over.
      await auth.connectForProvider(connectBeside(regained.url), regained)
      return auth.loginWithOAuth('demo.example.com', 'northside', 'code', 'a')
    },
  ],
])('a kiosk whose PIN was forgotten goes on until its own coach has come back by %s', async (_, signIn) => {
  // Ben tries first and must change nothing, neither the session nor the PIN. Then Anna herself
  // comes back, which removes the PIN but keeps her account and the kiosk mode.
  const { accounts, auth, storage } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  await auth.setupPinLogin(accounts.currentAccount!, '0420')
  storage.openSettings?.setMultipleSettings({ account: { kioskMode: true } })
  const [account, token] = [accounts.currentAccount!, kelvoraAPI.sessionToken]

  admit(ben)
  await expect(signIn(auth, account)).rejects.toMatchObject({ subType: 'IncorrectUsernamePasswordException' })
  // Each answer brings a new token, so an unchanged one shows that Ben's attempt ran apart from
  // the open session.
  expect([auth.isAuthed, kelvoraAPI.sessionToken, accounts.currentAccount]).toEqual([true, token, account])
  expect(await auth.pinUnlock(account, '0420')).toBe(true)

  admit(anna)
  expect(await signIn(auth, account)).toEqual([])
  // Still one account with the same id: a new one would have an empty store, and the kiosk would
  // lose its settings.
  expect(accounts.accounts).toMatchObject([{ id: account.id, pinEnabled: false }])
  expect(await credentialsOfCurrent()).toMatchObject({ passwordRequired: true, pinCode: '' })
  expect(accountStorage(account.id).get('settings')?.kioskMode).toBe(true)
})

// Whoever stands at the kiosk could hand in the session that is already open. The site confirms it
// until `logout` is asked for, so its confirmation can't count as the coach's own sign-in.
test('at a kiosk the open session of its coach proves nothing', async () => {
  const { accounts, auth } = running
  let isOpen = true
  serve({
    completeSSOLogin: () => anna,
    isLoggedIn: () => (isOpen ? anna : null),
    logout: () => {
      isOpen = false
    },
  })
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  const account = accounts.currentAccount!
  await auth.setupPinLogin(account, '0420')
  // The cookie is the token of the open session itself. The attempt gives false, and the PIN has
  // to go on working after it.
  expect(await auth.loginWithSSO(kelvoraAPI.sessionToken, account, true, account)).toBe(false)
  expect(await auth.pinUnlock(account, '0420')).toBe(true)
})

test('an account that had a password and signs in by single sign-on now does not offer the cookie as a password', async () => {
  serve({ completeSSOLogin: () => anna })
  await running.auth.loginWithPassword('anna', 'pool-1', true)
  await running.auth.loginWithSSO('cookie', { id: 1 }, true)
  // One account is left, not two: the user decides which account it is, not the `{ id: 1 }` that
  // was passed. The type has to change along with it, as the stored secret is a cookie now.
  expect(running.accounts.accounts).toMatchObject([{ type: 'SSO', username: 'anna' }])
})

// Follows a link to another site three times while Anna works: refused, admitted but then failing
// on the site's description, and admitted in full. Only the third may end her session.
test('whoever is at work stays until the server lets somebody else in, who gets nothing of theirs', async () => {
  const { accounts, auth, storage, user } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  // Everything that belongs to the one at work, read at the moment of the call, so that one
  // comparison covers it all.
  const atWork = () => [auth.isAuthed, user.user?.username, accounts.currentAccount, storage.storage, kelvoraAPI.server]
  const annas = atWork()
  const token = kelvoraAPI.sessionToken
  const farewells: unknown[] = []
  auth.setFarewell(async (_, at) => farewells.push([atWork()[1], at.server, at.sessionToken]))
  const followLink = () => auth.loginWithMagicLink('other.example.com', 'southside', 'link')
  serve({ loginUserAndRegisterIfNecessary: () => null })
  expect(await followLink()).toBe(false)
  // The server has accepted Ben here, but the sign-in fails afterwards. Anna must not be signed
  // out before the whole of it has succeeded.
  serve({
    getApplicationDescriptionMobile: () => {
      throw new Error('lost')
    },
    loginUserAndRegisterIfNecessary: () => ben,
  })
  await expect(followLink()).rejects.toBeTruthy()
  expect(atWork()).toEqual(annas)
  expect(farewells).toEqual([])

  serve({ loginUserAndRegisterIfNecessary: () => ben })
  // Kept because `storage.storage` is null after the change, and the test has yet to look into
  // Anna's store.
  const annasStore = storage.storage
  expect(await followLink()).toEqual([])
  // By the time of the farewell the user is already gone, which gives `undefined`. The server and
  // token must therefore be handed over, or the farewell would go to the new site.
  expect(farewells).toEqual([[undefined, 'https://demo.example.com', token]])
  expect(annasStore?.get('settings')?.offlineUser?.user.username).toBe('anna')
  expect([auth.isAuthed, storage.storage]).toEqual([false, null])
  expect(accounts.currentAccount).toMatchObject({ url: 'https://other.example.com/southside', username: 'ben' })
})

// The farewell hangs on a promise that the test releases only after Anna has signed in. Until then
// the server hears of no sign-out, yet on the device Ben is out.
test('whoever signs out is out at once, and who comes next stays, however slow the push service is', async () => {
  const { accounts, auth, storage, user } = running
  const ended: unknown[] = []
  serve({ loginUser: () => ben, logout: ({ headers }) => ended.push(headers['session-header']) })
  await auth.loginWithPassword('ben', 'pool-2')
  auth.setIsAuthed(true)
  const token = kelvoraAPI.sessionToken
  const { promise, resolve: release } = Promise.withResolvers()
  auth.setFarewell(() => promise)
  // Called twice and not awaited: the next line has to find everything cleared in the same turn,
  // and the second call must not send a second `logout`.
  const left = [auth.leave(), auth.leave()]
  expect([auth.isSignedIn, user.user, storage.storage, kelvoraAPI.sessionToken]).toEqual([false, null, null, ''])

  await Promise.all(left)
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  serve({ logout: ({ headers }) => ended.push(headers['session-header']) })
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  expect(ended).toEqual([])
  release(null)
  await new Promise(setImmediate)
  // One `logout`, with Ben's token. Had the token been read only now, Anna's session would have
  // been ended in its place.
  expect(ended).toEqual([token])
  expect([auth.isSignedIn, accounts.currentAccount?.username]).toEqual([true, 'anna'])
})

test('a single sign-on page may go on with the session of the user before', async () => {
  const { auth } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  auth.setIsAuthed(true)
  const ended: unknown[] = []
  serve({ completeSSOLogin: () => ben, logout: ({ headers }) => ended.push(headers['session-header']) })
  expect(await auth.loginWithSSO(kelvoraAPI.sessionToken, { id: 1 })).toEqual([])
  // The cookie is the very session that the former user had. A `logout` with its token would end
  // the new user's session too, so the request goes out with an empty one.
  expect(ended).toEqual([''])
})

test('an answer that comes after a sign-out lets nobody in', async () => {
  const answer = Promise.withResolvers()
  serve({ loginUser: () => answer.promise })
  const { accounts, auth, user } = running
  const signIn = auth.loginWithPassword('anna', 'pool-1', true)
  // Gives the login time to send its request, so that the sign-out falls between question and
  // answer.
  await new Promise(setImmediate)
  await auth.logout()
  answer.resolve(anna)
  expect(await signIn).toBe(false)
  expect([user.user, accounts.currentAccount, auth.loginActions]).toEqual([null, null, null])
})

// The answer never settles and no timer is moved, so only the loss of the connection can end the
// wait.
test('nobody waits for an answer that can not come any more', async () => {
  serve({ loginUser: () => new Promise(() => {}) })
  const signIn = running.auth.loginWithPassword('anna', 'pool-1', true)
  await new Promise(setImmediate)
  loseConnection()
  await expect(signIn).rejects.toMatchObject({ type: 'NoResponse' })
})

// The server gives the name `anna` to user 9, while the device remembers it for user 7. The name
// and password still fit, so only the user's id can keep the two apart.
test("somebody else's name by now: its old PIN signs nobody in, and the new user finds an account of their own", async () => {
  const { accounts, auth } = running
  await auth.loginWithPassword('anna', 'pool-1', true)
  const annas = accounts.currentAccount!
  await auth.setupPinLogin(annas, '0420')
  await auth.logout()

  const heir = { ...anna, user: { id: 9, username: 'anna' } }
  serve({ loginUser: () => heir })
  await expect(auth.loginWithStored(annas)).rejects.toMatchObject({ subType: 'IncorrectUsernamePasswordException' })
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  await auth.loginWithPassword('anna', 'pool-1', true)
  // The heir's account replaces the old one in the list, under a new id and without the PIN; the
  // old credentials are deleted too.
  expect(accounts.accounts).toEqual([accounts.currentAccount])
  expect(accounts.currentAccount?.id).not.toBe(annas.id)
  expect(accounts.currentAccount?.pinEnabled).toBeUndefined()
  expect(await credentialsOfCurrent()).not.toHaveProperty('pinCode')
  expect(await getProfileCredentialsFromKeychain(annas.id)).toBeNull()

  await auth.logout()
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  // The other way round: user 7 returns under a new name and gets the former id back, and with it
  // the store of the entries.
  serve({ loginUser: () => ({ ...anna, user: { id: 7, username: 'anna.berg' } }) })
  await auth.loginWithPassword('anna.berg', 'pool-1', true)
  expect(accounts.currentAccount?.id).toBe(annas.id)
})

// The password is right and the server says yes, so the permissions must be looked at before
// anything is saved.
test('a user without permissions is refused, and nothing is saved', async () => {
  serve({ loginUser: () => ({ ...anna, permissions: [] }) })
  await expect(running.auth.loginWithPassword('anna', 'pool-1', true)).rejects.toMatchObject({
    type: 'AppException',
    subType: 'NoPermissionsException',
  })
  expect([running.user.user, running.accounts.currentAccount]).toEqual([null, null])
})

describe('without a connection', () => {
  const terms = { type: 'termsdocumentloginaction', value: { documentId: 1 } }

  // Signs Anna in online, signs her out and cuts the connection. What it returns tries a password
  // against the account and credentials that were left, so each test can choose its own.
  const comeBackOffline = async (hasWorkedOnline: boolean) => {
    const { accounts, auth } = running
    serve({ loginUser: () => ({ ...anna, loginActions: [terms, { type: 'mfasetuploginaction' }] }) })
    await auth.loginWithPassword('anna', 'pool-1', true)
    // Working online is what leaves an offline copy; the login by itself saves only the account
    // and its credentials.
    if (hasWorkedOnline) auth.setIsAuthed(true)
    await auth.logout()
    loseConnection()
    const account = accounts.accounts[0]!
    const credentials = await getProfileCredentialsFromKeychain(account.id)
    return (password: string) => auth.offlineLoginWithPassword('anna', password, account, credentials!)
  }

  test('the saved password opens what the device keeps; of the steps only the terms are left', async () => {
    const signIn = await comeBackOffline(true)
    // Differs in case alone, so passwords have to be compared exactly; no store may be open after
    // the refusal.
    await expect(signIn('POOL-1')).rejects.toMatchObject({ subType: 'IncorrectUsernamePasswordException' })
    expect(running.storage.storage).toBeNull()
    await running.auth.connectForProvider(connectBeside('demo.example.com/northside'), undefined)
    // The server had asked for two steps, the terms and `mfasetuploginaction`; the second is left
    // out offline.
    expect(await signIn('pool-1')).toEqual([terms])
    // A provider's page that somebody had opened before lets nobody in any more.
    expect(running.auth.awaitsProvider()).toBe(false)
    expect(running.user.hasPermission('Enter Data')).toBe(true)
    // As the site said of itself the last time: it may have a help page of its own.
    expect(running.auth.applicationDetails).toMatchObject({ applicationName: 'North Side' })
    expect(running.storage.storage?.id).toBe(`kelvora${running.accounts.currentAccount?.id}`)
  })

  // Both documents count as accepted, but the second has `always-accept`, so it is open each time.
  // Withdrawing the first opens that one as well.
  test('the terms to accept are those that the server did not know as accepted, and those that are asked every time', async () => {
    const documents = [
      { id: 1, name: 'House rules', terms: '' },
      { id: 2, name: 'Health data', terms: '', properties: { 'always-accept': 'true' } },
    ]
    serve({ getAcceptedTermsDocsForCurrentUser: () => documents })
    const { accounts, auth, offline } = running
    await auth.loginWithPassword('anna', 'pool-1', true)
    const { id } = accounts.currentAccount!
    auth.setIsAuthed(true)
    // The terms are fetched after the session opens, and nothing waits for them. Signing out
    // before they are stored would leave none to ask for offline.
    await waitFor(() => expect(offline.getOfflineTerms()).toHaveLength(2))
    await auth.logout()
    loseConnection()
    expect(offline.openOfflineAccount(id)).toBe(true)
    expect(offline.getOfflineTermsToAccept()).toMatchObject([{ id: 2 }])
    offline.toggleOfflineTerm(1, false)
    expect(offline.getOfflineTermsToAccept()).toMatchObject([{ id: 1 }, { id: 2 }])
    // Whoever has withdrawn a consent is asked for it, though the last sign-in had nothing to ask.
    const credentials = await getProfileCredentialsFromKeychain(id)
    const signIn = auth.offlineLoginWithPassword('anna', 'pool-1', accounts.getAccountById(id)!, credentials!)
    // Two documents are open by now, yet the sign-in gives one step, which names the first of
    // them.
    expect(await signIn).toMatchObject([{ type: 'termsdocumentloginaction', value: { documentId: 1 } }])
  })

  test("somebody's offline copy is never that of a user who only tried to sign in", async () => {
    const signIn = await comeBackOffline(true)
    regainConnection()
    await new Promise(setImmediate)
    serve({ loginUser: () => ben })
    kelvoraAPI.setServer('demo.example.com')
    kelvoraAPI.setSite('northside')
    // Ben gets as far as the login and out again, without `setIsAuthed(true)`. Nothing of his may
    // reach the copy that Anna opens afterwards.
    await running.auth.loginWithPassword('ben', 'pool-2')
    await running.auth.logout()
    await signIn('pool-1')
    expect(running.storage.storage?.get('settings')?.offlineUser?.user.username).toBe('anna')
  })

  // The password is the right one, so the refusal must differ from that for a wrong password:
  // there is no copy to open.
  test('a user who has never worked online here can not sign in', async () => {
    const signIn = await comeBackOffline(false)
    await expect(signIn('pool-1')).rejects.toMatchObject({ subType: 'NotOkayResponse' })
  })
})
