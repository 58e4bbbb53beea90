/*
 * Checks which portal a server's users are sent to, what the portal's address carries, and which
 * messages count as its answer. The settings are handed in as an argument, while the address takes
 * server, site and token from the shared kelvoraAPI, which has to be set first.
 */
import { kelvoraAPI } from '@/api'

import { isFromPortal, isSetUp, oauthDomain, portalAddress } from './portal'

const settings = {
  integrationDomain: 'http://connect.example.com/',
  ZuveraduVuvadOAuthDomains: [
    { siteUrl: 'https://Own.example.com/', oauthDomain: 'https://own.example.com/integrations/oauthportal' },
  ],
}

// Scheme, letter case and a closing slash don't matter when servers are compared. The third merely
// begins like a listed one, so it gets the general portal, with http turned into https.
test.each([
  ['https://own.example.com', 'https://own.example.com/integrations/oauthportal'],
  ['http://OWN.example.com/', 'https://own.example.com/integrations/oauthportal'],
  ['https://own.example.com.evil.com', 'https://connect.example.com'],
])('users of %s are led to %s', (server, portal) => expect(oauthDomain(server, settings)).toBe(portal))

// Unencoded, the "&" in this token would start a second token parameter; as %26 it stays part of
// the value.
test('the portal is told who comes from where, and nothing of it can break the address', () => {
  kelvoraAPI.setServer('club.example.com')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setSessionToken('a&token=b/+ ä')

  expect(portalAddress('https://connect.example.com', 'GarminConnect', { applicationId: 7, uuid: 'u-1' })).toBe(
    'https://connect.example.com/Home/Authorise?Id=u-1&applicationId=7&token=a%26token%3Db%2F%2B%20%C3%A4' +
      '&siteUrl=https%3A%2F%2Fclub.example.com%2Frowing&provider=GarminHealth',
  )
})

// Scheme and host decide, and the path is free. In the last address the host is what follows the
// "@".
test.each([
  ['https://connect.example.com/Home/Done?x=1', true],
  ['http://connect.example.com/Home/Done', false],
  ['https://connect.example.com.evil.com/', false],
  ['https://evil.com/https://connect.example.com/', false],
  ['https://connect.example.com@evil.com/', false],
])('a message of %s is the portal’s: %s', (address, isPortal) =>
  expect(isFromPortal(address, 'https://connect.example.com')).toBe(isPortal),
)

const type = 'KL-oauth-integration-setup'

// Success has to be the boolean true, and the inner type the vendor's authoriseResponse, "garmin",
// not its provider name. A missing payload gives false instead of throwing.
test.each([
  [{ type, payload: { type: 'garmin', success: true } }, true],
  [{ type, payload: { type: 'garmin', success: 'true' } }, false],
  [{ type, payload: { type: 'polar', success: true } }, false],
  [{ type: 'resize', payload: { type: 'garmin', success: true } }, false],
  [{ type }, false],
  [null, false],
])('%j says that the app is connected: %s', (message, isConnected) =>
  expect(isSetUp(JSON.stringify(message), 'GarminConnect')).toBe(isConnected),
)

test('a text that is no record says nothing', () => expect(isSetUp('{"type', 'GarminConnect')).toBe(false))
