// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import type { Browser, Page } from 'playwright-core'

import { type Field, field, section } from '../site/data/formBuilder.ts'
import { FormFieldTypes } from '../src/forms/engine/FormItemTypes.ts'
import { signInAs } from '../tests/journeys/signInAs.ts'
import { countDrawn, typeDigits } from './countDrawn.ts'
import { fling } from './frames.ts'

const FORM = { id: 101, name: 'Daily Wellness' }
const OPENINGS = 5

const TYPES = FormFieldTypes.length
const NUMBER = FormFieldTypes.indexOf('Number')

/**
 * All types in turn; what is calculated follows from the number before it. The middle begins with two numbers and their
 * sum, so that all three are seen together.
 */
const sectionsOf = (count: number) => {
  const fields: Field[] = Array.from({ length: count - 3 }, (_, index) =>
    field(FormFieldTypes[index % TYPES] ?? '', `Field ${index}`, {
      options: ['1', '2', '3'],
      properties: { equation: `Field ${index - (index % TYPES) + NUMBER} * 2` },
    }),
  )
  const sum = field('Calculation', 'Sum', { properties: { equation: 'First + Second' } })
  fields.splice(count / 2, 0, field('Number', 'First'), field('Number', 'Second'), sum)
  return Array.from({ length: Math.ceil(count / 20) }, (_, index) =>
    section(`Section ${index}`, {}, fields.slice(index * 20, index * 20 + 20)),
  )
}

const median = (numbers: readonly number[]) =>
  numbers.toSorted((first, second) => first - second)[Math.floor(numbers.length / 2)] ?? Number.NaN

/** Milliseconds from the tap until the first fields stand on the screen. */
const openForm = (page: Page) =>
  page.evaluate(async (name) => {
    const buttons = [...document.querySelectorAll<HTMLElement>('[role=button]')]
    const start = performance.now()
    buttons.find(({ textContent }) => textContent.includes(name))?.click()
    while (!document.querySelector('[data-testid^="form.field."]')) await new Promise((resolve) => setTimeout(resolve))
    await new Promise(requestAnimationFrame)
    return Math.round(performance.now() - start)
  }, FORM.name)

/** Milliseconds from now until the last moment in which a key would have missed its frame; 5000 if there is no end. */
const waitForRest = (page: Page) =>
  page.evaluate(async () => {
    const start = performance.now()
    let [last, busyUntil] = [start, start]
    while (last - busyUntil < 500 && last - start < 5000) {
      await new Promise((resolve) => setTimeout(resolve))
      const now = performance.now()
      if (now - last > 16) busyUntil = now
      last = now
    }
    return last - busyUntil < 500 ? 5000 : Math.round(busyUntil - start)
  })

/** Types while the form is still busy. Tells the slowest key in milliseconds, from the keyboard to the screen. */
const typeAtOnce = async (page: Page) => {
  await page.evaluate(() => {
    const keys = [0]
    Object.assign(window, { keys })
    const note = (list: PerformanceObserverEntryList) =>
      keys.push(...list.getEntriesByName('keydown').map(({ duration }) => duration))
    const events: PerformanceObserverInit & { durationThreshold: number } = { type: 'event', durationThreshold: 16 }
    new PerformanceObserver(note).observe(events)
    document.querySelector<HTMLElement>('[data-testid^="form.field."] input')?.focus()
  })
  for (let key = 0; key < 10; key++) {
    await page.keyboard.press('1')
    await page.waitForTimeout(30)
  }
  return page.evaluate(() => Math.max(...Object(window).keys))
}

const openAgainAndAgain = async (page: Page) => {
  const times: number[] = []
  const busyAfterwards: number[] = []
  for (let opening = 0; opening < OPENINGS; opening++) {
    times.push(await openForm(page))
    busyAfterwards.push(await waitForRest(page))
    await page.getByRole('button', { name: 'Back' }).last().click()
    await page.getByText(FORM.name).last().waitFor()
    // What is fetched and drawn after an opening isn't part of the next one.
    await page.waitForTimeout(1000)
  }
  return { opened: median(times), busyAfterwards: median(busyAfterwards) }
}

/** Where a form comes to rest, its fields are drawn. */
const scrollToMiddle = async (page: Page) => {
  const list = page.getByTestId('form-list-single').last()
  // A fling may have passed it.
  await list.evaluate((form) => form.scrollBy(0, -form.scrollTop))
  while (!(await page.getByTestId('form.field.Sum').isVisible())) {
    await page.waitForTimeout(400)
    await list.evaluate((form) => form.scrollBy(0, 1500))
  }
}

/** Five keys, then what follows once the field is left. */
const typeIntoMiddle = async (page: Page) => {
  const input = page.getByTestId('form.text-field.First')
  const sum = page.getByTestId('form.field.Sum')
  await sum.scrollIntoViewIfNeeded()
  await page.getByTestId('form.text-field.Second').fill('4')
  await input.focus()
  await page.waitForTimeout(1500)
  const keys = await page.evaluate(typeDigits)
  const [, , middle] = keys.toSorted((first, second) => first.frame - second.frame)
  const timeOfSum = await page.evaluate(async () => {
    const typed = document.activeElement
    if (!(typed instanceof HTMLInputElement)) throw new Error('Nothing to type into')
    // Beside the number stands a sign that the engine works.
    const readSum = () => /\d+/.exec(document.querySelector('[data-testid="form.field.Sum"]')?.textContent ?? '')?.[0]
    const sums: number[] = []
    for (const text of ['6', '7', '8', '9', '0']) {
      typed.focus()
      document.execCommand('insertText', false, text)
      await new Promise((resolve) => setTimeout(resolve, 100))
      const before = readSum()
      const start = performance.now()
      typed.blur()
      while (readSum() === before) await new Promise(requestAnimationFrame)
      sums.push(Math.round(performance.now() - start))
      await new Promise((resolve) => setTimeout(resolve, 500))
    }
    return sums.toSorted((first, second) => first - second)[2]
  })
  return {
    keyToFrame: middle?.frame.toFixed(1),
    keyBlocks: middle?.blocked.toFixed(1),
    fieldsDrawnPerKey: Math.max(...keys.map(({ drawn }) => drawn)),
    // The app itself waits 500 ms of them, so that nobody's typing is cut short.
    sum: timeOfSum,
  }
}

/** As many labels and inputs as the form has fields, without any script: what a browser needs at the least. */
const measureBarePage = async (page: Page, count: number) => {
  await page.goto('about:blank')
  await page.setContent('<meta name="viewport" content="width=device-width">')
  const opened = await page.evaluate(async (inputs) => {
    const start = performance.now()
    for (let index = 0; index < inputs; index++) {
      const row = document.createElement('div')
      row.style.height = '90px'
      row.append(`Field ${index}`, document.createElement('input'))
      document.body.append(row)
    }
    await new Promise(requestAnimationFrame)
    await new Promise(requestAnimationFrame)
    return Math.round(performance.now() - start)
  }, count)
  return { opened, fling: await fling(page) }
}

/** How a form opens, takes a key, follows with its sums and scrolls, also on a processor as slow as a phone's. */
export const measureForms = async (browser: Browser, address: string) => {
  const control = (what: string, change: object) =>
    fetch(`${address}/control/${what}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(change),
    })
  for (const fields of (process.env['FIELDS'] ?? '15 1000').split(' ').map(Number)) {
    await control('form', { id: FORM.id, sections: sectionsOf(fields) })
    for (const slowdown of [1, 4]) {
      const context = await browser.newContext({
        hasTouch: true,
        locale: 'en-GB',
        viewport: { height: 844, width: 390 },
      })
      const page = await context.newPage()
      // The wrapper of a field, or its input alone.
      await page.addInitScript(countDrawn, '^form\\.(text-)?field\\.')
      await page.goto(address)
      await signInAs(page, 'maya.thornton')
      await page.getByRole('tab', { name: 'Add Data' }).click()
      await page.getByText(FORM.name).first().waitFor()
      await page.waitForTimeout(1000)
      const devTools = await context.newCDPSession(page)
      await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })

      const { opened, busyAfterwards } = await openAgainAndAgain(page)
      await control('fault', { operation: '*', delay: 100 })
      const { opened: openedWith100msAnAnswer } = await openAgainAndAgain(page)
      await control('fault', { operation: '*', times: 0 })
      await openForm(page)
      const keyWhileBusy = await typeAtOnce(page)
      await page.waitForTimeout(1000)
      const scrolled = fields > 100 ? await fling(page) : undefined
      await devTools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
      await scrollToMiddle(page)
      await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
      const typed = await typeIntoMiddle(page)
      const barePage = await measureBarePage(page, fields)
      const opening = { opened, openedWith100msAnAnswer, busyAfterwards, keyWhileBusy }
      console.log({ fields, slowdown, ...opening, ...typed, fling: scrolled, barePage })
      await context.close()
    }
  }
}
