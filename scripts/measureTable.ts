// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import type { Browser } from 'playwright-core'

import { signInAs } from '../tests/journeys/signInAs.ts'
import { countDrawn } from './countDrawn.ts'
import { framesOf, scroll, scrollBarePage, watchFrames } from './frames.ts'

const ROWS = 100
const COLUMNS = 20

const column = (_: unknown, index: number) => ({
  value: {
    name: `Column ${index}`,
    formItemType: index % 4 === 3 ? 'Single Line Text' : 'Number',
    // Filled, as a table at the end of a test is.
    defaultValue: String(index * 7),
    properties: { 'table-rows': String(ROWS) },
    multipleRecords: true,
    type: { type: 'FormItem' },
  },
})
const section = { name: 'Test', properties: {}, children: Array.from({ length: COLUMNS }, column) }

/**
 * A table of the form, with the cells and the editor of every grid that is filled in.
 */
export async function measureTable(browser: Browser, address: string) {
  const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
  const page = await context.newPage()
  await page.addInitScript(countDrawn, '^form\\.table-cell\\.')
  await page.route('**/api/v2/form/0/101', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ json: { ...(await response.json()), children: [{ children: [section] }] }, response })
  })
  await page.goto(address)
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab').nth(2).click()
  await page.getByText('Daily Wellness').first().click()
  await page.getByRole('button', { name: 'Edit' }).last().waitFor()
  await page.waitForTimeout(2000)

  const opened = await page.evaluate(async () => {
    const button = [...document.querySelectorAll<HTMLElement>('[role=button]')].findLast(
      (other) => other.textContent === 'Edit',
    )
    const start = performance.now()
    button?.click()
    while (!document.querySelector('[data-testid="form.table"] [role=gridcell]'))
      await new Promise(requestAnimationFrame)
    return Math.round(performance.now() - start)
  })
  await watchFrames(page)
  await page.waitForTimeout(1000)
  const afterOpening = await framesOf(page)

  await page.getByTestId('form.table').getByRole('gridcell').nth(1).click()
  await page.waitForTimeout(1000)
  const keys = await page.evaluate(async () => {
    const { counter } = Object(window)
    const key = async (text: string) => {
      counter.drawn = 0
      const start = performance.now()
      document.execCommand('insertText', false, text)
      const blocked = performance.now() - start
      await new Promise(requestAnimationFrame)
      return { blocked, drawn: counter.drawn }
    }
    const typed = [await key('1'), await key('2'), await key('3'), await key('4'), await key('5')]
    return {
      keyBlocks: Math.max(...typed.map(({ blocked }) => blocked)).toFixed(1),
      cellsDrawnPerKey: Math.max(...typed.map(({ drawn }) => drawn)),
    }
  })
  await page.mouse.move(200, 400)
  const scrolledDown = await scroll(page, 0, 60)
  const scrolledAcross = await scroll(page, 35, 0)
  const barePage = await scrollBarePage(page)
  await context.close()
  return { table: `${ROWS} x ${COLUMNS}`, opened, afterOpening, ...keys, scrolledDown, scrolledAcross, barePage }
}
