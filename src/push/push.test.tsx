/*
 * Runs the controller and the real PushStore against doubles of the server, the push service and
 * the system's notifications. Tests change observable accounts and the connection, to which the
 * controller's reactions answer, then read the requests sent and the notifications shown.
 * Accounts, storage and doubles outlive a test, so the hooks around each one reset what the next
 * depends on.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { observable, runInAction } from 'mobx'
import { Text } from 'react-native'

import { kelvoraAPI } from '@/api'
import { answerRequests, sentRequests } from '@/platform/http/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { notificationState, pressInBackground, shownNotifications } from '@/platform/notifications/double'
import { push, pushState, receiveMessage, receiveMessageInBackground, showBySystem } from '@/platform/push/double'
import { defaultStorage } from '@/storage'

import { NotificationsController, PushNotificationProvider, registerBackgroundHandlers, usePushNotification } from '.'

/**
 * Both are on the same site, so their owners differ in the user name alone.
 */
const anna = { id: 1, url: 'https://club.com/rowing', username: 'anna' }
const ben = { ...anna, id: 2, username: 'ben' }
/**
 * Observable, because the controller's reactions must notice changes. Jest lets the hoisted mock
 * factories below use outside variables whose names begin with "mock".
 */
const mockAuth = observable({ isAuthed: false, setFarewell: () => {} })
const mockAccounts = observable({ currentAccount: null as typeof anna | null })
const mockOffline = observable({ isOnline: true })
jest.mock('@/session', () => ({ useAccounts: () => mockAccounts, useAuth: () => mockAuth }))
jest.mock('@/offline', () => ({ useOffline: () => mockOffline }))

/**
 * The mocked setFarewell does nothing, so this button releases the device as a sign-out would.
 */
const Screen = () => {
  const pushes = usePushNotification()
  return <Text onPress={() => pushes.releaseDevice(mockOffline.isOnline)}>Leave</Text>
}

const leave = () => fireEvent.press(screen.getByText('Leave'))

/**
 * With null it is like a session that ended: nothing releases the device.
 */
const signIn = (account: typeof anna | null) =>
  act(async () => runInAction(() => Object.assign(mockAccounts, { currentAccount: account })))

/**
 * Empties the list, so that the next call tells of newer requests alone.
 */
const asked = () => sentRequests.splice(0).map(({ path, body }) => [path.split('/').at(-1), body])
/**
 * Reads the token when called, so it belongs after the step that may replace the token.
 */
const registration = () => [
  ['deregisterDevice', { token: pushState.token }],
  ['registerDevice', { deviceToken: pushState.token, deviceType: 1 }],
]

const App = ({ isShared = false }) => (
  <PushNotificationProvider>
    <NotificationsController isShared={isShared} />
    <Screen />
  </PushNotificationProvider>
)

beforeEach(async () => {
  defaultStorage.remove('isPushMuted')
  shownNotifications.clear()
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
  answerRequests(() => ({}))
  runInAction(() => Object.assign(mockAuth, { isAuthed: true }))
  await render(<App />)
})

afterEach(() => signIn(null))

test('the server is told of the device once for each account that signs in', async () => {
  await signIn(anna)
  expect(asked()).toEqual(registration())
  // A new object with the same id: the reaction's value stays the same and nothing runs.
  await signIn({ ...anna })
  expect(asked()).toEqual([])
  await signIn(ben)
  expect(asked()).toEqual(registration())

  // Taken before leaving, because a release ends by giving the token up.
  const [farewell] = registration()
  await leave()
  expect(asked()).toEqual([farewell])
  // The id has to change in between, or the reaction wouldn't fire for ben again.
  await signIn(null)
  await signIn(ben)
  expect(asked()).toEqual(registration())
})

test('somebody who wants no messages is asked once at each sign-in', async () => {
  const ask = jest.spyOn(push, 'requestPermission').mockResolvedValue(false)
  await signIn(anna)
  await signIn({ ...anna })
  expect(ask).toHaveBeenCalledTimes(1)
  await signIn(null)
  await signIn(anna)
  // A refusal clears the owner, so the second sign-in isn't taken for one already registered.
  expect(ask).toHaveBeenCalledTimes(2)
  expect(asked()).toEqual([])
  ask.mockRestore()
})

test('whoever signs out before they have answered gets no messages', async () => {
  const { promise, resolve: answer } = Promise.withResolvers<boolean>()
  const ask = jest.spyOn(push, 'requestPermission').mockReturnValue(promise)
  await signIn(anna)
  await leave()
  // Drops the release's own request; what follows must come from the late answer.
  asked()
  await act(async () => answer(true))
  expect(asked()).toEqual([])
  ask.mockRestore()
})

test('whoever signs out while the device is being registered gets no messages', async () => {
  const { promise, resolve: answer } = Promise.withResolvers<object>()
  answerRequests(() => promise)
  await signIn(anna)
  // Not awaited yet: the release waits for the answer that the next line gives.
  const left = leave()
  answer({})
  await left
  // One comes from the registration, one from the release. Once answered, the registration finds
  // its owner gone and stops before registerDevice.
  expect(asked().map(([operation]) => operation)).toEqual(['deregisterDevice', 'deregisterDevice'])
})

test('messages are shown and counted, wherever the app is', async () => {
  registerBackgroundHandlers()
  await signIn(anna)
  receiveMessage({ title: 'Training', body: 'At six' })
  receiveMessageInBackground({})
  // Nobody awaits what fireNotification starts, so this lets it settle.
  await act(async () => {})
  expect([...shownNotifications.values()]).toMatchObject([
    { title: 'Training', body: 'At six' },
    { title: 'Varnholt QPX', body: '' },
  ])
  expect(notificationState.badge).toBe(2)

  pressInBackground([...shownNotifications.keys()][0] ?? '')
  expect(shownNotifications.size).toBe(1)
})

test('after a sign-out without a connection, nobody sees the messages that the server goes on sending', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  registerBackgroundHandlers()
  await signIn(anna)
  const annasToken = pushState.token
  await showBySystem('For Anna', annasToken)
  expect(shownNotifications.size).toBe(1)

  runInAction(() => Object.assign(mockOffline, { isOnline: false }))
  loseConnection()
  // Offline, no deregistration is sent: the device is muted and its channel removed.
  await leave()
  await signIn(null)
  await showBySystem('For Anna', annasToken)
  receiveMessageInBackground({ title: 'For Anna' })
  expect(shownNotifications.size).toBe(0)

  regainConnection()
  // Being online again makes the controller give up the former token, which also ends the muting.
  await act(async () => runInAction(() => Object.assign(mockOffline, { isOnline: true })))
  await signIn(ben)
  await showBySystem('For Anna', annasToken)
  await showBySystem('For Ben', pushState.token)
  expect([...shownNotifications.values()]).toMatchObject([{ title: 'For Ben' }])
})

test('whoever signs in where a session has ended gets no messages of its user', async () => {
  await signIn(anna)
  const annasToken = pushState.token
  await showBySystem('For Anna', annasToken)
  await signIn(null)
  // Nobody left, but the stored owner isn't ben: anna is silenced and her token given up before he
  // is registered.
  await signIn(ben)
  await showBySystem('For Anna', annasToken)
  expect(shownNotifications.size).toBe(0)
})

test("a team that shares the device sees none of its coach's messages, who gets them again with the device", async () => {
  await signIn(anna)
  const formerToken = pushState.token
  await showBySystem('For Anna', formerToken)
  asked()
  await screen.rerender(<App isShared />)
  expect(shownNotifications.size).toBe(0)
  expect(asked()).toEqual([['deregisterDevice', { token: formerToken }]])
  // While the device is shared no reaction watches the accounts, so signing in registers nobody.
  await signIn(null)
  await signIn(anna)
  expect(asked()).toEqual([])
  await showBySystem('For Anna', formerToken)
  expect(shownNotifications.size).toBe(0)

  // The effect starts its reaction again, which fires at once for the account already signed in.
  await screen.rerender(<App />)
  expect(asked()).toEqual(registration())
})
