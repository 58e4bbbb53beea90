import { Connection, formatUrl, kelvoraAPI, logFailure } from '@/api'
import { AppConfig } from '@/config'
import { cookies } from '@/platform/cookies'
import { device } from '@/platform/device'

/** "https://host/site?x=1" is ["host", "site"]; an address without a site has an empty one. */
export function splitServerUrl(url: string): [host: string, site: string] {
  const [host = '', site = ''] = formatUrl(url).split('/')
  return [host, site.split('?')[0] ?? '']
}

/** From now on the app, or whoever asks on another connection, talks to the site with this address. */
export function connectTo(url: string, connection = kelvoraAPI) {
  const [host, site] = splitServerUrl(url)
  connection.setServer(host)
  connection.setSite(site)
}

/**
 * A connection on which somebody signs in, or asks a site before that. The app's own stays that of whoever is at work,
 * and takes this one over once the server has let the new user in.
 */
export function connectBeside(url = '') {
  const connection = new Connection()
  connection.setAppId(kelvoraAPI.appId)
  connectTo(url, connection)
  return connection
}

/** Where the page of an OAuth provider leads back into the app. */
export const oAuthReturnAddress = ({ server, site } = kelvoraAPI) =>
  `${AppConfig.OAUTH_LINK_PREFIX}oauth/${formatUrl(server)}/${site}`

/** Leaves site and session. What the app calls itself stays: without it no request is sent. */
export function disconnect() {
  kelvoraAPI.reset()
  kelvoraAPI.setAppId(device.bundleId)
}

let signInPage: object | null = null

/**
 * For as long as a sign-in page is open it has the cookies to itself: with the session of whoever is at work, it would let
 * in anybody as them. Gives the way to end that.
 */
export function reserveCookies() {
  const page = {}
  signInPage = page
  return () => {
    if (signInPage === page) signInPage = null
  }
}

/** The pages that the app shows know whoever is at work by it. */
export async function setSessionCookie({ server, sessionToken } = kelvoraAPI) {
  try {
    if (sessionToken && !signInPage) await cookies.set(formatUrl(server, true), 'JSESSIONID', sessionToken)
  } catch (error) {
    logFailure('[COOKIES]', error)
  }
}

/** A sign-in page begins without any: its provider would still know whoever signed in there before. */
export async function clearCookies() {
  try {
    await cookies.clear()
  } catch (error) {
    logFailure('[COOKIES]', error)
  }
}
