/*
 * Connects the app's code to a real local server in tests. The doubles for requests and uploads
 * get functions that turn an https address into a path of that server and send it with Node's own
 * HTTP client. startDemonstrationSite comes first, as it installs these functions; signing in then
 * goes through the app's own API client. The object it returns also reads the server's log and
 * steers its behaviour.
 */
import { request as openRequest } from 'node:http'

import { IUserService, kelvoraAPI } from '@/api'
import { createHttpClient, readReply, type WireReply, type WireRequest } from '@/platform/http/client'
import { answerRequests } from '@/platform/http/double'
import { deliverUploads, storedFiles, type UploadFile, type UploadRequest } from '@/platform/transfer/double'

import { createServer } from '../site/server'

/**
 * Resolves with whatever status the server gives, 404 and 500 included, and leaves judging it to
 * the caller. A failed connection rejects.
 */
const exchange = ({ address, method, headers, body }: Pick<WireRequest, 'address' | 'method' | 'headers' | 'body'>) =>
  new Promise<WireReply>((resolve, reject) => {
    const request = openRequest(address, { method, headers }, (reply) => {
      // Decoding in the stream keeps a character whole when its bytes arrive in two chunks.
      reply.setEncoding('utf8')
      let text = ''
      reply.on('data', (part: string) => (text += part))
      reply.on('end', () => resolve({ status: reply.statusCode ?? 0, headers: namesAndTexts(reply.headers), text }))
    })
    request.on('error', reject)
    request.end(body)
  })

/**
 * Node gives a repeated header such as set-cookie as a list, which String joins with commas: "a=1"
 * and "b=2" become "a=1,b=2".
 */
const namesAndTexts = (headers: NodeJS.Dict<string | string[]>) =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, String(value)]))

/**
 * Marks where a part ends, so it must not occur in any content that a test uploads.
 */
const BOUNDARY = 'part-of-a-test'

function partOf(name: string, content: UploadFile | string) {
  if (typeof content === 'string') return `name="${name}"\r\n\r\n${content}`
  // An upload names its file by path, and the content comes from the transfer double. An unknown
  // path throws, so a test can't send an empty file unnoticed.
  const stored = storedFiles.get(content.path)
  if (stored === undefined) throw new Error('No such file')
  return `name="${name}"; filename="${content.name}"\r\nContent-Type: ${content.type}\r\n\r\n${stored}`
}

/** An upload as the server gets it. */
export const formOf = (parts: UploadRequest['parts']) => ({
  headers: { 'content-type': `multipart/form-data; boundary=${BOUNDARY}` },
  body: [
    ...parts.map(([name, content]) => `--${BOUNDARY}\r\nContent-Disposition: form-data; ${partOf(name, content)}\r\n`),
    `--${BOUNDARY}--\r\n`,
  ].join(''),
})

/** From now on the demonstration site answers the app's requests, over real HTTP, and takes its files. */
export async function startDemonstrationSite() {
  const server = await createServer()
  const http = createHttpClient(exchange)
  const onServer = (address: string) => address.replace('https://', `${server.address}/hosts/`)
  answerRequests(({ origin, ...request }) => http.send({ ...request, origin: onServer(origin) }))
  deliverUploads(async ({ address, parts }) => {
    readReply(await exchange({ address: onServer(address), method: 'POST', ...formOf(parts) }))
  })
  return {
    ...server,
    /** The calls of an operation that it has got, oldest first. */
    async callsOf(operation: string): Promise<{ body: unknown; status: number }[]> {
      const { text } = await exchange({
        address: `${server.address}/control/requests`,
        method: 'GET',
        headers: {},
        body: null,
      })
      const log: { path: string; body: unknown; status: number }[] = JSON.parse(text)
      // The slash keeps out operations that merely end alike: "save" doesn't fit a path that ends
      // in "/autosave".
      return log.filter(({ path }) => path.endsWith(`/${operation}`))
    },
    /** Steers it, like "fault". */
    control: (what: string, body: object) =>
      exchange({
        address: `${server.address}/control/${what}`,
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(body),
      }),
  }
}

/** Opens a session of one of its people. */
export async function signInToDemonstrationSite(username: string, [host, site] = ['demo.example.com', 'northside']) {
  // Server, site and app id are set on the shared API client before the login, and stay set for
  // the requests after it.
  kelvoraAPI.setServer(host)
  kelvoraAPI.setSite(site)
  kelvoraAPI.setAppId('test')
  const device = { deviceId: 'test', browser: 'qpxapp', operatingSystem: 'test' } as const
  const properties = { ...device, appName: site, entryModule: '', clientTime: '' }
  const login = await IUserService.loginUser(username, 'Northside7', properties)
  // Throwing here stops a test at the sign-in, not at some later step that lacks a session.
  if (!login) throw new Error('The site let nobody in')
  return login
}
