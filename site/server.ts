/*
 * Runs the demonstration sites, and the controls by which tests steer them, on one HTTP server.
 * Each request goes first to the handler, which takes control paths and addresses of sites; what
 * it declines goes to the files of the browser app. The handler holds the shared state: the
 * organisations with their data, and the control with its log and planned faults. For a site, a
 * request is logged, matched with a fault, perhaps delayed, answered and sent, and a fault can cut
 * in at several of these points.
 */
import { createServer as createHttpServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'

import { findAddress } from './addresses.ts'
import { isRecord } from './arguments.ts'
import { sendAppFile } from './appFiles.ts'
import {
  changeForm,
  changeSite,
  Control,
  deleteEntry,
  faultReply,
  fillGroup,
  isFault,
  changePerson,
} from './control.ts'
import { FIRST_HOST, Organisations } from './organisations.ts'
import { relayReply } from './html.ts'
import { PORTAL_HOST } from './data/sites.ts'
import { answerOtherHost } from './pages.ts'
import { portalPage } from './portal.ts'
import { jsonReply, type SiteReply, type SiteRequest, textReply } from './request.ts'
import { answer, callNames } from './site.ts'

export interface SiteOptions {
  /** Gets a line for each thing that whoever runs the site should see, such as a one-time code. */
  log?: (line: string) => void
  /** Milliseconds that each answer is held back, as on a bad line. */
  answerDelay?: number
}

/** Answers a request that is for a site or for its control; false leaves the request to others. */
export type SiteHandler = (request: IncomingMessage, response: ServerResponse) => Promise<boolean>

/**
 * The state lives in this closure, so two handlers share neither data nor faults.
 */
export const createSiteHandler = ({ log = () => {}, answerDelay = 0 }: SiteOptions = {}): SiteHandler => {
  const control = new Control()
  // A reset puts a new object here, so read the variable at each use instead of keeping a copy.
  let organisations = new Organisations()

  // Splits the host from the changes, so `change` gets the organisation and the rest. Without a
  // host the first site is meant; a host that isn't a text finds none and ends in 404.
  const changeOrganisation = (body: unknown, change: typeof changeSite): SiteReply => {
    if (!isRecord(body)) return textReply('Send a record of changes', 400)
    const { host = FIRST_HOST, ...changes } = body
    const organisation = typeof host === 'string' ? organisations.find(host) : undefined
    return organisation ? change(organisation, changes) : textReply('There is no site on this host', 404)
  }

  const answerControl = (method: string, path: string, body: unknown): SiteReply => {
    switch (`${method} ${path}`) {
      case 'GET /control/requests':
        return jsonReply(control.log)
      case 'POST /control/reset':
        control.reset()
        organisations = new Organisations()
        return jsonReply({})
      case 'POST /control/fault':
        if (!isFault(body)) return textReply('Name an operation', 400)
        control.plan(body)
        return jsonReply({})
      case 'POST /control/site':
        return changeOrganisation(body, changeSite)
      case 'POST /control/form':
        return changeOrganisation(body, changeForm)
      case 'POST /control/deleted-entry':
        return changeOrganisation(body, deleteEntry)
      case 'POST /control/group':
        return changeOrganisation(body, fillGroup)
      case 'POST /control/person':
        return changeOrganisation(body, changePerson)
      default:
        return textReply('There is no such control', 404)
    }
  }

  const answerSite = async (request: SiteRequest): Promise<SiteReply | undefined> => {
    // Looked up before the wait, so a request that is held back keeps its organisation even if a
    // reset comes in between.
    const organisation = organisations.find(request.host)
    // Logged before any fault strikes, so a request that is cut off still shows in the log, though
    // without a status.
    const logged = control.record(request)
    const fault = control.takeFault(callNames(request))
    // A fault's own delay replaces the general one, even when it is 0.
    const delay = fault?.delay ?? answerDelay
    if (delay) await wait(delay)
    // Cut off here, the request has not reached the site and changes nothing.
    if (fault?.drop === true) return undefined
    const isPortal = request.host === PORTAL_HOST
    // A function, so that the site does its work only when no fault supplies the reply. A planned
    // 503 for a save thus leaves the data as it was.
    const usualReply = () => {
      if (organisation) return answer(organisation, request, log)
      return isPortal ? portalPage(organisations, request) : answerOtherHost(request)
    }
    const reply = (fault && faultReply(fault)) ?? (await usualReply())
    // By now the site has done its work: an entry is saved, but the sender never hears of it.
    if (fault?.drop === 'reply') return undefined
    if (fault?.replyDelay) await wait(fault.replyDelay)
    logged.status = reply.status
    // Headers of the fault come last and win over those of the reply.
    const whole = { ...reply, headers: { ...reply.headers, ...fault?.headers } }
    return request.isRelayed && (organisation || isPortal) ? relayReply(request.host, whole) : whole
  }

  return async (incoming, response) => {
    // The incoming URL is a bare path, which `URL` can't parse without a base; the host given here
    // isn't used.
    const url = new URL(incoming.url ?? '/', 'http://localhost')
    const method = incoming.method ?? 'GET'
    if (url.pathname.startsWith('/control/')) {
      // Matches ::1 and 127.x.x.x, the latter also in its IPv6 form, such as ::ffff:127.0.0.1.
      const isLocal = /^(?:::1|(?:::ffff:)?127\.)/.test(incoming.socket.remoteAddress ?? '')
      const body = await readBody(incoming)
      send(response, isLocal ? answerControl(method, url.pathname, body) : textReply('Only from this machine', 403))
      return true
    }
    const address = findAddress(url.pathname, incoming.headers)
    if (address === undefined) return false
    if (address === 'unknown host') {
      send(response, textReply('This server answers for the demonstration sites only', 502))
      return true
    }
    const query = Object.fromEntries(url.searchParams)
    const reply = await answerSite({ ...address, method, query, body: await readBody(incoming) })
    // No reply means a planned cut: the client sees its connection break instead of a status.
    if (reply) send(response, reply)
    else incoming.socket.destroy()
    return true
  }
}

/**
 * What comes out depends on the content type: a parsed value for JSON, a record for a form, the
 * raw bytes otherwise, and undefined for an empty body. If a form repeats a name, the last value
 * stays.
 */
const readBody = async (incoming: IncomingMessage): Promise<unknown> => {
  const bytes = Buffer.concat(await incoming.toArray())
  if (bytes.length === 0) return undefined
  const type = incoming.headers['content-type'] ?? ''
  if (type.includes('application/json')) {
    try {
      return JSON.parse(bytes.toString())
    } catch {
      // Malformed JSON goes on as text, so whoever handles the request decides about it.
      return bytes.toString()
    }
  }
  return type.includes('urlencoded') ? Object.fromEntries(new URLSearchParams(bytes.toString())) : bytes
}

/** On a connection that it has used before, a browser sends again by itself what was cut off: an entry would be there twice. */
const ONE_REQUEST = { connection: 'close' }

const send = (response: ServerResponse, { status, headers, body }: SiteReply) => {
  // Headers of the reply are spread last, so a reply can replace these defaults if it spells the
  // names in lower case.
  response.writeHead(status, { 'cache-control': 'no-store', ...ONE_REQUEST, ...headers })
  response.end(body)
}

export interface ServerOptions extends SiteOptions {
  /** The built browser app; without it the server answers for the sites only. */
  appFolder?: string
  /** 0 takes any free port. */
  port?: number
  /** Who may connect: this machine only, unless a phone on the network is to reach the site. */
  hostname?: string
}

export interface RunningServer {
  /** Where the server listens, without a path. */
  address: string
  close(): Promise<void>
}

/** Serves the demonstration sites and the built browser app on one address. */
export const createServer = async ({
  appFolder,
  port = 0,
  hostname = '127.0.0.1',
  ...options
}: ServerOptions = {}): Promise<RunningServer> => {
  const handle = createSiteHandler(options)
  // Catches errors itself because the server's callback doesn't wait for it; an unhandled
  // rejection would by default end the Node process.
  const respond = async (request: IncomingMessage, response: ServerResponse) => {
    try {
      if (!(await handle(request, response))) await sendAppFile(appFolder, request, response)
    } catch (error) {
      // Logs the path without its query, which may carry codes or tokens.
      options.log?.(`Failed to answer ${request.method} ${request.url?.split('?')[0]}: ${String(error)}`)
      // Once headers are out, a second `writeHead` would throw, so the error is then only logged.
      if (!response.headersSent) send(response, textReply('Temporary Outage', 500))
    }
  }
  const server = createHttpServer((request, response) => void respond(request, response))
  await new Promise<void>((resolve, reject) => {
    // A port in use is reported as an event, not thrown by `listen`; without this the promise
    // would never settle.
    server.once('error', reject)
    server.listen(port, hostname, resolve)
  })
  // With port 0 the real port is known only after listening has begun.
  const address = server.address()
  return {
    address: `http://localhost:${typeof address === 'object' && address ? address.port : port}`,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        // `close` waits for open connections to end, so a request that is held back would delay it
        // without this.
        server.closeAllConnections()
      }),
  }
}
