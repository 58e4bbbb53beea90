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

test('a user has one id on a site for good; users without a name have none in common', () => {
  const now = jest.spyOn(Date, 'now')
  const idAt = (time: number, username: string, url?: string) => {
    now.mockReturnValue(time)
    return new AccountsStore(defaultStorage).idFor(username, url)
  }
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  expect([idAt(10, 'anna'), idAt(11, 'anna'), idAt(12, 'anna', 'https://other.example.com/west')]).toEqual([10, 10, 12])
  expect([idAt(13, ' '), idAt(14, ' ')]).toEqual([13, 14])

  const store = new AccountsStore(defaultStorage)
  store.addAccount(account(5, 'saved earlier'))
  store.idFor('saved earlier')
  store.removeAccount(5)
  expect(store.idFor('saved earlier')).toBe(5)
})
