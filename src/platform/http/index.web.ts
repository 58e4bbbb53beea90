import { createHttpClient, type Exchange } from './client'
import { HttpFailure } from './contract'
import { relayedHeaders } from './relay'

export * from './contract'
export { localAddress, publicAddress } from './localAddress'

const describe = (failure: unknown) => {
  if (!(failure instanceof Error)) return 'Network request failed'
  return failure.name === 'TimeoutError' ? 'The request timed out.' : failure.message
}

const exchange: Exchange = async ({ address, headers, withCredentials, timeout, ...request }) => {
  try {
    const reply = await fetch(address, {
      ...request,
      headers: relayedHeaders(headers),
      credentials: withCredentials ? 'include' : 'omit',
      signal: AbortSignal.timeout(timeout),
    })
    return { status: reply.status, headers: Object.fromEntries(reply.headers), text: await reply.text() }
  } catch (failure) {
    throw new HttpFailure(describe(failure))
  }
}

export const http = createHttpClient(exchange)
