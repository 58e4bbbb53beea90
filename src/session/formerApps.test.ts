/*
 * Plays the hand-overs of two former apps against a server double. The mobile app's payload is
 * encrypted with a PIN, then decrypted, checked and used to sign in while somebody else is at
 * work, with both good and bad input. The kiosk's payload is plain JSON in a link and is only
 * parsed and checked.
 */
import { kelvoraAPI } from '@/api'
import { sentRequests } from '@/platform/http/double'
import type { WhileWanted } from '@/state'

import { encryptData, generateEncryptionKey } from './encryption'
import { handleAthleteMigrationLogin, readKioskHandover } from './formerApps'
import { anna, serve, startSession } from './sessionForTests'

/**
 * `password` holds the device token, which the server knows by `deviceId`, so both must reach it
 * together.
 */
const handedOver = {
  username: 'anna',
  server: 'south.example.com',
  site: 'southside',
  password: 'device-token',
  deviceId: 'old-phone',
}

const lock = async (payload: object) => encryptData(payload, await generateEncryptionKey('0420'))

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation()
  jest.spyOn(console, 'log').mockImplementation()
})

/** Nobody gives up. */
const whileWanted: WhileWanted = (answer) => answer

test("the former mobile app's device token signs its user in at its own site", async () => {
  const { accounts, auth, stop } = startSession()
  serve({ persistentUserLogin: () => anna })
  await auth.loginWithPassword('berta', 'pool-1', true)
  // Berta has to be at work, or there would be no session to end when Anna comes in.
  auth.setIsAuthed(true)

  expect(await handleAthleteMigrationLogin(auth, await lock(handedOver), '0420', whileWanted)).toEqual([])
  const { origin, body } = sentRequests.findLast(({ path }) => path.endsWith('persistentUserLogin')) ?? {}
  expect(origin).toBe('https://south.example.com')
  expect(body).toMatchObject({ deviceId: 'old-phone', deviceToken: 'device-token' })
  expect(accounts.currentAccount).toMatchObject({ type: 'persistent', url: 'https://south.example.com/southside' })
  // Berta's session ended on her own server.
  expect(sentRequests.find(({ path }) => path.endsWith('logout'))?.origin).toBe('https://demo.example.com')
  stop()
})

// All three fail while the hand-over is read, before any request is made for it: the PIN at
// decryption, the device because JSON drops an undefined field, the address at the URL check.
test.each([
  ['a wrong PIN', handedOver, '0421'],
  ['no device', { ...handedOver, deviceId: undefined }, '0420'],
  ['an address that is none', { ...handedOver, server: 'javascript:alert(1)//' }, '0420'],
])('%s gives false, and whoever is signed in stays', async (_, payload, pin) => {
  const { accounts, auth, stop } = startSession()
  serve()
  await auth.loginWithPassword('berta', 'pool-1', true)
  auth.setIsAuthed(true)
  expect(await handleAthleteMigrationLogin(auth, await lock(payload), pin, whileWanted)).toBe(false)
  expect(auth.isAuthed).toBe(true)
  expect(accounts.currentAccount?.username).toBe('berta')
  expect(kelvoraAPI.server).toBe('https://demo.example.com')
  stop()
})

test("a kiosk's hand-over is read from its link, and a text of another kind is none", () => {
  const payload = { URL: 'https://demo.example.com/northside', username: 'anna', userId: 7 }
  expect(readKioskHandover(encodeURIComponent(JSON.stringify(payload)))).toEqual(payload)
  // The first two throw, in `JSON.parse` and in `decodeURIComponent`. The others parse, but lack
  // the texts `URL` and `username`, or have a number for one.
  for (const text of ['', '%E0%A4%A', '[]', 'null', encodeURIComponent('{"URL":1,"username":"anna"}')]) {
    expect(readKioskHandover(text)).toBeNull()
  }
})
