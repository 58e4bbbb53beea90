import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
}

/** The bundler writes into most names what the file holds, so such a file never changes. Browsers keep it, and compiled. */
const FINGERPRINT = /[.-][0-9a-f]{32}(?:@\dx)?\./

/** Sends a file of the built app. An unknown path without an ending is a place inside the app, so it gets the page. */
export const sendAppFile = async (folder: string | undefined, request: IncomingMessage, response: ServerResponse) => {
  const reply = (status: number, type: string, body: string | Buffer, isLasting = false) => {
    const cacheControl = isLasting ? 'max-age=31536000, immutable' : 'no-cache'
    response.writeHead(status, { 'content-type': type, 'cache-control': cacheControl })
    response.end(body)
  }
  const plain = 'text/plain; charset=utf-8'
  if (folder === undefined) return reply(404, plain, 'This address serves the demonstration sites only')

  // Normalising the absolute path keeps it inside the folder.
  const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname))
  const ending = extname(path)
  const file = await readFile(join(folder, ending ? path : 'index.html')).catch(() => undefined)
  if (!file) return reply(404, plain, ending ? 'Not found' : 'The browser app has not been built')
  return reply(200, TYPES[ending || '.html'] ?? 'application/octet-stream', file, FINGERPRINT.test(path))
}
