import { AppConfig } from '@/config'
import { http, HttpFailure } from '@/platform/http'

import { count } from './behind'
import { type Connection, kelvoraAPI } from './connection'
import { classifyRequestError, isSilence } from './failures'
import { PATIENCE } from './inTime'
import { withoutLostRecords } from './lostRecords'
import { withNumbers } from './numbers'
import { ANSWERS, isRecord } from './shapes'

export interface RequestConfig {
  /** Whether the platform's cookie store takes part. */
  withCredentials?: boolean
  /** Milliseconds. */
  timeout?: number
  /** Whether requests carry the session in a cookie of their own. */
  includeSessionCookie?: boolean
  /** Called when something was asked and no answer has come, or none for a while. */
  onSilence?: () => void
}

export interface RequestOptions {
  contentType?: string
  apiVersion?: string
  /** What the answer must be. Without it, anything is one. */
  answer?: keyof typeof ANSWERS | undefined
  /** A list answers what was sent item by item, with null where there is no answer. */
  answersByPlace?: boolean | undefined
  /** Milliseconds, for a question that is answered at once or never. */
  timeout?: number | undefined
}

export type RequestMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

const config: Required<RequestConfig> = {
  withCredentials: true,
  timeout: 10_000,
  includeSessionCookie: false,
  onSilence() {},
}

/** For every request from now on. */
export function setRequestConfig(changes: RequestConfig) {
  Object.assign(config, changes)
}

let current = kelvoraAPI

/**
 * What `ask` sends goes out on this connection, and the app's own stays as it is. That holds for the requests that begin
 * before `ask` returns: after an `await` it has to be said again.
 */
export function askOn<Answer>(connection: Connection, ask: () => Answer): Answer {
  const before = current
  current = connection
  try {
    return ask()
  } finally {
    current = before
  }
}

type Headers = Readonly<Record<string, string>>

/**
 * Whatever is asked of a server leaves here, its files as well: the place for a header or a log line that all of it needs.
 * Rejects with a `RequestError`.
 */
export async function leave<Reply>(headers: Headers, send: (headers: Headers) => Promise<Reply>) {
  // A network that swallows everything lets a request wait for many minutes.
  const silence = setTimeout(() => config.onSilence(), PATIENCE)
  try {
    return await send(headers)
  } catch (failure) {
    const error = classifyRequestError(failure)
    if (isSilence(error)) config.onSilence()
    throw error
  } finally {
    clearTimeout(silence)
  }
}

/**
 * Asks the connected site. Resolves with the decoded body; rejects with a `RequestError`, or with a plain error when
 * no site is connected. Nobody gets an answer that somebody else has asked for: see `isForNobody`.
 */
export function performKelvoraRequest<Reply = unknown>(...question: Parameters<typeof askSite>): Promise<Reply> {
  return current.forOwner(count(askSite<Reply>(...question)))
}

async function askSite<Reply>(
  body: unknown,
  method: RequestMethod,
  path: string,
  query?: Readonly<Record<string, unknown>> | null,
  options: RequestOptions = {},
): Promise<Reply> {
  const asked = current
  const { server, site, appId, connection } = asked
  if (!server || !site || !appId) throw new Error('API Request Failed. Critical Information Missing.')

  const askedAt = Date.now()
  const reply = await leave(requestHeaders(asked, options), async (headers) => {
    const answer = await http.send({
      origin: server,
      path: `/${site}/${path.replace(/^\/+/, '')}`,
      method,
      headers,
      body,
      query: query ?? null,
      withCredentials: config.withCredentials,
      timeout: options.timeout ?? config.timeout,
    })
    if (isNoAnswer(answer.body)) throw new HttpFailure(answer.body, answer)
    return answer
  })

  asked.noteTime(reply.headers['date'], askedAt)
  const renewedToken = reply.headers['session-header']
  if (renewedToken !== undefined) asked.renewSessionToken(renewedToken, connection)
  if (isRecord(reply.body) && '__is_rpc_exception__' in reply.body) throw classifyRequestError(reply.body)
  if (options.answer && !ANSWERS[options.answer](reply.body)) {
    throw classifyRequestError(new HttpFailure('The answer is none', reply))
  }
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- the caller knows what it asked for
  return withNumbers(options.answersByPlace ? reply.body : withoutLostRecords(reply.body)) as Reply
}

/**
 * What stands before a site may say with a page, and with status 200, that the site is down. And a record or a list that
 * is still a text has been cut off: read as an answer, it would be an empty one.
 */
const isNoAnswer = (body: unknown): body is string =>
  typeof body === 'string' && /^\s*(?:<(?:!doctype|html)\b|[{[])/i.test(body)

function requestHeaders(
  { appId, sessionToken }: Connection,
  { contentType, apiVersion }: RequestOptions,
): Record<string, string> {
  return {
    'X-GWT-Permutation': AppConfig.GWT_PERMUTATION,
    'session-header': sessionToken,
    'Content-Type': `${contentType || 'application/json'}; charset=utf-8`,
    'X-APP-ID': appId,
    'Cache-Control': 'no-cache',
    Pragma: 'no-cache',
    Expires: '0',
    ...(config.includeSessionCookie && { Cookie: `JSESSIONID=${sessionToken};` }),
    ...(apiVersion && { 'api-version': apiVersion }),
  }
}

/** The request function of a client that speaks one version of the server's interface. */
export function requestInVersion(apiVersion: string): typeof performKelvoraRequest {
  return (body, method, path, query, options) =>
    performKelvoraRequest(body, method, path, query, { ...options, apiVersion })
}
