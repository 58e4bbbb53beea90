// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import type { Browser } from 'playwright-core'

import { createServer } from '../site/server.ts'
import { buildBrowserApp } from './build.ts'

const STARTS = 7

/** Milliseconds from the address to the frame that shows the sign-in screen, and what was fetched for it. */
const start = async (browser: Browser, address: string, slowdown: number) => {
  // A browser that has never seen the app.
  const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  await page.addInitScript(() => {
    const look = () => {
      const buttons = [...document.querySelectorAll('[role=button]')]
      if (!buttons.some((button) => button.textContent.includes('Sign in'))) return requestAnimationFrame(look)
      const files = performance.getEntriesByType('resource').filter((entry) => entry.name.endsWith('.js'))
      const bytes = files.reduce((sum, file) => sum + Number(Object(file).decodedBodySize), 0)
      return Object.assign(window, { start: { shown: performance.now(), bytes } })
    }
    requestAnimationFrame(look)
  })
  await page.goto(address)
  await page.waitForFunction(() => 'start' in window)
  const measured: { shown: number; bytes: number } = await page.evaluate(() => Object(window).start)
  await context.close()
  return measured
}

const middleOf = (values: number[]) => values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)]

/** How long people wait for the sign-in screen of the app as it's published. APP_FOLDER measures another build. */
export const measureStart = async (browser: Browser) => {
  const appFolder = process.env['APP_FOLDER'] ?? buildBrowserApp('dist/published', {})
  const server = await createServer({ appFolder })
  for (const slowdown of [1, 4]) {
    const starts = []
    for (let count = 0; count < STARTS; count++) starts.push(await start(browser, server.address, slowdown))
    const shown = starts.map((each) => Math.round(each.shown))
    const megabytes = ((starts[0]?.bytes ?? 0) / 1e6).toFixed(1)
    console.log({ start: 'sign-in screen', slowdown, shown: middleOf(shown), fastest: Math.min(...shown), megabytes })
  }
  await server.close()
}
