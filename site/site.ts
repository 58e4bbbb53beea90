/*
 * Answers a request by its path below the site name: `api/v2/` leads to an operation, `api/v3/` to
 * a resource, `api-version` to plain text and the rest to a page. Both API families pass through
 * `answerApi`, which finds the session, turns refusals into replies and adds the session token.
 * One `call` object is shared on that way, so a session that an operation puts there is the one
 * whose token goes out.
 */
import { randomUUID } from 'node:crypto'

import type { Call } from './operations/call.ts'
import type { Organisation } from './organisation.ts'
import { ResourceError, RpcException } from './refusals.ts'
import { answerPage } from './pages.ts'
import { jsonReply, type SiteReply, type SiteRequest, textReply } from './request.ts'
import { answerResource } from './resources.ts'
import { answerOperation, callArguments, findOperation } from './rpc.ts'

const RPC = 'api/v2/'
const REST = 'api/v3/'

/**
 * "/Rowing/api/v2/x" gives the site "rowing" and the path "api/v2/x". Only the site name loses its
 * capitals; the rest stays as it was sent.
 */
const splitPath = ({ path }: SiteRequest) => {
  const [siteName = '', ...rest] = path.replace(/^\/+/, '').split('/')
  return { siteName: siteName.toLowerCase(), path: rest.join('/') }
}

/** The names under which a test can ask for a fault: the path below the site and, for the RPC family, the operation. */
export const callNames = (request: SiteRequest): string[] => {
  const { path } = splitPath(request)
  const names = [path, request.host + request.path]
  if (path.startsWith(RPC)) names.push(findOperation(request.method, path.slice(RPC.length)).operation)
  return names
}

/**
 * Being async, it turns a thrown refusal into a rejection, which `answerApi` hands to
 * `refusalReply`. `Object.assign` adds the arguments to the caller's own object: with a copy,
 * `answerApi` would not see a changed session.
 */
const answerCall = async (call: Omit<Call, 'args'>, request: SiteRequest): Promise<unknown> => {
  const { siteName, path } = splitPath(request)
  const isKnown = siteName === call.organisation.name
  if (path.startsWith(RPC)) {
    if (!isKnown) throw new RpcException('NoSuchApplicationException', `There is no site "${siteName}"`)
    const { operation, pathValues } = findOperation(request.method, path.slice(RPC.length))
    // Signing in and out changes the call's session.
    return answerOperation(Object.assign(call, { args: callArguments(pathValues, request.body) }), operation)
  }
  if (!isKnown) throw new ResourceError(404, 'endpointNotFound', `There is no site "${siteName}"`)
  return answerResource(call, request, path.slice(REST.length))
}

const refusalReply = (error: unknown): SiteReply => {
  if (error instanceof RpcException) {
    const { type, message } = error
    // No status is given, so a refused operation has the same default status as an answered one,
    // and the marker in the body tells them apart.
    return jsonReply({ __is_rpc_exception__: true, type, value: { detailMessage: message } })
  }
  if (error instanceof ResourceError) {
    const { status, errorCode, message } = error
    return jsonReply({ errors: [{ errorCode, message }] }, status)
  }
  // Anything else is no refusal and rejects the whole answer.
  throw error
}

const findSession = ({ sessions }: Organisation, { headers }: SiteRequest) =>
  sessions.find(String(headers['session-header'] ?? ''))

const answerApi = async (organisation: Organisation, request: SiteRequest, log: Call['log']): Promise<SiteReply> => {
  const call = { organisation, log, session: findSession(organisation, request) }
  const reply = await answerCall(call, request).then(jsonReply, refusalReply)
  const { session } = call
  if (reply.status >= 300) return reply
  // With an interval of 3, the replies 3, 6 and 9 renew the session. Refusals with a status from
  // 300 have returned before and don't count. Renewing comes before the token is read below, so a
  // changed token leaves with this reply.
  if (session && ++session.replies % organisation.settings.renewalInterval === 0) organisation.sessions.renew(session)
  const known = request.headers['session-header']
  // Somebody who is not signed in has a token, too. It opens nothing.
  const token = session?.token ?? (known || randomUUID())
  return token === known ? reply : { ...reply, headers: { ...reply.headers, 'session-header': token } }
}

/** What the organisation's server answers. */
export const answer = async (
  organisation: Organisation,
  request: SiteRequest,
  log: Call['log'],
): Promise<SiteReply> => {
  const { path } = splitPath(request)
  // The closing slash is part of the prefix: "api/v2" alone is answered as a page.
  if (path.startsWith(RPC) || path.startsWith(REST)) return answerApi(organisation, request, log)
  if (path === 'api-version') return textReply(organisation.settings.apiVersion)
  return answerPage({ organisation, log, session: findSession(organisation, request) }, request, path)
}
