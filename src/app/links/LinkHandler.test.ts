/*
 * Drives LinkHandler with whole links, plain objects in place of the stores, and a server that
 * answers only when told to. What opens is read from the stubbed dispatch and navigate, what is
 * asked from openDialogs. A form link mostly takes three steps: `handle` starts it, `arrive`
 * answers its request, and a second on the fake clock lets the handler's timers run out.
 */
import { kelvoraAPI } from '@/api'
import { type FormViewParams, navigationRef, unsavedWork } from '@/navigation'
import type { useOffline } from '@/offline'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { answerRequests } from '@/platform/http/double'
import type { SavedAccount } from '@/storage'

import { LinkHandler } from './LinkHandler'

const anna: SavedAccount = {
  active: true,
  id: 1,
  type: 'password',
  url: 'https://club.com/rowing',
  username: 'anna',
}
const ben: SavedAccount = { ...anna, active: false, id: 2, username: 'ben' }
const formLink = (id: number) => `kelvora://open?user=anna&site=https://club.com/rowing&module=form&id=${id}`

/**
 * By default the step runs at once, as where no kiosk is in the way. A bare jest.fn() passed
 * instead never runs it, like a coach who hasn't confirmed yet.
 */
const startHandler = (secureNavigation = (_: object, step: () => void) => step()) => {
  const accounts = {
    accounts: [ben],
    currentAccount: anna,
    isAccountOf: (account: SavedAccount | null, username: string) => account?.username === username,
    switchAccount: () => true,
  }
  const auth = {
    awaitsProvider: () => false,
    isSignedIn: true,
    isSigningIn: false,
    leave: async () => {},
    requireSignIn: async () => 'LastLogin' as const,
  }
  const setReconnectNavScreen = jest.fn()
  const trouble: ReturnType<typeof useOffline>['trouble'] = null
  const offline = { hasSession: true, isOfflineMode: false, setReconnectNavScreen, trouble }
  // Form 5 is on the device and form 6 isn't, which the tests without a connection rely on.
  const offlineForms = { isFormDownloaded: (id: number) => id === 5 }
  const kiosk = { isKiosk: false, secureNavigation }
  const unfinished = { has: () => false }
  const user = { user: { id: 7, username: 'anna' } }
  const handler = new LinkHandler({ accounts, auth, kiosk, offline, offlineForms, unfinished, user })
  // The handler works with these same objects, so a test can sign somebody out or cut the
  // connection halfway through.
  return { accounts, auth, handler, offline }
}

const open = jest.spyOn(navigationRef, 'dispatch').mockImplementation()
const openedForms = () => open.mock.calls.map(([action]) => Object(action).payload.params.formId)

/** Forms that the server sends when a test says so, by their id. */
const answers = new Map<string, (form: object) => void>()
/**
 * Does nothing for an id that was never requested. Advancing by 0 lets the promise callbacks run
 * without bringing the later timers due.
 */
const arrive = async (id: number) => {
  answers.get(String(id))?.({ name: 'Wellness' })
  await jest.advanceTimersByTimeAsync(0)
}

beforeEach(() => {
  jest.useFakeTimers()
  open.mockClear()
  // The same server and site as in anna's URL, so her form links fit the account in use.
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
  answerRequests(
    ({ path }) =>
      new Promise((resolve) => {
        // Kept under the last part of the path, which is the form's id. The request stays pending
        // until `arrive` calls this.
        answers.set(path.split('/').at(-1) ?? '', (body) => resolve({ body }))
      }),
  )
})

test('of two links in a row the newer one opens, whichever the server answers first', async () => {
  const { handler } = startHandler()
  await handler.handle(formLink(5))
  await handler.handle(formLink(6))
  // Form 6 was asked for last but is answered first. The late answer for form 5 must then open
  // nothing.
  await arrive(6)
  await jest.advanceTimersByTimeAsync(1000)
  await arrive(5)
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([6])
})

// A payload with a count goes back that many screens to the form that is open: 0 if it's on top, 1
// if another lies above it. A payload with a name opens the form anew.
test.each<[string, FormViewParams[], object]>([
  ['half filled in', [{ formId: 5 }], { count: 0 }],
  ['gone on with', [{ formId: 5, userId: 7, unfinishedKey: 'unfinished/1' }], { count: 0 }],
  ['half filled in below another', [{ formId: 5 }, { formId: 6 }], { count: 1 }],
  ['gone on with, and saved', [{ formId: 5, formName: 'Saved', unfinishedKey: 'unfinished/1' }], { name: 'FormView' }],
  ['blank below another', [{ formId: 5, formName: 'Blank' }, { formId: 6 }], { name: 'FormView' }],
  ['open for others', [{ formId: 5, userIds: [3, 4] }], { name: 'FormView' }],
  ['not open', [{ formId: 6 }], { name: 'FormView' }],
])('a reminder that comes again leads back to its form: %s', async (_, forms, payload) => {
  // The key decides which forms have unsaved work: rows without a formName get 'form', the key
  // held below. 'Saved' and 'Blank' get keys of their own, hold nothing, and are opened anew.
  const routes = forms.map((params) => ({ key: params.formName ?? 'form', name: 'FormView', params }))
  const stack = jest.spyOn(navigationRef, 'getRootState').mockReturnValue(Object({ routes }))
  const release = unsavedWork.hold('form')
  const { handler } = startHandler()
  await handler.handle(formLink(5))
  await arrive(5)
  await jest.advanceTimersByTimeAsync(1000)
  // Arrays must match in length too, so this also proves that there was just one step.
  expect(open.mock.calls).toMatchObject([[{ payload }]])
  release()
  stack.mockRestore()
})

test('nothing opens for somebody who has signed out, or in as another, in the meantime', async () => {
  const { accounts, auth, handler } = startHandler()
  await handler.handle(formLink(5))
  await arrive(5)
  // Signed out after the answer but before the wait is over, so the state has to be checked again
  // right before opening. The second half does the same with a change of account.
  auth.isSignedIn = false
  await jest.advanceTimersByTimeAsync(1000)
  auth.isSignedIn = true
  await handler.handle(formLink(5))
  await arrive(5)
  accounts.currentAccount = { ...anna, username: 'ben' }
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([])
})

test('without a connection a link opens a form that the device keeps, or says why not and is forgotten', async () => {
  openDialogs.length = 0
  const { handler, offline } = startHandler()
  Object.assign(offline, { hasSession: false, isOfflineMode: true, trouble: 'offline' })
  // No answer is needed here, since the form comes from the device.
  await handler.handle(formLink(5))
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([5])
  await handler.handle(formLink(6))
  await jest.advanceTimersByTimeAsync(1000)
  expect(openDialogs).toMatchObject([{ message: expect.stringContaining('No network connection') }])

  Object.assign(offline, { hasSession: true, isOfflineMode: false, trouble: null })
  // The connection is back, but the link to form 6 was dropped with its dialog, so the list stays
  // at [5].
  handler.openWaiting()
  await arrive(6)
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([5])
})

test.each([
  ['connecting', ['OK']],
  ['signedOut', ['Cancel', 'Sign in']],
])('while the server has not let the user in again (%s), a link ends no session', async (trouble, buttons) => {
  openDialogs.length = 0
  const { auth, handler, offline } = startHandler()
  const requireSignIn = jest.spyOn(auth, 'requireSignIn')
  Object.assign(offline, { hasSession: false, isOfflineMode: true, trouble })
  await handler.handle(formLink(6))
  await jest.advanceTimersByTimeAsync(7000)
  // No dialog, or one without buttons of its own, counts as a lone OK.
  const texts = openDialogs.at(-1)?.buttons?.map(({ text }) => text) ?? ['OK']
  expect(texts).toEqual(buttons)
  if (trouble === 'signedOut') pressDialogButton('Sign in')
  // Signing in from the dialog hands a route to the store that KelvoraNav watches, which pushes it
  // after the reconnect. requireSignIn stays unused, so the session is kept.
  expect(offline.setReconnectNavScreen).toHaveBeenCalledTimes(trouble === 'signedOut' ? 1 : 0)
  expect(requireSignIn).not.toHaveBeenCalled()
})

test('a session that was renewed in the background opens no link before somebody has signed in', async () => {
  const { auth, handler } = startHandler()
  auth.isSignedIn = false
  await handler.handle(formLink(5))
  // Called while nobody is signed in, this must open nothing and yet keep the link, since the same
  // link has to open at the second call.
  handler.openWaiting()
  await arrive(5)
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([])
  auth.isSignedIn = true
  handler.openWaiting()
  await arrive(5)
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([5])
})

test.each([
  ['a form', formLink(5)],
  ['a page', 'https://login.example.com/settings'],
  ["another user's form", formLink(5).replace('anna', 'ben')],
  ['a sign-in', 'kelvora://login?server=club.com&site=rowing&token=t'],
  ['a former app', 'kelvora://migrate?app=athlete&cipher=a&iv=b'],
])('a link to %s leads nowhere at a kiosk before the coach has shown who they are', async (_, link) => {
  // The step it receives is never run, so a call of dispatch, navigate or leave would have gone
  // past the kiosk. The single call shows that the link did get that far.
  const secureNavigation = jest.fn()
  const navigate = jest.spyOn(navigationRef, 'navigate').mockImplementation()
  const { auth, handler } = startHandler(secureNavigation)
  const leave = jest.spyOn(auth, 'leave')
  await handler.handle(link)
  await arrive(5)
  await jest.advanceTimersByTimeAsync(1000)
  expect(secureNavigation).toHaveBeenCalledTimes(1)
  for (const step of [open, navigate, leave]) expect(step).not.toHaveBeenCalled()
})

test.each([true, false])(
  'a provider leads back into a kiosk only where its page was opened there: %s',
  async (isOpened) => {
    const secureNavigation = jest.fn()
    const navigate = jest.spyOn(navigationRef, 'navigate').mockImplementation()
    // Spying on a method that is spied on already can return the same spy with its earlier calls,
    // which would spoil the count.
    navigate.mockClear()
    const { auth, handler } = startHandler(secureNavigation)
    // The answer decides alone: with true the link navigates without asking the kiosk, with false
    // it's dropped, again without asking.
    auth.awaitsProvider = () => isOpened
    await handler.handle('https://login.example.com/oauth/club.com/rowing?code=c&state=s')
    expect(navigate).toHaveBeenCalledTimes(isOpened ? 1 : 0)
    expect(secureNavigation).not.toHaveBeenCalled()
  },
)

/**
 * The account travels as encoded JSON, and its username belongs to neither of the saved accounts.
 */
const handover = (url: string) =>
  `kelvora://open?migration=${encodeURIComponent(JSON.stringify({ URL: `https://${url}/rowing`, username: 'cleo' }))}`

// In the second row club.com stands before the @, where a URL keeps user information. The host is
// other.com, and that is the name the dialog has to show.
test.each([
  ['club.com', `kelvora://login?server=club.com&site=rowing&token=t`],
  ['other.com', `kelvora://login?server=club.com@other.com&site=rowing&token=t`],
  ['club.com', handover('club.com')],
  ['other.com', handover('other.com')],
  ['other.com', 'https://login.example.com/oauth/other.com/rowing?code=c&state=s'],
])('a device that knows accounts asks before a new server or a new kiosk: %s, by %s', async (server, link) => {
  const navigate = jest.spyOn(navigationRef, 'navigate').mockImplementation()
  navigate.mockClear()
  openDialogs.length = 0
  const { auth, handler } = startHandler()
  Object.assign(auth, { isAuthed: false, isSignedIn: false })
  await handler.handle(link)
  // Only a sign-in link to the known server goes ahead unasked. A handover asks even at club.com.
  // No dialog is answered here, so wherever one opens, nothing navigates.
  const isKnown = server === 'club.com' && !link.includes('migration')
  expect(openDialogs.map(({ title }) => title)).toEqual(isKnown ? [] : [`Sign in at ${server}?`])
  expect(navigate).toHaveBeenCalledTimes(isKnown ? 1 : 0)
})
