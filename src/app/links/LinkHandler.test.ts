import { kelvoraAPI } from '@/api'
import { navigationRef } from '@/navigation'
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
const formLink = (id: number) => `kelvora://open?user=anna&site=https://club.com/rowing&module=form&id=${id}`

const startHandler = () => {
  const accounts = {
    accounts: [],
    clearActiveAccount() {},
    currentAccount: anna,
    isAccountOf: (account: SavedAccount | null, username: string) => account?.username === username,
    switchAccount: () => true,
  }
  const auth = { isAuthed: true, isSignedIn: true, logout: async () => true as const }
  const handler = new LinkHandler({ accounts, auth, pushes: { releaseDevice: async () => {} } })
  return { accounts, auth, handler }
}

const open = jest.spyOn(navigationRef, 'dispatch').mockImplementation()
const openedForms = () => open.mock.calls.map(([action]) => Object(action).payload.params.formId)

/** Forms that the server sends when a test says so, by their id. */
const answers = new Map<string, (form: object) => void>()
const arrive = async (id: number) => {
  answers.get(String(id))?.({ name: 'Wellness' })
  await jest.advanceTimersByTimeAsync(0)
}

beforeEach(() => {
  jest.useFakeTimers()
  open.mockClear()
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
  answerRequests(
    ({ path }) =>
      new Promise((resolve) => {
        answers.set(path.split('/').at(-1) ?? '', (body) => resolve({ body }))
      }),
  )
})

test('of two links in a row the newer one opens, whichever the server answers first', async () => {
  const { handler } = startHandler()
  await handler.handle(formLink(5))
  await handler.handle(formLink(6))
  await arrive(6)
  await jest.advanceTimersByTimeAsync(1000)
  await arrive(5)
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([6])
})

test('nothing opens for somebody who has signed out, or in as another, in the meantime', async () => {
  const { accounts, auth, handler } = startHandler()
  await handler.handle(formLink(5))
  await arrive(5)
  auth.isAuthed = false
  await jest.advanceTimersByTimeAsync(1000)
  auth.isAuthed = true
  await handler.handle(formLink(5))
  await arrive(5)
  accounts.currentAccount = { ...anna, username: 'ben' }
  await jest.advanceTimersByTimeAsync(1000)
  expect(openedForms()).toEqual([])
})
