/*
 * Sends one request through both HTTP clients, each over a scripted transport: `fetch` for the
 * browser, a small `XMLHttpRequest` for the phone. What they share, such as the query text and the
 * decoding of bodies, is tested through the browser's client. The phone's tests cover its headers
 * and its failures.
 */
import type { HttpRequest } from './contract'
import { http } from './index'
import { http as browserHttp } from './index.web'

const mockWhy = jest.fn(async () => 'unknownHost')
// Jest runs this factory while the imports load, before `mockWhy` has its value. The inner
// function puts off reading it until a request fails.
jest.mock('./whyNoAnswer', () => ({ whyNoAnswer: () => mockWhy() }))
// Both clients get the browser's addresses, whichever platform Jest resolves files for.
jest.mock('./localAddress', () => jest.requireActual('./localAddress.web'))

/**
 * The capital in the host shows that addresses are put in lower case. "secret" stands in the
 * cookie and in the body, so a failure that held either would be found out.
 */
const request: HttpRequest = {
  origin: 'https://Demo.example.com',
  path: '/northside/api/v2/user/loginUser',
  method: 'POST',
  headers: { Cookie: 'JSESSIONID=secret;', 'X-APP-ID': 'app' },
  body: { password: 'secret' },
  withCredentials: false,
  timeout: 1000,
}

describe('in a browser', () => {
  const answer = jest.spyOn(globalThis, 'fetch')

  it('asks the local server, with the cookie under a name that a browser lets through', async () => {
    answer.mockResolvedValue(new Response('{"id":7}', { headers: { 'Session-Header': 'next' } }))
    const query = { ids: [1, 2], missing: null, filter: { from: 'a b' } }
    const reply = await browserHttp.send({ ...request, query })

    expect(reply).toMatchObject({ status: 200, body: { id: 7 }, headers: { 'session-header': 'next' } })
    // The list repeats its name, null is dropped, and the record is encoded as JSON: `{"from":"a
    // b"}` becomes `%7B%22from%22%3A%22a%20b%22%7D`.
    expect(answer).toHaveBeenCalledWith(
      '/hosts/demo.example.com/northside/api/v2/user/loginUser?ids=1&ids=2&filter=%7B%22from%22%3A%22a%20b%22%7D',
      expect.objectContaining({
        method: 'POST',
        headers: { 'x-relay-cookie': 'JSESSIONID=secret;', 'X-APP-ID': 'app' },
        body: '{"password":"secret"}',
        credentials: 'omit',
      }),
    )
  })

  // Only the version is kept as text. In the last row "buildNumber" keeps its final zero as
  // "2024.20", while "id" is read as the number 2024.2.
  it.each([
    ['', undefined],
    ['Temporary Outage', 'Temporary Outage'],
    ['[1]', [1]],
    ['2024.20', '2024.20'],
    ['{"buildNumber": 2024.20, "id": 2024.20}', { buildNumber: '2024.20', id: 2024.2 }],
  ])('reads the body %j', async (text, body) => {
    // A `Response` gives its body only once, so each case needs a new one.
    answer.mockResolvedValue(new Response(text))
    expect((await browserHttp.send(request)).body).toEqual(body)
  })

  it('fails for an error status with the answer, for a late one with the reason, and never with the request', async () => {
    answer.mockResolvedValue(new Response('{"errors":[]}', { status: 403 }))
    const refused: unknown = await browserHttp.send(request).catch((failure: unknown) => failure)
    expect(refused).toMatchObject({ rawText: '{"errors":[]}', reply: { status: 403, body: { errors: [] } } })

    // The name `TimeoutError` decides the outcome; the message given here is replaced.
    answer.mockRejectedValue(new DOMException('signal timed out', 'TimeoutError'))
    const late: unknown = await browserHttp.send(request).catch((failure: unknown) => failure)
    expect(late).toMatchObject({ name: 'HttpFailure', rawText: 'The request timed out.', reply: undefined })
    expect(JSON.stringify([refused, late])).not.toContain('secret')
  })
})

describe('on a phone', () => {
  class SystemRequest extends EventTarget {
    static ending = 'load'
    status = 200
    responseText = 'A server with the specified hostname could not be found.'
    open() {}
    setRequestHeader() {}
    getAllResponseHeaders = () => 'Session-Header: a:b\r\nx-empty:\r\n'
    /**
     * Ends the request at once, inside `send`, so listeners added after that call would hear
     * nothing.
     */
    send() {
      this.dispatchEvent(new Event(SystemRequest.ending))
    }
  }
  // The client looks up `XMLHttpRequest` at each request, so it may be replaced after the import.
  beforeAll(() => Object.assign(globalThis, { XMLHttpRequest: SystemRequest }))

  it("gives headers by their names in lower case, and the system's own words when no answer arrives", async () => {
    expect((await http.send(request)).headers).toEqual({ 'session-header': 'a:b', 'x-empty': '' })
    SystemRequest.ending = 'error'
    await expect(http.send(request)).rejects.toMatchObject({
      rawText: 'A server with the specified hostname could not be found.',
      reply: undefined,
      reason: 'unknownHost',
    })
    // Failing to find the reason must not leave the request pending: it still rejects, only
    // without a reason.
    mockWhy.mockImplementation(() => {
      throw new Error('No such module')
    })
    await expect(http.send(request)).rejects.toMatchObject({ reply: undefined, reason: undefined })
  })
})
