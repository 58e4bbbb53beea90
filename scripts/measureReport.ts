// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import type { Browser, Page } from 'playwright-core'

import { signInAs } from '../tests/journeys/signInAs.ts'
import { scroll, scrollBarePage } from './frames.ts'

/**
 * Has to match the number in the report's last row, as scrolling to the end stops only when that
 * row's text starts with it.
 */
const ROWS = 5000
const REPORT = 'All screenings'
const COLUMN = 'Test 1'

/** Milliseconds from a press until the rows show something else. */
const untilRows = (page: Page, pressed: string) =>
  page.evaluate(async (text) => {
    const buttons = document.querySelectorAll<HTMLElement>('[role=button], [role=columnheader]')
    // The text of the last row in the document stands for the whole table. It is undefined while
    // there are no rows.
    const lastRow = () => Array.from(document.querySelectorAll('[role=row]')).at(-1)?.textContent
    const before = lastRow()
    const start = performance.now()
    Array.from(buttons)
      .findLast((button) => button.textContent.includes(text))
      ?.click()
    // Waits through a moment without rows too, so a table that is emptied and filled again counts
    // only once new rows stand there.
    while (!lastRow() || lastRow() === before) await new Promise(requestAnimationFrame)
    return Math.round(performance.now() - start)
  }, pressed)

/** A report of 5,000 rows and 20 numbers: its pages come while it is scrolled. */
export const measureReport = async (browser: Browser, address: string) => {
  for (const slowdown of [1, 4]) {
    const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
    const page = await context.newPage()
    await page.goto(address)
    await signInAs(page, 'paula.brandt', { site: 'large.example.com/eastside' })
    await page.getByRole('tab', { name: 'Reports' }).click()
    await page.getByRole('button', { name: REPORT }).waitFor()
    await page.waitForTimeout(1000)
    const devTools = await context.newCDPSession(page)
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })

    const opened = await untilRows(page, REPORT)
    // Wheel events go to what lies under the pointer, so it has to rest on the table before any
    // scrolling.
    await page.mouse.move(200, 500)
    // Three pages come meanwhile.
    const scrolledDown = await scroll(page, 0, 80, 400)
    const scrolledAcross = await scroll(page, 35, 0)
    // The scroll across went at most 60 x 35 = 2100 points, so this is more than enough to return
    // to the left edge.
    await page.mouse.wheel(-5000, 0)
    const lastNumber = () => page.getByRole('row').last().innerText()
    // Rows come in while scrolling, so one long jump may not reach the end; it goes on until the
    // last row begins with 5000.
    while (!(await lastNumber()).startsWith(String(ROWS))) {
      await page.mouse.wheel(0, 6000)
      await page.waitForTimeout(30)
    }
    const sorted = await untilRows(page, COLUMN)
    // Comes last because it replaces the app in this page. The slowdown still applies, so its lost
    // frames can be compared with those of the report.
    const barePage = await scrollBarePage(page)
    console.log({ report: `${ROWS} x 22`, slowdown, opened, scrolledDown, scrolledAcross, sorted, barePage })
    await context.close()
  }
}
