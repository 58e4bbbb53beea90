import { kelvoraAPI } from '@/api'
import { navigationRef } from '@/navigation'
import { answerRequests } from '@/platform/http/double'
import type { SavedAccount } from '@/storage'

import { checkSession } from './sessionCheck'

const anna: SavedAccount = {
  active: true,
  id: 1,
  type: 'password',
  url: 'https://club.com/rowing',
  username: 'anna',
}
const guest: SavedAccount = { ...anna, id: 2, type: 'session', username: 'guest' }
const open = jest.spyOn(navigationRef, 'dispatch').mockImplementation()

beforeAll(() => {
  kelvoraAPI.setServer('club.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
})

test.each([
  ['the session is over', anna, { body: null }, 'LastLogin'],
  ['the session of somebody who is not remembered is over', guest, { body: null }, 'Login'],
  ['the session goes on', anna, { body: {} }, undefined],
  ['the server has a fault', anna, { status: 500 }, undefined],
])('when %s', async (_, signedIn, reply, route) => {
  open.mockClear()
  const accounts = {
    currentAccount: signedIn as SavedAccount | null,
    setCurrentAccount(account: SavedAccount | null) {
      accounts.currentAccount = account
    },
    updateAccount(id: number) {
      if (id === anna.id) accounts.currentAccount = anna
      return id === anna.id
    },
  }
  const logout = async () => {
    accounts.currentAccount = null
    return true as const
  }
  answerRequests(() => reply)
  await checkSession({ isAuthed: true, logout }, accounts)
  expect(open.mock.calls.map(([action]) => Object(action).payload.name)).toEqual(route ? [route] : [])
  expect(accounts.currentAccount?.username).toBe(signedIn.username)
})
