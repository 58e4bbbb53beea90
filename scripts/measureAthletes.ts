/*
 * Times how a long list of athletes follows a search and ticks, in a fresh context for each of two
 * processor speeds. Frames are noted while the search text is typed, then the last key and two
 * ticks are timed inside the page. The steps build on each other: the last key completes the name
 * whose cell is ticked next.
 */
import type { Browser, Page } from 'playwright-core'

import { signInAs } from '../tests/journeys/signInAs.ts'
import { framesOf, watchFrames } from './frames.ts'

/**
 * Text goes to whatever has the focus; a click takes a CSS selector.
 */
type Step = { type: string } | { click: string }

/** Milliseconds from a step until the page holds what it leads to. */
const until = (page: Page, step: Step, result: string) =>
  page.evaluate(
    async ([taken, wanted]) => {
      // The clock runs in the page, so the traffic between this script and the browser isn't
      // counted. The wanted element must not be there beforehand, or the result is about 0.
      const start = performance.now()
      if ('type' in taken) document.execCommand('insertText', false, taken.type)
      else document.querySelector<HTMLElement>(taken.click)?.click()
      while (!document.querySelector(wanted)) await new Promise(requestAnimationFrame)
      return Math.round(performance.now() - start)
    },
    [step, result] as const,
  )

const cell = (text: string) => `[data-testid="table-cell-${text}"]`
const TICKED = '[role=checkbox][aria-checked=true]'
const UNTICKED = '[role=checkbox][aria-checked=false]'

/** How a group of 2,000 athletes feels, also on a machine as slow as a phone. */
export const measureAthletes = async (browser: Browser, address: string) => {
  for (const slowdown of [1, 4]) {
    const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
    const page = await context.newPage()
    await page.goto(address)
    await signInAs(page, 'paula.brandt', { site: 'large.example.com/eastside' })
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await page.getByText('2000 People', { exact: true }).waitFor()
    const devTools = await context.newCDPSession(page)
    // Slowed down only now, so that signing in and loading the group run at full speed.
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
    await page.waitForTimeout(1000)

    await page.getByPlaceholder('Search people').focus()
    await watchFrames(page)
    await page.keyboard.type('hansen z1', { delay: 60 })
    const whileTyping = await framesOf(page)
    // The app itself waits 500 ms of them for another key.
    const hitsAfterLastKey = await until(page, { type: '2' }, cell('Hansen Z12'))
    const tick = await until(page, { click: cell('Hansen Z12') }, TICKED)
    await page.getByRole('button', { name: 'Clear' }).click()
    await page.waitForTimeout(1000)
    // Presses the first unticked box in the document. The result is narrower than TICKED alone,
    // which a box ticked earlier could already satisfy.
    const tickAll = await until(page, { click: UNTICKED }, `${TICKED} [data-testid="checkbox-index"]`)
    console.log({ athletes: 2000, slowdown, whileTyping, hitsAfterLastKey, tick, tickAll })
    await context.close()
  }
}
