/*
 * Puts the demonstration site and the Expo bundler behind one address. A plain request is offered
 * to the site first and streamed to the bundler if the site leaves it unanswered, while upgrades
 * go straight to the bundler. The bundler's port has to be known before it is spawned, and the
 * address is printed only once the bundler responds.
 */
import { spawn } from 'node:child_process'
import { createServer, type IncomingMessage, request } from 'node:http'
import { connect } from 'node:net'
import { setTimeout } from 'node:timers/promises'

import { createServer as createSiteServer, createSiteHandler } from '../site/server.ts'
import { hostname, onFreePort, print, printAddress } from './serve.ts'

/**
 * Starts a site server just to learn which port it got, then closes it so that the bundler can
 * bind that number.
 */
const findFreePort = async () => {
  const probe = await createSiteServer()
  await probe.close()
  return Number(new URL(probe.address).port)
}

// The bundler has an address of its own; what isn't for the demonstration site is passed on to it, hot reload included.
const bundler = { host: '127.0.0.1', port: await findFreePort() }

// The script ends along with the bundler and passes on its exit code, or 1 when a signal ended it
// and the code is null.
spawn('expo', ['start', '--localhost', '--port', String(bundler.port)], {
  env: { ...process.env, EXPO_PUBLIC_DEV_MODE: 'true' },
  stdio: ['ignore', 'inherit', 'inherit'],
}).on('exit', (code) => process.exit(code ?? 1))

const answerSite = createSiteHandler({ log: print })

const optionsOf = ({ headers, method, url }: IncomingMessage) => ({ ...bundler, headers, method, path: url })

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
  const passedOn = connect(bundler, () => {
    // Node has already parsed the upgrade request, so its first line and headers are written out
    // again for the raw connection.
    const lines = Object.entries(headers).map(([name, value]) => `${name}: ${String(value)}`)
    passedOn.write(`${method} ${url} HTTP/1.1\r\n${lines.join('\r\n')}\r\n\r\n`)
    // These bytes came in right behind the headers and have been read already, so they must go out
    // before the pipe starts.
    passedOn.write(head)
    socket.pipe(passedOn).pipe(socket)
  })
  // Each side takes the other down, and a socket error without a listener would end the whole
  // process.
  passedOn.on('error', () => socket.destroy())
  socket.on('error', () => passedOn.destroy())
})

const port = await onFreePort(
  (wanted) =>
    new Promise<number>((resolve, reject) => {
      // A port in use is reported as an event, not thrown by listen, so it is turned into a
      // rejection here.
      server.once('error', reject)
      server.listen(wanted, hostname, () => resolve(wanted))
    }),
)

const isBundlerUp = async () => {
  try {
    return (await fetch(`http://${bundler.host}:${bundler.port}/status`)).ok
  } catch {
    return false
  }
}

// It prints its own address, where no site answers. Ours comes after it, for people to open.
while (!(await isBundlerUp())) await setTimeout(200)
printAddress(`http://localhost:${port}`)
