/*
 * Drives a started `OfflineStore` through doubles for requests, network and app state, and reads
 * the verdict from `isOnline`. Each check may ask the internet first and the server second, so
 * `sentRequests` shows how far it went. Answers have to be set before the event that starts a
 * check. Tests about pauses and silence run on fake timers; where the others have to wait, they
 * use `settled`.
 */
import { IUserService, kelvoraAPI, setRequestConfig } from '@/api'
import { answerRequests, HttpFailure, sentRequests } from '@/platform/http/double'
import { changeAppState } from '@/platform/lifecycle/double'
import { changeNetwork, loseConnection, regainConnection } from '@/platform/network/double'
import { CurrentStorage } from '@/storage'

import { OfflineStore } from './OfflineStore'

/**
 * Lets promise callbacks that are already due run first. Under fake timers `setImmediate` stands
 * still as well, so those tests advance the clock instead.
 */
const settled = () => new Promise(setImmediate)

let store: OfflineStore
let stop: () => void

beforeEach(async () => {
  kelvoraAPI.setServer('demo.example.com')
  // Without a site `checkConnection` would take any network for reachable and ask nothing.
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('com.example.qpx')
  answerRequests(() => ({ status: 200 }))
  store = new OfflineStore(new CurrentStorage())
  stop = store.start()
  // `start` reads the network without being awaited. Once that is over the list is emptied, so
  // that a test counts its own requests alone.
  await settled()
  sentRequests.length = 0
})

afterEach(() => {
  stop()
  regainConnection()
})

test('the app is offline at once, and online again when something answers', async () => {
  loseConnection()
  expect(store.isOnline).toBe(false)
  answerRequests(() => ({ status: 503 }))
  regainConnection()
  await settled()
  expect(store.isOnline).toBe(false)

  answerRequests(() => ({ status: 200 }))
  changeAppState('background')
  // Coming to the foreground reads the network again, which starts a check without waiting for the
  // pause to end.
  changeAppState('active')
  await settled()
  expect(store.isOnline).toBe(true)
  // The failed check asked both the internet and the server, the second one was content with its
  // first answer: 2 + 1.
  expect(sentRequests).toHaveLength(3)
})

test('a network without a server is asked again by itself, after growing pauses', async () => {
  jest.useFakeTimers()
  answerRequests(() => ({ status: 503 }))
  loseConnection()
  regainConnection()
  await jest.advanceTimersByTimeAsync(1000 + 2000 + 4000)
  // One check at once and one after each of the three pauses, with two requests each: 4 × 2 = 8.
  expect([store.isOnline, sentRequests.length]).toEqual([false, 8])
  answerRequests(() => ({ status: 200 }))
  await jest.advanceTimersByTimeAsync(8000)
  expect(store.isOnline).toBe(true)
  jest.useRealTimers()
})

test('a network that the system takes for a dead end is one only if nothing answers', async () => {
  changeNetwork({ isInternetReachable: false })
  // A new doubt counts until the store's own check has an answer. Repeated below, it is no longer
  // new and changes nothing.
  expect(store.isOnline).toBe(false)
  await settled()
  expect(store.isOnline).toBe(true)
  // Android tells again and again.
  changeNetwork({ isInternetReachable: false })
  expect(store.isOnline).toBe(true)

  loseConnection()
  answerRequests(() => ({ status: 503 }))
  changeNetwork({ isConnected: true })
  await settled()
  expect(store.isOnline).toBe(false)
})

test('a server that is silent tells of a network that leads nowhere, and one that answers of its way there', async () => {
  jest.useFakeTimers()
  let isSiteThere = false
  answerRequests(({ origin }) => {
    if (isSiteThere && origin.includes('demo.example.com')) return { body: {} }
    throw new HttpFailure('No way to the host', undefined, 'unknownHost')
  })
  await IUserService.isLoggedIn().catch(() => {})
  await jest.advanceTimersByTimeAsync(0)
  expect(store.isOnline).toBe(false)
  // A club's network may let through little else.
  isSiteThere = true
  // The first retry comes after a second. The internet is still silent, but the site's answer is
  // enough.
  await jest.advanceTimersByTimeAsync(1000)
  expect(store.isOnline).toBe(true)
  jest.useRealTimers()
})

test('a network that swallows every question leads nowhere, too, and a server that takes its time is there', async () => {
  jest.useFakeTimers()
  setRequestConfig({ timeout: 1_200_000 })
  let isSwallowed = false
  answerRequests(({ path }) => (isSwallowed || path.endsWith('isLoggedIn') ? new Promise(() => {}) : { body: {} }))
  void IUserService.isLoggedIn().catch(() => {})
  await jest.advanceTimersByTimeAsync(60_000)
  expect(store.isOnline).toBe(true)
  isSwallowed = true
  void IUserService.isLoggedIn().catch(() => {})
  // The request timeout is twenty minutes, so the check has to give up by itself to be done within
  // this one.
  await jest.advanceTimersByTimeAsync(60_000)
  expect(store.isOnline).toBe(false)
  jest.useRealTimers()
})

test('a network that lets through nothing but a site is one for whoever has still to name theirs', () => {
  kelvoraAPI.reset()
  answerRequests(() => ({ status: 503 }))
  changeNetwork({ isInternetReachable: false })
  // With no site named, the check reaches its verdict before its first `await`, so there is
  // nothing to wait for here.
  expect(store.isOnline).toBe(true)
})

test('an answer from before the connection was lost again counts for nothing', async () => {
  const answer = Promise.withResolvers<object>()
  answerRequests(() => answer.promise)
  loseConnection()
  regainConnection()
  loseConnection()
  // The second loss has set `runningCheck` to null, so the check that gets this answer finds
  // itself outdated and leaves `isOnline` alone.
  answer.resolve({ status: 200 })
  await settled()
  expect(store.isOnline).toBe(false)
})

test('somebody who works offline is online when their server answers, though it has ended the session', async () => {
  store.setIsAuthedOffline(true)
  answerRequests(() => ({ body: { __is_rpc_exception__: true, type: 'NotLoggedInException' } }))
  loseConnection()
  regainConnection()
  await settled()
  // With `isAuthedOffline` set, the check skips the internet and asks the server alone.
  expect(sentRequests.map(({ path }) => path)).toEqual(['/northside/api/v2/user/ping'])
  expect(store.isOnline).toBe(true)
})

test('a question that is never answered keeps nobody offline whose server is back', async () => {
  jest.useFakeTimers()
  setRequestConfig({ timeout: 1_200_000 })
  store.setIsAuthedOffline(true)
  answerRequests(() => new Promise(() => {}))
  loseConnection()
  regainConnection()
  await jest.advanceTimersByTimeAsync(5000)
  answerRequests(() => ({ body: {} }))
  // In this time the hanging ping must be given up and a new one sent, which gets the answer set
  // above.
  await jest.advanceTimersByTimeAsync(15_000)
  expect(store.isOnline).toBe(true)
  jest.useRealTimers()
})

test.each([
  ['wifi', false],
  ['ethernet', false],
  ['cellular', true],
  ['other', true],
] as const)('%s costs mobile data: %s', (type, isMobile) => {
  // Whatever is neither wifi nor ethernet counts as mobile, so an unfamiliar type holds downloads
  // back if the account forbids them on mobile data.
  changeNetwork({ type })
  expect(store.isUsingMobileData).toBe(isMobile)
})
