import { localAddress } from '@/platform/http'

import { formatUrl } from './addresses'
import { kelvoraAPI } from './connection'

/** What pictures and files of the connected server are asked for with, outside its operations. */
export function getImageHeaders(): Record<string, string> {
  const { sessionToken } = kelvoraAPI
  return { Cookie: `JSESSIONID=${sessionToken};`, 'session-header': sessionToken }
}

/** The headers for any address: the session goes to the connected server and to nobody else. */
export function fileHeaders(address: string): Record<string, string> {
  return address.toLowerCase().startsWith(`${formatUrl(kelvoraAPI.server, true)}/`) ? getImageHeaders() : {}
}

/** What an image view needs to show the picture at an address. */
export function imageSource(address: string) {
  return { uri: localAddress(address), headers: fileHeaders(address) }
}
