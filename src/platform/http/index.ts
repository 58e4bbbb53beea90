import { createHttpClient, type Exchange } from './client'
import { HttpFailure } from './contract'
import { whyNoAnswer } from './whyNoAnswer'

export * from './contract'
export { localAddress, publicAddress } from './localAddress'

function readHeaders(text: string) {
  const lines = text.split('\r\n').filter(Boolean)
  return Object.fromEntries(
    lines.map((line) => [line.slice(0, line.indexOf(':')).toLowerCase(), line.slice(line.indexOf(':') + 1).trim()]),
  )
}

/** Whoever asks for the reason may fail as well, and the request has ended all the same. */
async function describe(text: string, address: string) {
  try {
    return new HttpFailure(text, undefined, await whyNoAnswer(text, address))
  } catch {
    return new HttpFailure(text)
  }
}

/** Not `fetch`: only here can the system's own description of a failure be read. */
const exchange: Exchange = ({ address, method, headers, body, withCredentials, timeout }) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, address)
    request.withCredentials = withCredentials
    request.timeout = timeout
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)

    request.addEventListener('load', () =>
      resolve({
        status: request.status,
        headers: readHeaders(request.getAllResponseHeaders() ?? ''),
        text: request.responseText,
      }),
    )
    request.addEventListener('error', () => {
      // Without an answer, the system's description stands in the place of the text.
      void describe(request.responseText || 'Network request failed', address).then(reject)
    })
    request.addEventListener('timeout', () => reject(new HttpFailure('The request timed out.', undefined, 'tooLate')))
    request.send(body)
  })

export const http = createHttpClient(exchange)
