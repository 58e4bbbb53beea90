import { IS_DEV_MODE } from '@/config'

/** The local server that answers for a host in development. Release builds know none. */
const localServers = new Map(
  (IS_DEV_MODE ? (process.env.EXPO_PUBLIC_HOST_MAP ?? '') : '')
    .split(',')
    .map((entry) => entry.trim().split('='))
    .flatMap(([host, server]) => (host && server ? [[host.toLowerCase(), server] as const] : [])),
)

/** Where an address is served: in development a local server answers for some hosts. */
export const localAddress = (address: string) =>
  address.replace(/^https:\/\/([^/?#]+)\/?/i, (origin, host: string) => {
    const server = localServers.get(host.toLowerCase())
    return server ? `${server}/hosts/${host.toLowerCase()}/` : origin
  })

/** Undoes `localAddress`. */
export function publicAddress(address: string) {
  for (const [host, server] of localServers) {
    const start = `${server}/hosts/${host}/`
    if (address.startsWith(start)) return `https://${host}/${address.slice(start.length)}`
  }
  return address
}
