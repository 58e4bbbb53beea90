/*
 * Lets hours pass on a fake clock and checks how often a kiosk pings its server and what follows a
 * failure. Silence makes the pings rarer and is only reported, while an answer that the session is
 * over leads to the sign-in, unless unsaved work is held.
 */
import { track } from '@/analytics'
import { navigationRef, unsavedWork } from '@/navigation'
import { answerRequests, HttpFailure, sentRequests } from '@/platform/http/double'

import { startKiosk } from './kioskForTests'

// Only track is replaced; the rest of the module stays real.
jest.mock('@/analytics', () => ({ ...jest.requireActual<object>('@/analytics'), track: jest.fn() }))

const open = jest.spyOn(navigationRef, 'dispatch').mockImplementation()
const PAUSE = 120_000
const HOUR = 3_600_000
const refuse = () => ({ body: { __is_rpc_exception__: true, type: 'NotLoggedInException', value: {} } })

beforeEach(() => {
  jest.useFakeTimers()
  jest.spyOn(console, 'warn').mockImplementation()
  sentRequests.length = 0
  open.mockClear()
  jest.mocked(track).mockClear()
})

test('a server that does not answer is asked ever more rarely, and as often as before once it is back', async () => {
  answerRequests(() => {
    throw new HttpFailure('The request to 10.0.0.255 timed out', undefined, 'tooLate')
  })
  const { stop } = startKiosk()
  await jest.advanceTimersByTimeAsync(4 * HOUR)
  // At one ping every two minutes, four hours would bring 120, so fewer than 60 shows that the
  // pauses grow.
  expect(sentRequests.length).toBeGreaterThan(40)
  expect(sentRequests.length).toBeLessThan(60)
  expect(open).not.toHaveBeenCalled()
  const message = 'The request to IP_ADDRESS_REDACTED timed out'
  expect(track).toHaveBeenCalledWith('Kelvora Pinger Timeout', expect.objectContaining({ message }))

  answerRequests(() => ({ body: {} }))
  // Five minutes leave time for a ping that succeeds, which brings the pause back to two minutes.
  // The hour after it then holds 60 / 2 = 30 pings.
  await jest.advanceTimersByTimeAsync(HOUR / 12)
  sentRequests.length = 0
  await jest.advanceTimersByTimeAsync(HOUR)
  expect(sentRequests).toHaveLength(30)
  stop()
  await jest.advanceTimersByTimeAsync(HOUR)
  expect(sentRequests).toHaveLength(30)
})

test('when the server has ended the session somebody has to sign in, but not over what is being typed', async () => {
  answerRequests(refuse)
  const requireSignIn = jest.fn(async () => 'LastLogin' as const)
  const { stop } = startKiosk({ auth: { requireSignIn } })
  // While this is held, each refusal is passed over and the pings go on at the usual pause. The
  // returned function lets go, so the next ping, one pause later, asks for the sign-in.
  const save = unsavedWork.hold('form')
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
