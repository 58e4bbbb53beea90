/*
 * Checks that a sign-in screen is pushed when the server's answer means the session is over, and
 * nothing when the request fails.
 */
import { kelvoraAPI } from '@/api'
import { navigationRef } from '@/navigation'
import { answerRequests } from '@/platform/http/double'

import { checkSession } from './sessionCheck'

const open = jest.spyOn(navigationRef, 'dispatch').mockImplementation()

beforeAll(() => {
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
})

test.each([
  ['the session is over', { body: null }, ['LastLogin']],
  ['the session goes on', { body: {} }, []],
  ['the server has a fault', { status: 500 }, []],
])('when %s', async (_, reply, opened) => {
  // The cases share one spy, so calls left from an earlier case would be counted here.
  open.mockClear()
  answerRequests(() => reply)
  await checkSession({ isAuthed: true, requireSignIn: async () => 'LastLogin' })
  expect(open.mock.calls.map(([action]) => Object(action).payload.name)).toEqual(opened)
})
