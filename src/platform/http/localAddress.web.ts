/**
 * A browser may set neither "Host" nor "Cookie", and asks other hosts only where they allow it. So every request goes
 * to the server that the app came from, which passes it on to the hosts that it knows.
 */
export const localAddress = (address: string) =>
  address.replace(/^https:\/\/([^/?#]+)\/?/i, (_, host: string) => `/hosts/${host.toLowerCase()}/`)

/** Undoes `localAddress`, also for addresses that begin with this server's origin. */
export const publicAddress = (address: string) =>
  (address.startsWith(location.origin) ? address.slice(location.origin.length) : address).replace(
    /^\/hosts\/([^/?#]+)/,
    'https://$1',
  )
