import { kelvoraAPI } from '@/api'
import { storedTexts } from '@/platform/key-value/double'
import { defaultStorage, type SavedAccount } from '@/storage'

import { AccountsStore } from './AccountsStore'

const account = (id: number, username: string, active = false): SavedAccount => ({
  id,
  type: 'password',
  active,
  url: 'https://demo.example.com/northside',
  username,
})

beforeEach(() => storedTexts.clear())

const activeIds = (store: AccountsStore) => store.accounts.filter(({ active }) => active).map(({ id }) => id)

test('one account at most is active; it is current, and so is its site', () => {
  const store = new AccountsStore(defaultStorage)
  store.addAccount(account(1, 'anna', true))
  store.addAccount({ ...account(2, 'ben', true), url: 'https://other.example.com/west' })
  store.addAccount(account(3, 'carl'))
  expect([activeIds(store), store.currentAccount?.id]).toEqual([[2], 2])
  expect(kelvoraAPI.kelvoraAPIUrl).toBe('https://other.example.com/west')

  expect([store.switchAccount(9), store.switchAccount(1)]).toEqual([false, true])
  expect(activeIds(store)).toEqual([1])
  expect(new AccountsStore(defaultStorage).currentAccount?.username).toBe('anna')
})

test('a user who is not remembered stays current while the saved accounts change', () => {
  const store = new AccountsStore(defaultStorage)
  store.addAccount(account(1, 'anna', true))
  store.setCurrentAccount({ ...account(2, 'ben', true), type: 'session' })
  store.updateAccount(1, { pinEnabled: true })
  expect(store.currentAccount?.username).toBe('ben')
})

test('a user has one id for good, under whatever name they sign in', () => {
  const now = jest.spyOn(Date, 'now')
  kelvoraAPI.setServer('demo.example.com')
  const idAt = (time: number, site: string, username: string, serverName?: string) => {
    now.mockReturnValue(time)
    kelvoraAPI.setSite(site)
    return new AccountsStore(defaultStorage).idFor(username, serverName)
  }
  expect(idAt(10, 'northside', 'Anna@example.com', 'anna')).toBe(10)
  expect(idAt(11, 'northside', 'anna')).toBe(10)
  expect(idAt(12, 'northside', 'Anna@example.com')).toBe(10)
  expect(idAt(13, 'west', 'anna')).toBe(13)

  const store = new AccountsStore(defaultStorage)
  const annas = { ...account(10, 'Anna@example.com'), url: 'https://demo.example.com/northside' }
  expect(store.isAccountOf(annas, 'anna', annas.url)).toBe(true)
  expect(store.isAccountOf(annas, 'anna', 'https://demo.example.com/west')).toBe(false)
  expect(store.isAccountOf(annas, 'ben', annas.url)).toBe(false)
})
