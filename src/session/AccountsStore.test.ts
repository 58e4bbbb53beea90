/*
 * Checks which account is active, which is current, and which id a user gets. Stores made one
 * after another on `defaultStorage` find what the earlier ones saved, much as after a restart of
 * the app. They also share the connection of `kelvoraAPI`, from which `idFor` takes the site.
 */
import { kelvoraAPI, type UserRecord } from '@/api'
import { storedTexts } from '@/platform/key-value/double'
import { accountStorage, defaultStorage, type SavedAccount } from '@/storage'

import { AccountsStore } from './AccountsStore'

const account = (id: number, username: string, active = false): SavedAccount => ({
  id,
  type: 'password',
  active,
  url: 'https://demo.example.com/northside',
  username,
})

// What a store saves outlives it: without this, accounts and owners from one test would turn up in
// the next.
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
  // A new store has only the saved `active` flag to find its current account by.
  expect(new AccountsStore(defaultStorage).currentAccount?.username).toBe('anna')
})

test('a user who is not remembered stays current while the saved accounts change', () => {
  const store = new AccountsStore(defaultStorage)
  store.addAccount(account(1, 'anna', true))
  store.setCurrentAccount({ ...account(2, 'ben', true), type: 'session' })
  // Account 1 is changed without `active` and isn't the current one, which is 2, so only the list
  // is replaced.
  store.updateAccount(1, { pinEnabled: true })
  expect(store.currentAccount?.username).toBe('ben')
})

/**
 * Connects first, then asks a fresh store, so an id can be found again only through the storage or
 * by working it out anew.
 */
const idAt = (site: string, user: UserRecord, name?: string, openedId?: number) => {
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite(site)
  return new AccountsStore(defaultStorage).idFor(user, name, openedId)
}

describe('whose account it is', () => {
  const anna = { id: 7, username: 'anna' }

  test('a user has one id for good, under whatever name they sign in', () => {
    const id = idAt('northside', anna, 'Anna@example.com')
    expect(idAt('northside', { id: 7, username: 'anna.berg' })).toBe(id)
    expect(idAt('northside', anna)).toBe(id)
    expect(idAt('west', anna)).not.toBe(id)

    const store = new AccountsStore(defaultStorage)
    const annas = account(id, 'Anna@example.com')
    // Each sign-in replaces the names noted for an account. It was the last one at this site, as
    // "anna", that makes this name lead here.
    expect(store.isAccountOf(annas, 'anna', annas.url)).toBe(true)
    expect(store.isAccountOf(annas, 'anna', 'https://demo.example.com/west')).toBe(false)
    expect(store.isAccountOf(annas, 'ben', annas.url)).toBe(false)
  })

  test('a device that is too full to note it finds the same account again', () => {
    const id = idAt('northside', anna)
    // With no saved accounts or owners to read, the id is worked out from the site's address and
    // user id 7 alone.
    const full = new AccountsStore({ get: () => undefined, hasUnreadable: false, set: () => false })
    expect(full.idFor(anna)).toBe(id)
  })

  test('a name that has been passed on leads to the new user, and the former one keeps their account', () => {
    const heir = { id: 8, username: 'anna' }
    const ids = [anna, heir].map((user) => idAt('northside', user))
    expect(new Set(ids).size).toBe(2)
    // This notes "anna.berg" in place of "anna" for user 7, so below "anna" leads only to user 8.
    expect(idAt('northside', { ...anna, username: 'anna.berg' })).toBe(ids[0])
    const store = new AccountsStore(defaultStorage)
    expect(ids.map((id) => store.isAccountOf(account(id, ''), 'anna', account(id, '').url))).toEqual([false, true])
  })

  test('accounts of the version before are known by their offline copy, else by their name in any spelling', () => {
    const store = new AccountsStore(defaultStorage)
    for (const [id, name] of [
      [1, 'martin.osei'],
      [2, 'Martin.Osei'],
      [3, 'physio'],
      [4, 'maya.thornton'],
    ] as const) {
      store.addAccount(account(id, name))
    }
    accountStorage(3).set('settings', JSON.parse('{"offlineUser":{"user":{"id":"30","username":"physio"}}}'))
    accountStorage(4).set('settings', JSON.parse('{"offlineUser":{"user":{"id":40}}}'))
    const martin = { id: 10, username: 'martin.osei' }
    // Accounts 1 and 2 both match when case is ignored; the exact spelling picks 2, then 1. In the
    // third call the opened account, 2, goes before the name.
    expect(idAt('northside', martin, 'Martin.Osei')).toBe(2)
    expect(idAt('northside', martin, 'martin.osei')).toBe(1)
    expect(idAt('northside', martin, 'martin.osei', 2)).toBe(2)
    // The offline copy names another user, so the equal name doesn't count. For account 4 it is
    // the other way round: id 40 decides, though no name matches.
    expect(idAt('northside', { id: 31, username: 'physio' })).not.toBe(3)
    expect(idAt('northside', { id: 40, username: 'mthornton' }, 'maya@example.com')).toBe(4)
  })
})
