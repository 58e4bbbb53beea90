import { createHttpClient, type Exchange } from './client'
import { HttpFailure } from './contract'

export * from './contract'
export { localAddress, publicAddress } from './localAddress'

const describe = (failure: unknown) => {
  if (!(failure instanceof Error)) return 'Network request failed'
  return failure.name === 'TimeoutError' ? 'The request timed out.' : failure.message
}

const exchange: Exchange = async ({ address, headers, withCredentials, timeout, ...request }) => {
  // The local server puts this one back in its place.
  const { Cookie: cookie, ...allowed } = headers
  try {
    const reply = await fetch(address, {
      ...request,
      headers: cookie === undefined ? allowed : { ...allowed, 'x-relay-cookie': cookie },
      credentials: withCredentials ? 'include' : 'omit',
      signal: AbortSignal.timeout(timeout),
    })
    return { status: reply.status, headers: Object.fromEntries(reply.headers), text: await reply.text() }
  } catch (failure) {
    throw new HttpFailure(describe(failure))
  }
}

export const http = createHttpClient(exchange)
