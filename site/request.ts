import type { IncomingHttpHeaders } from 'node:http'

/** A request as the organisation's server sees it, whichever way it came. */
export interface SiteRequest {
  method: string
  host: string
  /** With its leading "/". */
  path: string
  query: Record<string, string>
  headers: IncomingHttpHeaders
  /** Decoded when it is JSON, else its bytes; undefined when empty. */
  body: unknown
  /** It came from the browser app, through the path of a host on this server. */
  isRelayed: boolean
}

export interface SiteReply {
  status: number
  headers: Record<string, string | string[]>
  body: string | Buffer
}

export const jsonReply = (value: unknown, status = 200): SiteReply => ({
  status,
  headers: { 'content-type': 'application/json; charset=utf-8' },
  body: value === undefined ? '' : JSON.stringify(value),
})

export const textReply = (text: string, status = 200): SiteReply => ({
  status,
  headers: { 'content-type': 'text/plain; charset=utf-8' },
  body: text,
})

export const readCookie = (headers: IncomingHttpHeaders, name: string): string | undefined =>
  headers.cookie
    ?.split(';')
    .map((part) => part.trim().split('='))
    .find(([key]) => key === name)
    ?.slice(1)
    .join('=')
