/*
 * Sends requests with `fetch` and turns whatever it throws into an `HttpFailure`. Error statuses
 * don't throw here: they return as replies, and `createHttpClient` rejects them.
 */
import { createHttpClient, type Exchange } from './client'
import { HttpFailure } from './contract'
import { relayedHeaders } from './relay'

export * from './contract'
export { localAddress, publicAddress } from './localAddress'

const describe = (failure: unknown) => {
  if (!(failure instanceof Error)) return new HttpFailure('Network request failed')
  if (failure.name !== 'TimeoutError') return new HttpFailure(failure.message)
  return new HttpFailure('The request timed out.', undefined, 'tooLate')
}

const exchange: Exchange = async ({ address, headers, withCredentials, timeout, ...request }) => {
  try {
    const reply = await fetch(address, {
      ...request,
      headers: relayedHeaders(headers),
      credentials: withCredentials ? 'include' : 'omit',
      signal: AbortSignal.timeout(timeout),
    })
    // The body is read inside the `try`, so a connection that breaks or runs out of time halfway
    // is described too.
    return { status: reply.status, headers: Object.fromEntries(reply.headers), text: await reply.text() }
  } catch (failure) {
    throw describe(failure)
  }
}

export const http = createHttpClient(exchange)
