// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import type { Browser, Page } from 'playwright-core'

import { signInAs } from '../tests/journeys/signInAs.ts'
import { countDrawn, typeDigits } from './countDrawn.ts'
import { framesOf, scroll, scrollBarePage, watchFrames } from './frames.ts'

const ROWS = 100
const COLUMNS = 20
const FORM = 'Daily Wellness'

/**
 * The outer call fixes the flag, and the inner function fits the mapper of Array.from. Columns 3,
 * 7, 11, 15 and 19 hold text, the other fifteen numbers; Column 3, for one, starts out with "21".
 */
const field = (multipleRecords: boolean) => (_: unknown, index: number) => ({
  value: {
    name: `Column ${index}`,
    formItemType: index % 4 === 3 ? 'Single Line Text' : 'Number',
    // Filled, as a table at the end of a test is.
    defaultValue: String(index * 7),
    properties: { 'table-rows': String(ROWS) },
    multipleRecords,
    type: { type: 'FormItem' },
  },
})

interface Grid {
  /** The rows are those of a table; else they are athletes. */
  isTable: boolean
  username: string
  /**
   * Finds the grid twice: inside the page to stop the clock, and from outside to click a cell.
   */
  testID: string
  /** Gives the text that leads into the grid. */
  prepare: (page: Page) => Promise<string>
}

const GRIDS: Grid[] = [
  {
    isTable: true,
    username: 'maya.thornton',
    testID: 'form.table',
    async prepare(page) {
      await page.getByRole('tab', { name: 'Add Data' }).click()
      await page.getByRole('button', { name: FORM }).click()
      return 'Edit'
    },
  },
  {
    isTable: false,
    username: 'martin.osei',
    testID: 'form.group-table',
    async prepare(page) {
      await page.getByRole('tab', { name: 'Add Data' }).click()
      await page.getByRole('checkbox').first().click()
      // The label holds the count, so this button is found only if the group has exactly 100
      // athletes: the 86 that measureTables adds and the 14 it counts on.
      await page.getByRole('button', { name: `Enter data for (${ROWS}) selected` }).click()
      return FORM
    },
  },
]

/** The grids that are filled in: the table of one entry, and the athletes of a group entry. */
export async function measureTables(browser: Browser, address: string) {
  // Those that the coach's group lacks.
  await fetch(`${address}/control/group`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ id: 501, athletes: ROWS - 14 }),
  })
  // One grid after the other, so that neither slows the other down while it is measured.
  for (const grid of GRIDS) console.log(await measureTable(browser, address, grid))
}

/**
 * Opens one grid in a browser context of its own, then times the opening, typing and scrolling on
 * that same page.
 */
async function measureTable(browser: Browser, address: string, { isTable, username, testID, prepare }: Grid) {
  const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
  const page = await context.newPage()
  // Has to come before goto, as init scripts run only in documents that load afterwards.
  await page.addInitScript(countDrawn, '^form\\.table-cell\\.')
  const children = Array.from({ length: COLUMNS }, field(isTable))
  const section = { name: 'Test', properties: {}, children }
  // The server's real reply keeps its status and headers; only the form's children give way to the
  // section of 20 generated columns.
  await page.route('**/api/v2/form/0/101', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ json: { ...(await response.json()), children: [{ children: [section] }] }, response })
  })
  await page.goto(address)
  await signInAs(page, username)
  const opener = await prepare(page)
  await page.getByRole('button', { name: opener }).last().waitFor()
  await page.waitForTimeout(2000)

  const opened = await page.evaluate(
    async ([text, grid]) => {
      // Gathered before the clock starts, so this search does not count towards the opening time.
      const buttons = [...document.querySelectorAll<HTMLElement>('[role=button]')]
      const start = performance.now()
      buttons.findLast(({ textContent }) => textContent.endsWith(text))?.click()
      // Looks once per frame, so the result is only as fine as a frame, about 17 ms at 60 Hz.
      while (!document.querySelector(`[data-testid="${grid}"] [role=gridcell]`))
        await new Promise(requestAnimationFrame)
      return Math.round(performance.now() - start)
    },
    [opener, testID] as const,
  )
  await watchFrames(page)
  await page.waitForTimeout(1000)
  const afterOpening = await framesOf(page)

  // Column 0 is a number field, since 0 % 4 is not 3.
  await page.getByTestId(testID).getByTestId('form.table-cell.Column 0').first().click()
  await page.waitForTimeout(1000)
  const keys = await page.evaluate(typeDigits)
  await page.mouse.move(200, 400)
  const scrolledDown = await scroll(page, 0, 60)
  const scrolledAcross = await scroll(page, 35, 0)
  const barePage = await scrollBarePage(page)
  await context.close()
  // Both key figures tell of the worst key, not the average: blocks of 3, 12.34 and 5 give "12.3".
  return {
    grid: `${testID}, ${ROWS} x ${COLUMNS}`,
    opened,
    afterOpening,
    keyBlocks: Math.max(...keys.map(({ blocked }) => blocked)).toFixed(1),
    cellsDrawnPerKey: Math.max(...keys.map(({ drawn }) => drawn)),
    scrolledDown,
    scrolledAcross,
    barePage,
  }
}
