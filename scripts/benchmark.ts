// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import { type Browser, chromium, type Page } from 'playwright-core'

import { createServer } from '../site/server.ts'
import { signInAs } from '../tests/journeys/signInAs.ts'
import { buildDevelopmentApp } from './build.ts'
import { findChromium } from './chromium.ts'
import { countDrawn } from './countDrawn.ts'
import { measureAthletes } from './measureAthletes.ts'
import { measureReport } from './measureReport.ts'
import { measureTables } from './measureTable.ts'

/**
 * How long large forms, tables, groups and reports take in a phone-sized browser, in milliseconds. Tells what a change costs, and
 * fails on no figure: `npm run benchmark`
 */

const TYPES = ['Single Line Text', 'Number', 'Dropdown', 'Date', 'Yes / No', 'Duration', 'Slider', 'Multiple Selection']
const FORM = 'Daily Wellness'

const field = (name: string, formItemType: string, properties = {}) => ({
  value: { name, formItemType, options: ['1', '2', '3'], properties, required: false, type: { type: 'FormItem' } },
})

/** The middle section begins with two numbers and their sum, so that all three are seen together. */
const sectionsOf = (count: number) => {
  const fields = Array.from({ length: count }, (_, index) => field(`Field ${index}`, TYPES[index % TYPES.length] ?? ''))
  const sum = field('Sum', 'Calculation', { equation: 'First + Second' })
  fields.splice(count / 2, 3, field('First', 'Number'), field('Second', 'Number'), sum)
  return Array.from({ length: Math.ceil(count / 20) }, (_, index) => ({
    name: `Section ${index}`,
    properties: {},
    children: fields.slice(index * 20, index * 20 + 20),
  }))
}

const openForm = (page: Page) =>
  page.evaluate(async (name) => {
    const buttons = [...document.querySelectorAll<HTMLElement>('[role=button]')]
    const card = buttons.find((button) => button.textContent.includes(name))
    const start = performance.now()
    card?.click()
    while (!document.querySelector('[data-testid^="form.field."]')) await new Promise((resolve) => setTimeout(resolve))
    await new Promise(requestAnimationFrame)
    const shown = performance.now()
    const answers = performance.getEntriesByType('resource').map((entry) => entry.startTime + entry.duration)
    return { sinceTap: Math.round(shown - start), sinceLastAnswer: Math.round(shown - Math.max(...answers)) }
  }, FORM)

const openBarePage = async (browser: Browser, count: number) => {
  const page = await browser.newPage()
  const time = await page.evaluate(async (inputs) => {
    const start = performance.now()
    for (let index = 0; index < inputs; index++) {
      const label = document.createElement('label')
      label.append(`Field ${index}`, document.createElement('input'))
      document.body.append(label)
    }
    await new Promise(requestAnimationFrame)
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, count)
  await page.close()
  return Math.round(time)
}

const typeIntoMiddle = async (page: Page) => {
  const input = page.getByTestId('form.text-field.First')
  await page.mouse.move(200, 400)
  while (!(await input.isVisible())) await page.mouse.wheel(0, 800).then(() => page.waitForTimeout(30))
  await page.getByTestId('form.text-field.Second').fill('4')
  await input.focus()
  await page.waitForTimeout(1500)
  return page.evaluate(async () => {
    const { counter } = Object(window)
    const typed = document.activeElement
    if (!(typed instanceof HTMLInputElement)) throw new Error('Nothing to type into')
    const key = async (text: string) => {
      counter.drawn = 0
      const start = performance.now()
      document.execCommand('insertText', false, text)
      const blocked = performance.now() - start
      await new Promise(requestAnimationFrame)
      return { blocked, frame: performance.now() - start, drawn: counter.drawn }
    }
    const keys = [await key('1'), await key('2'), await key('3'), await key('4'), await key('5')]
    const [, , median] = keys.toSorted((first, second) => first.frame - second.frame)

    const readSum = () => document.querySelector('[data-testid="form.field.Sum"]')?.textContent
    const before = readSum()
    const start = performance.now()
    typed.blur()
    while (readSum() === before) await new Promise(requestAnimationFrame)
    return {
      keyToFrame: median?.frame.toFixed(1),
      keyBlocks: median?.blocked.toFixed(1),
      fieldsDrawnPerKey: Math.max(...keys.map(({ drawn }) => drawn)),
      // The app itself waits 500 ms of them, so that nobody's typing is cut short.
      sumAfterLeavingTheField: Math.round(performance.now() - start),
    }
  })
}

const server = await createServer({ appFolder: process.env['APP_FOLDER'] ?? buildDevelopmentApp() })
const browser = await chromium.launch({ args: ['--disable-gpu'], executablePath: findChromium() })
for (const fields of [300, 1000]) {
  const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
  const page = await context.newPage()
  // The wrapper of a field, or its input alone.
  await page.addInitScript(countDrawn, '^form\\.(text-)?field\\.')
  await page.route('**/api/v2/form/0/101', async (route) => {
    const response = await route.fetch()
    const form = await response.json()
    await route.fulfill({ json: { ...form, children: [{ children: sectionsOf(fields) }] }, response })
  })
  await page.goto(server.address)
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab').nth(2).click()
  await page.getByText(FORM).first().waitFor()
  await page.waitForTimeout(1000)
  const opened = await openForm(page)
  console.log({ fields, opened, barePage: await openBarePage(browser, fields), ...(await typeIntoMiddle(page)) })
  await context.close()
}
await measureTables(browser, server.address)
await measureAthletes(browser, server.address)
await measureReport(browser, server.address)
await browser.close()
await server.close()
