/*
 * Runs `findWayIn` over a table of account types, guards and stored credentials, each row once
 * with a connection and once without. No row turns kiosk mode on, so accounts of a provider end at
 * 'connection' when offline, even behind a PIN. The last test holds the tokens fixed and lowers
 * the server's version instead.
 */
import type { AccountType, ProfileCredentials } from '@/storage'

import { findWayIn } from './wayIn'

const tokens = { persistentToken: 'lasting', sessionToken: 'old' }
const asks = { passwordRequired: true }
/**
 * It asks for a password too, so a row that expects 'pin' also shows that the PIN is looked at
 * before `passwordRequired`.
 */
const pin = { pinCode: '0420', ...asks }

type Guard = 'pin' | 'face' | 'nothing'

// Null means that the device has no credentials for the account. For SSO with a PIN but no tokens,
// `canUseStored` is false online, so the matching PIN is never reached and the answer is
// 'singleSignOn'.
test.each<[AccountType, Guard, Partial<ProfileCredentials> | null, online: string, offline: string]>([
  ['password', 'nothing', {}, 'stored', 'stored'],
  ['password', 'nothing', asks, 'password', 'password'],
  ['password', 'nothing', null, 'password', 'none'],
  ['pinLogin', 'pin', pin, 'pin', 'pin'],
  ['pinLogin', 'pin', null, 'password', 'none'],
  // As a sign-out in the version before has left it.
  ['pinLogin', 'pin', { pinCode: '' }, 'password', 'password'],
  ['biometricLogin', 'face', asks, 'biometrics', 'biometrics'],
  ['biometricLogin', 'face', null, 'password', 'none'],
  ['SSO', 'nothing', {}, 'singleSignOn', 'connection'],
  ['SSO', 'nothing', tokens, 'stored', 'connection'],
  ['SSO', 'nothing', { ...tokens, ...asks }, 'singleSignOn', 'connection'],
  ['SSO', 'pin', { ...tokens, ...pin }, 'pin', 'connection'],
  ['SSO', 'pin', pin, 'singleSignOn', 'connection'],
  ['oAuth', 'face', { ...tokens, ...asks }, 'biometrics', 'connection'],
  ['oAuth', 'nothing', asks, 'oAuth', 'connection'],
  ['persistent', 'nothing', tokens, 'stored', 'stored'],
  ['persistent', 'pin', pin, 'password', 'pin'],
  ['persistent', 'nothing', asks, 'password', 'connection'],
])('%s guarded by %s, with %j stored: %s, and without a connection %s', (type, guard, fields, online, offline) => {
  const site = { url: 'https://demo.example.com/northside', username: 'anna' }
  const guards = { biometricEnabled: guard === 'face', pinEnabled: guard === 'pin' }
  const account = { active: true, id: 1, kelvoraVersion: '6.13', type, ...guards, ...site }
  // Null has to stay null, while `{}` becomes a record with address and name, which is enough for
  // 'stored' on a password account.
  const stored = fields && { ...site, ...fields }
  expect([findWayIn(account, stored, true), findWayIn(account, stored, false)]).toEqual([online, offline])
})

// The same tokens give 'stored' in the table, where the server is at 6.13.
test('an old server signs no device in by a token', () => {
  const site = { url: 'https://demo.example.com/northside', username: 'anna' }
  const account = { active: true, id: 1, kelvoraVersion: '6.12.9', ...site }
  expect(findWayIn({ ...account, type: 'SSO' }, { ...site, ...tokens }, true)).toBe('singleSignOn')
})
