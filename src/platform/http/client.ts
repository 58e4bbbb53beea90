import { HttpFailure, type HttpClient, type HttpReply } from './contract'
import { localAddress } from './localAddress'

export interface WireRequest {
  address: string
  method: string
  headers: Readonly<Record<string, string>>
  body: string | null
  withCredentials: boolean
  timeout: number
}

export interface WireReply {
  status: number
  /** Names in lower case. */
  headers: Record<string, string>
  text: string
}

/** Rejects with an `HttpFailure` when no whole answer arrives. */
export type Exchange = (request: WireRequest) => Promise<WireReply>

/** A list repeats its name; a record goes as JSON. */
function queryText(query: Readonly<Record<string, unknown>>) {
  const parameters = Object.entries(query)
    .flatMap(([name, value]) => (Array.isArray(value) ? value : [value]).map((one: unknown) => [name, one] as const))
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => [name, typeof value === 'string' ? value : JSON.stringify(value)])
    .map((parameter) => parameter.map(encodeURIComponent).join('='))
  return parameters.length ? `?${parameters.join('&')}` : ''
}

function encode(body: unknown) {
  if (body === undefined || body === null) return null
  return typeof body === 'string' ? body : JSON.stringify(body)
}

/** On phones, this takes a tenth of the time of the pattern below, which is as long as a large answer takes to be read. */
const holdsVersion = (text: string) => text.includes('"buildNumber"') || /^\s*\d/.test(text.slice(0, 9))

/** Some servers write their version as a number, alone or in a record. Read as one, 2024.20 would be older than 2024.15. */
const withVersionAsText = (text: string) =>
  holdsVersion(text) ? text.replace(/(^\s*(?=\d+\.)|"buildNumber"\s*:\s*)([\d.]+)/, '$1"$2"') : text

function decode(text: string): unknown {
  if (!text) return undefined
  try {
    return JSON.parse(withVersionAsText(text))
  } catch {
    return text
  }
}

/** Throws an `HttpFailure` for every status but 200 to 299. */
export function readReply({ text, ...reply }: WireReply): HttpReply {
  const decoded = { ...reply, body: decode(text) }
  if (reply.status < 200 || reply.status > 299) throw new HttpFailure(text, decoded)
  return decoded
}

/** The HTTP client over the one thing that differs by platform: how a text is sent and its answer received. */
export const createHttpClient = (exchange: Exchange): HttpClient => ({
  async send({ origin, path, query, body, ...rest }) {
    const reply = await exchange({
      ...rest,
      address: localAddress(origin + path) + queryText(query ?? {}),
      body: encode(body),
    })
    return readReply(reply)
  },
})
