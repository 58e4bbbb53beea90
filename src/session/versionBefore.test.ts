/*
 * Fills the device doubles with an account, its settings and its credentials, starts a session on
 * them, and checks which way in `findWayIn` gives. Where something stored can sign in, the first
 * test goes on to do so and looks whether account, kiosk settings and credentials are still there.
 * `startOn` comes first in each test: it empties and fills the doubles before the session starts,
 * and leaves the session in `running` for the clean-up.
 */
import { kelvoraAPI } from '@/api'
import { storedCredentials } from '@/platform/credentials/double'
import { storedTexts } from '@/platform/key-value/double'
import type { ProfileCredentials, SavedAccount } from '@/storage'

import { getProfileCredentialsFromKeychain } from './credentials'
import { anna, serve, startSession } from './sessionForTests'
import { findWayIn, type WayIn } from './wayIn'

/**
 * Ties three records together: the entry in the list of accounts, the store `kelvora1700000000000`
 * and the credentials under `kelvora:1700000000000`.
 */
const ID = 1_700_000_000_000
const url = 'https://demo.example.com/northside'

let running: ReturnType<typeof startSession>

/** The first start after the update, on what the version before has written. */
function startOn(account: Partial<SavedAccount>, credentials: Partial<ProfileCredentials>) {
  for (const stored of [storedCredentials, storedTexts]) stored.clear()
  const accounts = [
    { id: ID, type: 'password', active: true, url, username: 'anna', kelvoraVersion: '2024.20', ...account },
  ]
  const settings = { kioskMode: true, kioskFormIds: ['104'], offlineUser: anna }
  storedTexts.set('default', new Map([['accounts', JSON.stringify(accounts)]]))
  storedTexts.set(`kelvora${ID}`, new Map([['settings', JSON.stringify(settings)]]))
  // The password is kept apart as the secret, and the other fields travel as JSON in the user
  // name. `{ pinCode: '0420' }` gives the secret "pool-1" and a JSON text with `url`, `username`
  // and `pinCode`.
  const { password = 'pool-1', ...fields } = { url, username: 'anna', ...credentials }
  storedCredentials.set(`kelvora:${ID}`, { username: JSON.stringify(fields), secret: password })
  running = startSession({ keepsDevice: true })
  return running
}

beforeEach(() => {
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
  serve({ persistentUserLogin: () => anna })
})

afterEach(() => running.stop())

/**
 * An account with a provider needs both of them online: if one is empty, `findWayIn` passes over
 * the PIN as well.
 */
const TOKENS = { persistentToken: 'lasting', sessionToken: 'old' }

const LEFT: [string, Partial<SavedAccount>, Partial<ProfileCredentials>, WayIn][] = [
  ['a PIN', { type: 'pinLogin', pinEnabled: true }, { pinCode: '0420' }, 'pin'],
  ['a fingerprint', { type: 'biometricLogin', biometricEnabled: true }, {}, 'biometrics'],
  ['a stored password', {}, {}, 'stored'],
  ['a password that is asked for', {}, { passwordRequired: true }, 'password'],
  ['single sign-on', { type: 'SSO' }, { passwordRequired: true }, 'singleSignOn'],
  ['single sign-on behind a PIN', { type: 'SSO', pinEnabled: true }, { ...TOKENS, pinCode: '0420' }, 'pin'],
  ['OAuth', { type: 'oAuth' }, { persistentToken: '' }, 'oAuth'],
  ['the token of a former app', { type: 'persistent' }, { ...TOKENS, suppliedDeviceId: 'phone' }, 'stored'],
]

test.each(LEFT)('%s leads into the account as it was left', async (_, account, credentials, way) => {
  const { accounts, auth, storage } = startOn(account, credentials)
  const stored = await getProfileCredentialsFromKeychain(ID)
  expect(findWayIn(accounts.currentAccount!, stored, true)).toBe(way)
  // The other ways need somebody to type a password or go to a provider, so nothing stored could
  // sign in below.
  if (way !== 'pin' && way !== 'biometrics' && way !== 'stored') return

  expect(await auth.loginWithStored(accounts.currentAccount!)).toEqual([])
  auth.setIsAuthed(true)
  // An array matches only at the same length, so a second account added by the sign-in would fail
  // here.
  expect(accounts.accounts).toMatchObject([{ id: ID, ...account }])
  expect(storage.storage?.get('settings')).toMatchObject({ kioskFormIds: ['104'], kioskMode: true })
  expect(await getProfileCredentialsFromKeychain(ID)).toMatchObject(credentials)
})

test('whoever had signed out gives the password, and the PIN that went then guards nothing any more', async () => {
  const signedOut = { persistentToken: '', pinCode: '', sessionToken: '' }
  const { accounts, auth } = startOn({ active: false, type: 'pinLogin', pinEnabled: true }, signedOut)
  accounts.switchAccount(ID)
  const findWay = async (isOnline: boolean) =>
    findWayIn(accounts.currentAccount!, await getProfileCredentialsFromKeychain(ID), isOnline)
  // The empty `pinCode` rules out 'pin', and `pinEnabled`, which is still set, rules out 'stored'.
  // What is left is to prove oneself anew.
  expect([await findWay(true), await findWay(false)]).toEqual(['password', 'password'])

  await auth.loginWithPassword('anna', 'pool-1', true)
  expect(accounts.currentAccount).toMatchObject({ pinEnabled: false, type: 'password' })
  // With `pinEnabled` gone, credentials without `passwordRequired` would now give 'stored'.
  expect(await findWay(true)).toBe('password')
})

test('who signs in by another name of theirs finds the same account, with its PIN and its kiosk', async () => {
  const { accounts, auth, storage } = startOn({ type: 'pinLogin', pinEnabled: true }, { pinCode: '0420' })
  kelvoraAPI.setSite('northside')
  await auth.loginWithPassword('Anna@example.com', 'pool-1', true)
  auth.setIsAuthed(true)
  // The name typed differs from the stored `anna`, yet there must still be one account, under the
  // same id.
  expect(accounts.accounts).toMatchObject([{ id: ID, pinEnabled: true }])
  expect(await auth.pinUnlock(accounts.currentAccount!, '0420')).toBe(true)
  expect(storage.storage?.get('settings')?.kioskMode).toBe(true)
})
