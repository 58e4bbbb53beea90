import { spawn } from 'node:child_process'
import { createServer, type IncomingMessage, request } from 'node:http'
import { connect } from 'node:net'

import { createSiteHandler } from '../site/server.ts'
import { onFreePort, print, printAddress } from './serve.ts'

// The bundler has an address of its own; what isn't for the demonstration site is passed on to it, hot reload included.
const BUNDLER = { host: '127.0.0.1', port: 8181 }
const hostname = process.env['HOST'] ?? '127.0.0.1'

spawn('expo', ['start', '--localhost', '--port', String(BUNDLER.port)], {
  env: { ...process.env, EXPO_PUBLIC_DEV_MODE: 'true' },
  stdio: ['ignore', 'inherit', 'inherit'],
}).on('exit', (code) => process.exit(code ?? 1))

const answerSite = createSiteHandler({ log: print })

const optionsOf = ({ headers, method, url }: IncomingMessage) => ({ ...BUNDLER, headers, method, path: url })

const server = createServer((incoming, response) => {
  answerSite(incoming, response)
    .then((isAnswered) => {
      if (isAnswered) return
      const passedOn = request(optionsOf(incoming), (reply) => {
        response.writeHead(reply.statusCode ?? 502, reply.headers)
        reply.pipe(response)
      })
      passedOn.on('error', () => response.writeHead(503).end('The bundler is starting; load the page again.'))
      incoming.pipe(passedOn)
    })
    .catch((error: unknown) => response.destroy(error instanceof Error ? error : undefined))
})

server.on('upgrade', ({ headers, method, url }, socket, head) => {
  const bundler = connect(BUNDLER.port, BUNDLER.host, () => {
    const lines = Object.entries(headers).map(([name, value]) => `${name}: ${String(value)}`)
    bundler.write(`${method} ${url} HTTP/1.1\r\n${lines.join('\r\n')}\r\n\r\n`)
    bundler.write(head)
    socket.pipe(bundler).pipe(socket)
  })
  bundler.on('error', () => socket.destroy())
  socket.on('error', () => bundler.destroy())
})

const port = await onFreePort(
  (wanted) =>
    new Promise<number>((resolve, reject) => {
      server.once('error', reject)
      server.listen(wanted, hostname, () => resolve(wanted))
    }),
)
printAddress(`http://localhost:${port}`)
