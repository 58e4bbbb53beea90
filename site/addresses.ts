import type { IncomingHttpHeaders } from 'node:http'

import { otherHosts, sites } from './data/sites.ts'

/** Web pages may not set these headers, so the browser app sends their values under other names. */
const RELAYED_COOKIE = 'x-relay-cookie'

export interface Address {
  host: string
  path: string
  headers: IncomingHttpHeaders
  isRelayed: boolean
}

const isKnown = (host: string | undefined) =>
  host !== undefined && (host in otherHosts || sites.some((site) => site.host === host))

/** Which host a request is meant for: undefined when it is for none, as requests for the app's own files are. */
export const findAddress = (path: string, headers: IncomingHttpHeaders): Address | 'unknown host' | undefined => {
  const relayed = /^\/hosts\/([^/]+)(\/.*)?$/.exec(path)
  if (relayed) {
    const [, host = '', rest = '/'] = relayed
    if (!isKnown(host)) return 'unknown host'
    const { [RELAYED_COOKIE]: sentCookie, cookie: ownCookie, ...others } = headers
    // Pages and pictures that the browser loads by itself carry its own cookies.
    const cookie = typeof sentCookie === 'string' ? sentCookie : ownCookie
    return { host, path: rest, headers: { ...others, host, ...(cookie && { cookie }) }, isRelayed: true }
  }
  // A phone in development reaches this server by its local address, or by the host's name where that is mapped.
  const site = sites.find(({ name }) => path === `/${name}` || path.startsWith(`/${name}/`))
  const host = isKnown(headers.host) ? headers.host : (site ?? (path.startsWith('/x/') ? sites[0] : undefined))?.host
  return host === undefined ? undefined : { host, path, headers: { ...headers, host }, isRelayed: false }
}
