import { request as openRequest } from 'node:http'

import { IUserService, kelvoraAPI } from '@/api'
import { createHttpClient, type Exchange } from '@/platform/http/client'
import { answerRequests } from '@/platform/http/double'

import { createServer } from '../site/server'

const exchange: Exchange = ({ address, method, headers, body }) =>
  new Promise((resolve, reject) => {
    const request = openRequest(address, { method, headers }, (reply) => {
      reply.setEncoding('utf8')
      let text = ''
      reply.on('data', (part: string) => (text += part))
      reply.on('end', () => resolve({ status: reply.statusCode ?? 0, headers: namesAndTexts(reply.headers), text }))
    })
    request.on('error', reject)
    request.end(body)
  })

const namesAndTexts = (headers: NodeJS.Dict<string | string[]>) =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, String(value)]))

/** From now on the demonstration site answers the app's requests, over real HTTP. */
export async function startDemonstrationSite() {
  const server = await createServer()
  const http = createHttpClient(exchange)
  answerRequests(({ origin, ...request }) =>
    http.send({ ...request, origin: origin.replace('https://', `${server.address}/hosts/`) }),
  )
  return server
}

/** Opens a session of one of its people. */
export async function signInToDemonstrationSite(username: string) {
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('test')
  const device = { deviceId: 'test', browser: 'qpxapp', operatingSystem: 'test' } as const
  const properties = { ...device, appName: 'northside', entryModule: '', clientTime: '' }
  const login = await IUserService.loginUser(username, 'Northside7', properties)
  if (!login) throw new Error('The site let nobody in')
  return login
}
