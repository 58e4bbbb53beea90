/*
 * Runs the whole app against doubles of the server, the stored credentials, the dialogs and the
 * links, and checks what a hand-over link leaves in storage. A kiosk link carries plain JSON and
 * leaves password and PIN to the stored credentials, while an athlete's link carries an encrypted
 * payload that a PIN opens. Where a sign-in follows, the server's answers are set first, then the
 * link is received, its questions are answered and the test waits for the Home route. All tests
 * share account 5, whose settings, list entry and credentials are put back before each of them.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'

import { App } from '@/app/App'
import { AppConfig } from '@/config'
import { navigationRef } from '@/navigation'
import { storedCredentials } from '@/platform/credentials/double'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { receiveLink } from '@/platform/links/double'
import { encryptData, generateEncryptionKey } from '@/session/encryption'
import { anna, askedOperations, serve } from '@/session/sessionForTests'
import { accountStorage, defaultStorage, type SavedAccount } from '@/storage'

const url = 'https://demo.example.com/northside'
/**
 * It has no `pinEnabled`, so a test that finds it set later knows that the hand-over did it.
 */
const account: SavedAccount = { active: true, id: 5, type: 'password', url, username: 'anna' }
/**
 * The former app's credentials lie under this key. Whether they are still there tells if the
 * take-over was finished.
 */
const formerApp = `${AppConfig.ACCESS_GROUP}/kelvora:migration:7`

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  accountStorage(5).removeAll()
  // Storage and credentials must be filled before the app is rendered, because it starts from what
  // it finds there: one known account that isn't signed in.
  defaultStorage.set('accounts', [account])
  storedCredentials.set('kelvora:5', { secret: 'pool-1', username: JSON.stringify({ url, username: 'anna' }) })
  await render(<App />)
})

const shownRoute = () => navigationRef.getCurrentRoute()?.name
/**
 * The JSON is encoded so that its quotes and the slashes of its URL arrive as one query parameter.
 */
const follow = (payload: object) =>
  act(async () => receiveLink(`kelvora://open?migration=${encodeURIComponent(JSON.stringify(payload))}`))

/**
 * `EVENT` is a function, so that a test can change the forms between two requests.
 */
const serveCoach = (EVENT: () => unknown) =>
  serve({
    EVENT,
    isLoggedIn: () => ({ user: anna.user }),
    loginUser: () => ({ ...anna, isAthlete: false, isCoach: true }),
  })

/** Which has left its password and PIN on the device. */
async function followFormerKiosk(handover: object) {
  // The PIN is a text: as a number, 0420 would lose its leading zero.
  const fields = JSON.stringify({ pinCode: '0420', url, username: 'anna' })
  storedCredentials.set(formerApp, { secret: 'pool-1', username: fields })
  await follow({ URL: url, userId: 7, username: 'anna', ...handover })
  await act(async () => pressDialogButton('Enable kiosk mode'))
}

test('a former kiosk goes on as one, with its forms, its devices and its PIN', async () => {
  // This answer is no list of forms, so the first attempt ends in a dialog. The variable gets a
  // real list before the second one.
  let forms: unknown = 'The site is down'
  serveCoach(() => forms)
  await followFormerKiosk({
    bleModel: { bluetoothEnabled: true, devices: [{ id: 'a1', name: 'Thermometer' }] },
    settings: { athleteSelectionView: 'tile', hiddenForms: [2] },
  })
  // A take-over passes through a sign-in and several requests, for which the usual wait of
  // `waitFor` is too short.
  await waitFor(() => expect(openDialogs).toHaveLength(1), { timeout: 20_000 })
  // The credentials have to outlive a failure, or the second attempt would have no PIN to read.
  expect(storedCredentials.has(formerApp)).toBe(true)

  forms = [1, 2, 3].map((id) => ({ id, name: `Form ${id}` }))
  await act(async () => pressDialogButton('Try again'))
  await waitFor(() => expect(shownRoute()).toBe('Home'), { timeout: 20_000 })
  // Of the forms 1, 2 and 3 the former kiosk hid 2, which leaves 1 and 3. They are kept as texts
  // although the server gives numbers.
  expect(accountStorage(5).get('settings')).toMatchObject({ kioskFormIds: ['1', '3'], kioskMode: true })
  // The view 'tile' becomes `displayListsAsGrid: true`; another view would make it false, and none
  // would leave the setting alone.
  expect(defaultStorage.get('settings')).toMatchObject({ athleteSelectionFirst: false, displayListsAsGrid: true })
  expect(defaultStorage.get('bleDevices')).toMatchObject([{ id: 'a1', known: true, name: 'Thermometer' }])
  expect(defaultStorage.get('accounts')).toMatchObject([{ pinEnabled: true }])
  expect(storedCredentials.get('kelvora:5')?.username).toContain('"pinCode":"0420"')
  // Removing them is the last step of the take-over, done once the PIN is kept here.
  expect(storedCredentials.has(formerApp)).toBe(false)
})

// The forms never arrive here, so the dialog comes up and is cancelled. The sign-in itself stands,
// which is why the app still gets to Home.
test('whoever goes without what a former kiosk hands over has none, and is told of none', async () => {
  serveCoach(() => 'The site is down')
  await followFormerKiosk({ settings: {} })
  await waitFor(() => expect(openDialogs).toHaveLength(1), { timeout: 20_000 })
  await act(async () => pressDialogButton('Cancel'))
  await waitFor(() => expect(shownRoute()).toBe('Home'))
  // Without params, Home has been given nothing to tell about the hand-over.
  expect(navigationRef.getCurrentRoute()?.params).toBeUndefined()
  expect(accountStorage(5).get('settings')?.kioskMode).toBe(false)
})

test('a hand-over of another shape is refused', async () => {
  // `hiddenForms` has to be a list. With a text in its place the link is turned down before any
  // sign-in, so the app stays where it started.
  await follow({ URL: url, settings: { hiddenForms: 'all' }, username: 'anna' })
  expect(openDialogs.pop()?.title).toMatch(/^Invalid login link/)
  expect(shownRoute()).toBe('LastLogin')
})

// Two PINs are at work: 0420 locks the payload and is typed in to open it, while 2580 lies inside
// and becomes the PIN of the account.
test("an athlete's former app hands over its settings and its PIN", async () => {
  serve({ isLoggedIn: () => anna, persistentUserLogin: () => anna })
  const payload = {
    deviceId: 'old-phone',
    password: 'token',
    pin: '2580',
    server: 'demo.example.com',
    settings: { calendarSortChronological: true, favoriteDashboards: [3], offlineMobileDataEnabled: false },
    site: 'northside',
    username: 'anna',
  }
  const { cipher, iv } = await encryptData(payload, await generateEncryptionKey('0420'))
  await act(async () => receiveLink(`kelvora://migrate?${new URLSearchParams({ app: 'athlete', cipher, iv })}`))
  await fireEvent.changeText(await screen.findByTestId('migration-pin'), '0420')
  await fireEvent.press(screen.getByText('Migrate'))
  await waitFor(() => expect(shownRoute()).toBe('Home'), { timeout: 20_000 })

  // This needs a wait of its own, since the settings are taken over while the user is already at
  // Home. The former setting said enabled and the present one says disabled, so false turns into
  // true.
  await waitFor(() => expect(accountStorage(5).get('settings')).toMatchObject({ offlineMobileDataDisabled: true }))
  expect(defaultStorage.get('settings')).toMatchObject({ calendarSortChronological: true })
  expect(defaultStorage.get('accounts')).toMatchObject([{ pinEnabled: true }])
  expect(storedCredentials.get('kelvora:5')?.username).toContain('"pinCode":"2580"')
  // The list of favourites isn't empty, so it is sent to the server too.
  expect(askedOperations()).toContain('favorite-dashboards')
})
