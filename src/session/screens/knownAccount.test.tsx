/*
 * Drives the whole app through its sign-ins on a device that already knows one account. Each test
 * starts from a saved account guarded by a face, with its password in the credentials double, and
 * a server whose answers `serve` sets. The tests then act as a user, a link or a web page would,
 * and judge by the route shown, the texts, the dialogs and the operations asked of the server. The
 * doubles keep their state outside the app, so unmounting and rendering again stands for a new
 * start of the app on the same device.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'

import { App } from '@/app/App'
import { AppConfig } from '@/config'
import { i18n } from '@/i18n'
import { navigationRef } from '@/navigation'
import { biometricState } from '@/platform/biometrics/double'
import { storedCookies } from '@/platform/cookies/double'
import { credentials, refuseCredentials, storedCredentials } from '@/platform/credentials/double'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { identifiedContexts } from '@/platform/flags/double'
import { answerRequests, sentRequests } from '@/platform/http/double'
import { receiveLink } from '@/platform/links/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { pageView } from '@/platform/web-view/double'
import { defaultStorage, type SavedAccount } from '@/storage'

import { encryptData, generateEncryptionKey } from '../encryption'
import { anna, askedOperations, serve } from '../sessionForTests'

const url = 'https://demo.example.com/northside'
/**
 * The id 5 is the device's own number for the account, and the credentials are stored under it as
 * `kelvora:5`. Both have to agree, or the app finds no password for the account.
 */
const account: SavedAccount = { active: true, id: 5, type: 'biometricLogin', url, username: 'anna' }

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  defaultStorage.set('accounts', [account])
  storedCredentials.set('kelvora:5', { secret: 'pool-1', username: JSON.stringify({ url, username: 'anna' }) })
  Object.assign(biometricState, { recognises: true, type: 'face' })
  // Emptied in place, since an imported array can't be assigned anew. The storage, the doubles and
  // the server's answers are all set before the app is rendered, because it reads them as it
  // starts.
  sentRequests.length = 0
  serve({ isLoggedIn: () => ({ user: anna.user }) })
  await render(<App />)
})

// One test signs in a German user, which switches the language of the app. The other tests look
// for English texts.
afterEach(() => act(() => i18n.changeLanguage('en')))

/**
 * A function, so that `waitFor` reads the route afresh at each try.
 */
const shownRoute = () => navigationRef.getCurrentRoute()?.name
const pressContinue = async () => fireEvent.press(await screen.findByText('Continue as anna'))

test('a face opens the account', async () => {
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'), { timeout: 20_000 })
})

// The first failure is told at once, the third locks the face out, and the fourth press leads to
// the password screen. The field has to be empty there: filling in the stored password would let
// anybody past the guard.
test('after a face has failed three times the password is asked for', async () => {
  biometricState.recognises = false
  await pressContinue()
  await screen.findByText('Biometric login failed.')
  await pressContinue()
  await pressContinue()
  await screen.findByText(/^Too many failed biometric attempts/)
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Login'))
  expect(screen.getByTestId('password-field')).toHaveDisplayValue('')
  expect(askedOperations()).not.toContain('loginUser')
})

const enterPin = () => fireEvent.changeText(screen.getByTestId('pin1'), '0420')

/** What the device knows after she has signed in here: from then on `guard` is what she shows. */
async function guardWith(guard: 'biometricLogin' | 'password' | 'pinLogin') {
  // One sign-in with the server comes first, as the device has nothing to work on without a
  // connection before that.
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await screen.unmount()
  const fields = { passwordRequired: true, pinCode: '0420', url, username: 'anna' }
  storedCredentials.set('kelvora:5', { secret: 'pool-1', username: JSON.stringify(fields) })
  // All three guards get the same stored fields, PIN included, so it is the saved account's type
  // that makes the difference after the new start.
  defaultStorage.set('accounts', [{ ...account, type: guard }])
  await render(<App />)
}

/**
 * For a face the press is enough, as the biometrics double answers by itself. A PIN is taken as
 * soon as its four digits are there, while a password needs the button.
 */
async function showWhoIsThere(guard: string, password = 'pool-1') {
  await pressContinue()
  if (guard === 'pinLogin') {
    await fireEvent.changeText(await screen.findByTestId('pin1'), '0420')
  } else if (guard === 'password') {
    await fireEvent.changeText(await screen.findByTestId('password-field'), password)
    await fireEvent.press(screen.getByTestId('submit-button'))
  }
}

test.each(['biometricLogin', 'pinLogin', 'password'] as const)(
  'while the server is down, whoever shows who they are (%s) works on as without a connection',
  async (guard) => {
    await guardWith(guard)
    // The device still has its connection here, and it is each request that is answered with 503.
    // The app has to treat that like being offline.
    answerRequests(() => ({ body: 'Service Unavailable', status: 503 }))
    await showWhoIsThere(guard)
    await waitFor(() => expect(shownRoute()).toBe('Home'))
    expect(screen.getAllByText('Offline')).not.toHaveLength(0)
    // The server is back but knows of no open session, so the app has to sign in again by itself
    // before the label can go.
    serve({ isLoggedIn: () => null })
    await waitFor(() => expect(screen.queryByText(/^(Offline|Connecting)$/)).toBeNull(), { timeout: 20_000 })
    expect(askedOperations()).toContain('loginUser')
  },
)

// The stored password is `pool-1`. While the server is down, `pool-2` is compared with what the
// device holds and refused there.
test('a server that is down makes no wrong password right, and a refusal stays one', async () => {
  await guardWith('password')
  answerRequests(() => ({ body: 'Service Unavailable', status: 503 }))
  await showWhoIsThere('password', 'pool-2')
  await screen.findByText(/^Offline log in failed/)
  expect(shownRoute()).toBe('Login')

  // This is an answer of the server that carries an exception, not a request that failed. The
  // password typed next is the one the device holds, yet the app may not fall back on signing in
  // offline.
  const refusal = { __is_rpc_exception__: true, type: 'LoginException', value: { detailMessage: 'No' } }
  serve({ loginUser: () => refusal })
  await fireEvent.changeText(screen.getByTestId('password-field'), 'pool-1')
  await fireEvent.press(screen.getByTestId('submit-button'))
  await screen.findByText('No')
  expect(shownRoute()).toBe('Login')
})

/**
 * Runs a step while the credentials can't be read, expects the general error instead of a word
 * about a wrong PIN, and makes them readable again so that the same step can be repeated.
 */
async function failFor(step: () => Promise<unknown>) {
  refuseCredentials()
  await step()
  await screen.findByText(/^An unknown error has occurred/)
  refuseCredentials(false)
}

test.each([
  ['with', regainConnection],
  ['without', loseConnection],
])('%s a connection, a PIN that the device can’t read now is neither missing nor wrong', async (_, connect) => {
  const fields = { pinCode: '0420', url, username: 'anna' }
  storedCredentials.set('kelvora:5', { secret: 'pool-1', username: JSON.stringify(fields) })
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await screen.unmount()
  defaultStorage.set('accounts', [{ ...account, type: 'pinLogin' }])
  await render(<App />)
  // The connection changes only after the app has started, so both rows start alike.
  await act(() => connect())

  await failFor(pressContinue)
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('PIN'))
  // Each step fails once and then works when simply repeated: first the press that looks up the
  // PIN, then the comparison with what was typed.
  await failFor(enterPin)
  await enterPin()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await act(() => regainConnection())
})

// The last value of a row is what the password field has to show. The name `ben` belongs to no
// account here, so his password is filled in and waits for the button. For `anna` the field stays
// empty, although the former app's store holds a password for her too.
test.each([
  ['for a user whom nobody knows here waits for a tap', 'ben', 'pool-2'],
  ['leads nobody past the face that guards an account here', 'anna', ''],
])('a former kiosk app’s password %s', async (_, username, password) => {
  const fields = JSON.stringify({ url, username })
  // The 7 at the end of the key is the `userId` of the payload below, by which the app finds the
  // password.
  storedCredentials.set(`${AppConfig.ACCESS_GROUP}/kelvora:migration:7`, { secret: 'pool-2', username: fields })
  const payload = { URL: url, userId: 7, username }
  await act(() => navigationRef.navigate('Login', { migration: encodeURIComponent(JSON.stringify(payload)) }))
  // The field is empty at first, so the second row would pass before the link had been dealt with.
  // Waiting for this request rules that out.
  await waitFor(() => expect(askedOperations()).toContain('getApplicationDescriptionMobile'))
  await waitFor(() => expect(screen.getByTestId('password-field')).toHaveDisplayValue(password))
  expect(askedOperations()).not.toContain('loginUser')
})

test('a link that can not be followed without a connection signs nobody out', async () => {
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await act(() => loseConnection())
  await act(() => navigationRef.navigate('Login', { server: 'demo.example.com', site: 'northside', token: 'welcome' }))
  expect(openDialogs.pop()?.title).toMatch(/^No network connection/)
  expect(shownRoute()).toBe('Home')
  await act(() => regainConnection())
})

// The code is still owed when the second link arrives. That link has to end at the migration's own
// PIN and not at the app's tabs.
test('a hand-over that waits for a second factor lets nobody in when another link arrives', async () => {
  const code = { type: 'multifactorauthenticationloginaction', value: { channel: 2 } }
  serve({ loginUser: () => ({ ...anna, loginActions: [code] }) })
  const migration = encodeURIComponent(JSON.stringify({ URL: url, username: 'anna' }))
  await act(() => navigationRef.navigate('LastLogin', { migration }))
  await waitFor(() => expect(shownRoute()).toBe('MFACode'))
  await act(() => navigationRef.navigate('Migration', { app: 'athlete', cipher: 'x', iv: 'y' }))
  expect(shownRoute()).toBe('Migration')
  expect(await screen.findByTestId('migration-pin')).toBeTruthy()
})

// `AuthLoading` is opened again after the code, then without the parameters of the hand-over. It
// has to have kept them from its first opening, and `migratedFrom` among the parameters of the
// home screen shows that it did.
test('what the former mobile app hands over outlasts the code of a second factor', async () => {
  const code = { type: 'multifactorauthenticationloginaction', value: { channel: 2 } }
  serve({
    isLoggedIn: () => anna,
    persistentUserLogin: () => ({ ...anna, loginActions: [code] }),
    verifyMFA: () => 'verified',
  })
  const payload = {
    deviceId: 'old-phone',
    password: 'token',
    server: 'demo.example.com',
    site: 'northside',
    username: 'anna',
  }
  // The payload is encrypted with a key made from the PIN 0420, so the same PIN has to be typed on
  // the migration screen to read it.
  const handover = await encryptData(payload, await generateEncryptionKey('0420'))
  await act(() => navigationRef.navigate('Migration', { app: 'athlete', ...handover }))
  await fireEvent.changeText(screen.getByTestId('migration-pin'), '0420')
  await fireEvent.press(screen.getByText('Migrate'))
  await fireEvent.changeText(await screen.findByTestId('code1'), '123456')
  await waitFor(() => expect(shownRoute()).toBe('Home'), { timeout: 20_000 })
  expect(navigationRef.getCurrentRoute()?.params).toEqual({ migratedFrom: 'athlete' })
})

// The name is filled in and can't be changed, so only the password of the kiosk's own account will
// do. Going back has to leave the session open and the caller of the PIN screen without a success.
test('who resets a kiosk’s PIN has to give the password, and without it the kiosk goes on', async () => {
  const onSuccess = jest.fn()
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await act(() => navigationRef.navigate('PIN', { onSuccess, screenStyle: 'kiosk' }))
  await fireEvent.changeText(screen.getByTestId('pin1'), '1234')
  await screen.findByText('Incorrect pin, please try again.')
  await fireEvent.press(screen.getByText('Reset with password'))
  await waitFor(() => expect(shownRoute()).toBe('Login'))
  expect(screen.getByTestId('username-field')).toHaveDisplayValue('anna')
  expect(screen.getByTestId('username-field')).toHaveProp('readOnly', true)
  expect(screen.getByTestId('password-field')).toHaveDisplayValue('')
  await fireEvent.press(screen.getByRole('button', { name: 'Back' }))
  expect(shownRoute()).toBe('Home')
  expect(askedOperations()).not.toContain('logout')
  expect(onSuccess).not.toHaveBeenCalled()
})

test('at a kiosk a provider lets in nobody but the coach, whichever of its pages was opened last', async () => {
  serve({
    getApplicationDescriptionMobile: () => ({ buildNumber: '2025.1.0', samlConfigAvailable: true, ssoOrgName: 'Club' }),
    isLoggedIn: () => anna,
    // The provider vouches for somebody else: user 8, while the kiosk belongs to anna.
    oauthLoginUser: () => ({ ...anna, user: { id: 8, username: 'ben' } }),
  })
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await act(() => navigationRef.navigate('Login', { forgotPin: true }))
  await fireEvent.press(await screen.findByText('Login with Club'))
  await waitFor(() => expect(shownRoute()).toBe('SSO'))
  // The sign-in screen that was told of the forgotten PIN now lies beneath the provider's page.
  // The answer comes in by a link, and the rule that only the coach may enter has to hold all the
  // same.
  await act(async () => receiveLink('https://login.example.com/oauth/demo.example.com/northside?code=c&state=s'))
  await waitFor(() => expect(openDialogs.pop()?.title).toMatch(/^The username or password/))
  expect(askedOperations()).not.toContain('logout')
  expect(defaultStorage.get('accounts')).toMatchObject([{ active: true, username: 'anna' }])
})

test('a coach who goes back before the PIN has been compared is led nowhere', async () => {
  const onSuccess = jest.fn()
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  const fields = { pinCode: '0420', url, username: 'anna' }
  storedCredentials.set('kelvora:5', { secret: 'pool-1', username: JSON.stringify(fields) })
  await act(() => navigationRef.navigate('PIN', { onSuccess, screenStyle: 'kiosk' }))
  // Holds back the reading of the stored PIN until `resolve` is called, so that the coach can
  // leave while the comparison is still under way.
  const { promise: answer, resolve } = Promise.withResolvers<void>()
  const read = (service: string) => answer.then(() => storedCredentials.get(service) ?? null)
  const slowly = jest.spyOn(credentials, 'get').mockImplementation(read)
  await enterPin()
  await act(() => navigationRef.goBack())
  await act(async () => resolve())
  // Restored before the expectation, so that a failure there does not leave the slow reading to
  // the next test.
  slowly.mockRestore()
  expect(onSuccess).not.toHaveBeenCalled()
})

// Only the part before `?` or `#` counts, in lower case. The second address keeps
// `;jsessionid=8f1c` after the page's name and still contains `/northside/zuvsso.html`. The third
// has another host and a capital letter. The last names the page only in its query, which is cut
// off.
test.each([
  [true, `${url}/zuvsso.html`],
  [true, `${url}/zuvsso.html;jsessionid=8F1C?from=sso`],
  [true, 'https://www.demo.example.com/Northside/zuvsso.html'],
  [false, `https://id.example.com/login?back=${url}/zuvsso.html`],
])('a single sign-on is complete (%s) at %s', async (isComplete, address) => {
  await act(() => navigationRef.navigate('SSO', {}))
  pageView.scripts.length = 0
  pageView.props?.onNavigation?.(address)
  // On iOS reaching the last page does not finish the sign-on by itself: it runs a script that
  // asks the page for its cookies. A script in the list therefore means that the page was
  // recognised.
  expect(pageView.scripts.length > 0).toBe(isComplete)
})

test('an iPhone tells of the last page of a single sign-on before that has its cookies', async () => {
  serve({ completeSSOLogin: () => anna, isLoggedIn: () => anna })
  await act(() => navigationRef.navigate('SSO', {}))
  const [lastPage, { props }] = [`${url}/zuvsso.html`, pageView]
  storedCookies.set('https://demo.example.com', { JSESSIONID: 'session' })
  // The first event names the last page while the provider's page is still there. That one answers
  // with its own cookies, and neither its address nor its cookies may complete the sign-on.
  props?.onNavigation?.(lastPage)
  props?.onMessage?.('provider=1', 'https://id.example.com/login')
  pageView.scripts.length = 0
  props?.onLoad?.(lastPage)
  // Loading the page has to ask once more, as the first question was used up by the page before.
  // Emptying the list above makes sure that this one script is the new one.
  expect(pageView.scripts).toHaveLength(1)
  await act(async () => props?.onMessage?.('provider=1; activeSession=true', lastPage))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
})

test('whoever signs in by a provider can still do so when the site does not name it', async () => {
  serve({ getApplicationDescriptionMobile: () => ({ buildNumber: '2023.1.0' }), getSsoProviderRedirects: () => ({}) })
  await act(() => defaultStorage.set('accounts', [{ ...account, type: 'SSO' }]))
  await screen.unmount()
  await render(<App />)
  await act(() => navigationRef.navigate('Login'))
  await waitFor(() => expect(askedOperations()).toContain('getSsoProviderRedirects'))
  // The request has been sent, but its answer may not have been dealt with yet. This lets pending
  // updates run, so that the button is looked for after the empty answer has arrived.
  await act(async () => {})
  expect(screen.getByText('Login with your Single Sign-On Provider')).toBeOnTheScreen()
})

// The language comes from the user the server returns, so the dialog has to be German although the
// app started in English. A face that is not recognised brings the question back, and cancelling
// it still leads into the app.
test('whoever follows a sign-in link is asked in their own language, and again when their face was not recognised', async () => {
  Object.assign(biometricState, { recognises: false })
  const ben = { ...anna, user: { id: 8, language: 'German', username: 'ben' } }
  serve({ isLoggedIn: () => ben, loginUserAndRegisterIfNecessary: () => ben })
  await act(() => navigationRef.navigate('Login', { server: 'demo.example.com', site: 'northside', token: 'welcome' }))
  await waitFor(() => expect(openDialogs.at(-1)?.title).toBe('Sichern Sie Ihr Konto'))
  await act(() => pressDialogButton('Face ID'))
  await waitFor(() => expect(openDialogs.at(-1)?.title).toBe('Sichern Sie Ihr Konto'))
  await act(() => pressDialogButton('Abbrechen'))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
})

const tapLink = () => act(async () => receiveLink('kelvora://login?server=demo.example.com&site=northside&token=t'))

test('a sign-in link signs in once, also when it is tapped twice', async () => {
  // Holds a single answer: the first sign-in takes it, and a second one would get null, as with a
  // link that has been used up.
  const answers = [anna]
  serve({ isLoggedIn: () => anna, loginUserAndRegisterIfNecessary: () => answers.pop() ?? null })
  await tapLink()
  await waitFor(() => expect(openDialogs.at(-1)?.title).toBe('Secure your account'))
  await tapLink()
  expect(openDialogs).toHaveLength(1)
  await act(() => pressDialogButton('Cancel'))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
})

test('odd terms keep nobody out: a step that names none, and a document whose name is no text', async () => {
  // The first step has no document id and the second names document 3, whose name is an object and
  // whose terms are a number. Exactly one checkbox may come of this, as `findByRole` fails when it
  // finds two, and it goes by the general title.
  const steps = [{ username: 'anna' }, { documentId: 3, username: 'anna' }]
  const loginActions = steps.map((value) => ({ type: 'termsdocumentloginaction', value }))
  serve({
    getById: () => ({ id: 3, name: { en: 'Rules' }, terms: 7 }),
    isLoggedIn: () => anna,
    loginUser: () => ({ ...anna, loginActions }),
  })
  await pressContinue()
  await fireEvent.press(await screen.findByRole('checkbox', { name: 'Terms of Service' }))
  // The text is matched as a whole, and the button reads like this only once everything is
  // accepted, so finding it also shows that the tick has counted.
  await fireEvent.press(await screen.findByText('Continue'))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
})

test('without a connection the right password opens the account of somebody whom the device does not recognise', async () => {
  await pressContinue()
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await screen.unmount()
  // The device no longer offers any biometrics, so the guard of the account can't be passed after
  // this start.
  biometricState.type = null
  await render(<App />)
  await act(() => loseConnection())
  await pressContinue()
  await screen.findByText('Biometric login failed.')
  // Asking for the step after the sign-in must not replace the sign-in. Nobody has shown who they
  // are and there are no login actions, so `AuthLoading` sends the user back to the sign-in
  // screen.
  await act(() => navigationRef.navigate('AuthLoading', { offlineLogin: true }))
  expect(shownRoute()).toBe('LastLogin')
  await act(() => navigationRef.navigate('Login'))
  await fireEvent.changeText(screen.getByTestId('password-field'), 'pool-1')
  await fireEvent.press(screen.getByTestId('submit-button'))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  await act(() => regainConnection())
})

// The account of the hand-over is unknown here and the server can't be asked, yet the user must
// not be stuck: cancelling leads back to the account that the device knows.
test('a hand-over can be given up without a connection', async () => {
  await act(() => loseConnection())
  const migration = encodeURIComponent(JSON.stringify({ URL: url, username: 'ben' }))
  await act(() => navigationRef.navigate('Login', { migration }))
  await fireEvent.press(await screen.findByText('Cancel migration'))
  expect(shownRoute()).toBe('LastLogin')
  await act(() => regainConnection())
})

test('features are switched for the site that somebody signs in to, and not for the one before', async () => {
  await act(() => navigationRef.navigate('Login', { isNewAccount: true }))
  await fireEvent.changeText(screen.getByTestId('url-field'), 'other.example.com/southside')
  await fireEvent.changeText(screen.getByTestId('username-field'), 'anna')
  await fireEvent.changeText(screen.getByTestId('password-field'), 'pool-1')
  await fireEvent.press(screen.getByRole('checkbox', { name: /^I agree/ }))
  await fireEvent.press(screen.getByTestId('submit-button'))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  // The keys are made of the host and the site, and the user's adds the user's id. The last
  // context counts, because the organisation is identified first and the user after it.
  expect(identifiedContexts.at(-1)).toMatchObject({
    organization: { key: 'other.example.com-southside' },
    user: { key: 'other.example.com-southside-7' },
  })
})
