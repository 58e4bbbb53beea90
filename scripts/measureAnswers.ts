/*
 * Counts round trips by timing the same scripted day twice, once without a delay and once with the
 * server's answers held back. Each run has its own server and its own record of times, filled
 * through the step callback that the athlete, coach and kiosk scripts receive. The two records are
 * then matched by step name, so a name has to be the same in both runs and unique within one.
 */
import type { Browser, Page } from 'playwright-core'

import { createServer } from '../site/server.ts'
import { comeFromFormerKiosk } from '../tests/journeys/enterKiosk.ts'
import { buildDevelopmentApp } from './build.ts'

/**
 * In milliseconds. It is also the divisor that turns extra time into a number of answers, and the
 * pauses in rest grow with it.
 */
const HELD_BACK = 1000

/** What an athlete and a coach do in a day, by what they wait for. Gives how long each step took, in milliseconds. */
const liveThrough = async (browser: Browser, answerDelay: number) => {
  // Without APP_FOLDER the build function is called in both runs.
  const appFolder = process.env['APP_FOLDER'] ?? buildDevelopmentApp()
  const server = await createServer({ appFolder, answerDelay })
  const taken: Record<string, number> = {}
  const step = async (name: string, wait: () => Promise<unknown>) => {
    const start = performance.now()
    await wait()
    // Reached only if the wait succeeds: a timeout rejects and ends the measurement, so no step is
    // recorded with a false time.
    taken[name] = performance.now() - start
  }
  const open = async () => {
    // A new context has its own cookies and storage, so nothing carries over from one person to
    // the next in the browser.
    const context = await browser.newContext({ locale: 'en-GB', viewport: { height: 844, width: 390 } })
    const page = await context.newPage()
    await page.goto(server.address)
    return page
  }
  // One after another, as people working at the same time would slow each other's steps.
  await liveAsAthlete(await open(), step)
  await liveAsCoach(await open(), step)
  await liveAtKiosk(await open(), step)
  await server.close()
  return taken
}

type Step = (name: string, wait: () => Promise<unknown>) => Promise<void>

/** Whatever is still asked for in the background would be counted with the next step. */
const rest = (page: Page) => page.waitForTimeout(HELD_BACK * 4)

const signIn = async (page: Page, username: string, home: string, step: Step) => {
  await page.getByTestId('url-field').fill('demo.example.com/northside')
  await page.getByTestId('username-field').fill(username)
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByRole('checkbox').last().click()
  // Whatever filling in the fields has set off ends here, so that the step covers only the press
  // and what follows from it.
  await rest(page)
  await step(`from the password to Home, ${username}`, async () => {
    await page.getByTestId('submit-button').click()
    await page.getByText(home).first().waitFor()
  })
  await rest(page)
}

const field = (page: Page, name: string) => page.getByTestId(`form.field.${name}`)

const save = async (page: Page) => {
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
}

/** All questions but the last one. */
async function answerMost(page: Page) {
  // Fatigue is the question left out. The athlete's script times the answer to it, while the
  // kiosk's gives it untimed.
  await field(page, 'Sleep Duration').getByRole('textbox').first().fill('7')
  await field(page, 'Sleep Quality').getByRole('slider').press('End')
  await field(page, 'Muscle Soreness').getByText('None', { exact: true }).click()
  // The choice is looked up on the whole page, not inside the field as with the other answers.
  await field(page, 'Stress').getByRole('combobox').click()
  await page.getByText('Calm', { exact: true }).click()
}

async function liveAsAthlete(page: Page, step: Step) {
  await signIn(page, 'maya.thornton', 'My Season', step)
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await step('a form opens', async () => {
    await page.getByRole('button', { name: 'Daily Wellness' }).click()
    await field(page, 'Fatigue').waitFor()
  })
  await answerMost(page)
  await step('a sum follows an answer', async () => {
    await field(page, 'Fatigue').getByText('Fresh', { exact: true }).click()
    // Matches a whole text such as 21.0, but neither 21 nor 21.5, so an empty or partial display
    // doesn't end the step.
    await field(page, 'Wellness Score')
      .getByText(/^\d+\.0$/)
      .waitFor()
  })
  await step('"Saved!" for a new entry', () => save(page))
  // The message can show while the form is still open; the button leaving the page tells that it
  // has closed.
  await page.getByTestId('submit-button').waitFor({ state: 'detached' })
  await rest(page)

  await page.getByRole('tab', { name: 'Home' }).click()
  await step('recent activity', async () => {
    await page.getByRole('tab', { name: 'Activity' }).click()
    await page
      .getByRole('button', { name: /Daily Wellness/ })
      .first()
      .waitFor()
  })
  await rest(page)
  await step('a stored entry opens', async () => {
    await page
      .getByRole('button', { name: /Daily Wellness/ })
      .first()
      .click()
    await field(page, 'Fatigue').waitFor()
  })
  await field(page, 'Comments').getByRole('textbox').fill('Slept well.')
  await step('"Saved!" for a correction', () => save(page))
}

async function liveAsCoach(page: Page, step: Step) {
  await signIn(page, 'martin.osei', 'Current Group', step)
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('checkbox', { name: 'Select all' }).click()
  await page.getByRole('button', { name: /Enter data for/ }).click()
  await step('a group entry opens', async () => {
    await page.getByRole('button', { name: 'Daily Wellness' }).click()
    await page.getByTestId('form.group-table').waitFor()
  })
  await page.getByRole('button', { name: 'Back' }).last().click()
  // Without this wait the next press could hit the Back button of the table that is just closing.
  await page.getByTestId('form.group-table').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Back' }).last().click()
  await page.getByRole('tab', { name: 'Reports' }).click()
  await rest(page)
  await step('a report opens', async () => {
    await page.getByRole('button', { name: 'Who is sore this week?' }).first().click()
    // The step ends with the first cell, so it measures when data shows, not when the whole report
    // is complete.
    await page.getByRole('gridcell').first().waitFor()
  })
}

async function liveAtKiosk(page: Page, step: Step) {
  await comeFromFormerKiosk(page)
  await page.getByRole('dialog', { name: 'Migration complete' }).getByRole('button', { name: 'Close' }).last().click()
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await rest(page)
  await page.getByRole('button', { name: 'Daily Wellness' }).click()
  const begin = async (athlete: string) => {
    await page.getByText(athlete, { exact: true }).click()
    await field(page, 'Fatigue').waitFor()
  }
  // The first athlete's start isn't timed; it only brings the kiosk to the state in which somebody
  // has just saved.
  await begin('Maya')
  await answerMost(page)
  await field(page, 'Fatigue').getByText('Fresh', { exact: true }).click()
  await save(page)
  // Maya's form has to be gone first, or her Fatigue field would satisfy the wait for Lena's at
  // once and the step would seem to take no time.
  await field(page, 'Fatigue').waitFor({ state: 'detached' })
  await step('the next athlete at a kiosk', () => begin('Lena'))
}

/** How many answers of the server people wait for in a row: what they wait longer when each answer takes a second. */
export const measureAnswers = async (browser: Browser) => {
  // The entries are awaited in order, so the runs don't overlap. A step that takes 300 ms as usual
  // and 2300 ms when held back gives (2300 - 300) / 1000, shown as 2.0.
  const [usual, heldBack] = [await liveThrough(browser, 0), await liveThrough(browser, HELD_BACK)]
  const inRow = Object.entries(heldBack).map(([name, time]) => [
    name,
    ((time - (usual[name] ?? 0)) / HELD_BACK).toFixed(1),
  ])
  console.table(Object.fromEntries(inRow))
}
