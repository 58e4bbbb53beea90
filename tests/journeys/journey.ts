import { after, test } from 'node:test'

import { type Browser, chromium, type Page } from 'playwright-core'

import { createServer, type RunningServer } from '../../site/server.ts'

export interface LoggedRequest {
  method: string
  host: string
  path: string
  headers: Record<string, string>
  body: unknown
  status: number
}

export interface Journey {
  page: Page
  address: string
  /** What the app has asked of the demonstration sites since the journey began, oldest first. */
  requests: () => Promise<LoggedRequest[]>
  /** Steers the sites: "fault", "site", "form", "group" or "deleted-entry". What each takes stands in `site/control.ts`. */
  control: (what: string, body: unknown) => Promise<void>
}

const QUIET = [
  '--disable-gpu',
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
]

let browser: Browser
let server: RunningServer

const start = async () => {
  // The browser first: when none starts, no server keeps the run from ending.
  browser = await chromium.launch({ args: QUIET, executablePath: process.env['CHROMIUM'] ?? '/usr/bin/chromium' })
  server = await createServer({
    answerDelay: Number(process.env['ANSWER_DELAY'] ?? 0),
    appFolder: process.env['APP_FOLDER'] ?? 'dist/development',
  })
}
/** By the first journey. A run without any, as its name was mistyped, would never end with them. */
let started: Promise<void> | undefined

after(async () => {
  await browser?.close()
  await server?.close()
})

export interface Device {
  /** Width and height; a phone's without it. */
  size?: [number, number]
  language?: string
  /** Lets the journey tap in place of clicking. */
  hasTouch?: boolean
  /** In percent of the usual one. */
  textSize?: number
  /** Minutes that the journey may take; 2 without it. */
  minutes?: number
}

const call = async (path: string, body?: unknown) => {
  const options = { body: JSON.stringify(body), headers: { 'content-type': 'application/json' }, method: 'POST' }
  const reply = await fetch(`${server.address}/control/${path}`, body === undefined ? {} : options)
  if (!reply.ok) throw new Error(`The site refused ${path}: ${await reply.text()}`)
  return reply
}

/** One road through the app: a fresh device at the sign-in screen, and sites as on their first day. */
export const journey = (
  name: string,
  walk: (journey: Journey) => Promise<void>,
  { size, language, hasTouch = false, textSize = 100, minutes = 2 }: Device = {},
) => {
  void test(name, { timeout: minutes * 60_000 }, async () => {
    await (started ??= start())
    await call('reset', {})
    const [width, height] = size ?? [390, 844]
    const context = await browser.newContext({
      hasTouch,
      // Only the browsers of phones know other sizes of texts.
      isMobile: textSize !== 100,
      locale: language ?? 'en-GB',
      viewport: { height, width },
    })
    const page = await context.newPage()
    const faults: string[] = []
    page.on('pageerror', (error) => faults.push(error.message))
    try {
      await page.goto(`${server.address}/?text=${textSize}`)
      await walk({
        address: server.address,
        control: async (what, body) => {
          await call(what, body)
        },
        page,
        requests: async () => (await call('requests')).json(),
      })
      if (faults.length > 0) throw new Error(`The app threw: ${faults.join('; ')}`)
    } catch (error) {
      if (process.env['SCREENSHOTS']) {
        await page.screenshot({ path: `${process.env['SCREENSHOTS']}/${name.replaceAll(/\W+/g, '-')}.png` })
      }
      throw error
    } finally {
      await context.close()
    }
  })
}
