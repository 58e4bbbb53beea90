import { runInAction } from 'mobx'

import { track } from '@/analytics'
import { navigationRef, unsavedWork } from '@/navigation'
import { answerRequests, HttpFailure, sentRequests } from '@/platform/http/double'

import { startKiosk } from './kioskForTests'

jest.mock('@/analytics', () => ({ ...jest.requireActual<object>('@/analytics'), track: jest.fn() }))

const open = jest.spyOn(navigationRef, 'dispatch').mockImplementation()
const PAUSE = 120_000
const refuse = () => ({ body: { __is_rpc_exception__: true, type: 'NotLoggedInException', value: {} } })

beforeEach(() => {
  jest.useFakeTimers()
  jest.spyOn(console, 'warn').mockImplementation()
  sentRequests.length = 0
  open.mockClear()
  jest.mocked(track).mockClear()
})

test('a server that does not answer is left alone after three pings, until somebody signs in again', async () => {
  answerRequests(() => {
    throw new HttpFailure('The request to 10.0.0.255 timed out', undefined, 'tooLate')
  })
  const { auth, stop } = startKiosk()
  await jest.advanceTimersByTimeAsync(5 * PAUSE)
  expect(sentRequests).toHaveLength(3)
  expect(open).not.toHaveBeenCalled()
  const message = 'The request to IP_ADDRESS_REDACTED timed out'
  expect(track).toHaveBeenCalledWith('Kelvora Pinger Timeout', expect.objectContaining({ message }))

  for (const isAuthed of [false, true]) runInAction(() => Object.assign(auth, { isAuthed }))
  await jest.advanceTimersByTimeAsync(PAUSE)
  expect(sentRequests).toHaveLength(4)
  stop()
  await jest.advanceTimersByTimeAsync(PAUSE)
  expect(sentRequests).toHaveLength(4)
})

test('when the server has ended the session somebody has to sign in, but not over what is being typed', async () => {
  answerRequests(refuse)
  const requireSignIn = jest.fn(async () => 'LastLogin' as const)
  const { stop } = startKiosk({ auth: { requireSignIn } })
  const save = unsavedWork.hold()
  await jest.advanceTimersByTimeAsync(4 * PAUSE)
  expect(requireSignIn).not.toHaveBeenCalled()
  save()
  await jest.advanceTimersByTimeAsync(PAUSE)
  expect(requireSignIn).toHaveBeenCalledTimes(1)
  expect(open).toHaveBeenCalledWith(
    expect.objectContaining({ payload: expect.objectContaining({ name: 'LastLogin' }) }),
  )
  stop()
})
