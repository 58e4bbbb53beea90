/*
 * Walks through the app in a browser and lets axe examine the screens, before the sign-in, during
 * it, behind the tabs and in forms. explore leads the walk and calls back at the places it
 * reaches, and a set shared by these journeys keeps a screen from being examined again. The last
 * journeys check directly what people hear: error messages, the names of cells and the names of
 * entries.
 */
import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'

import type { AxeResults, RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'

import { loseConnection } from './connection.ts'
import { explore } from './explore.ts'
import { journey, type Journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { showSpoken } from './showSpoken.ts'
import { fillSignIn, signInAs } from './signInAs.ts'
import { addSystemBars, findUnderBars } from './systemBars.ts'

/**
 * The path starts at the working directory, so the journeys have to be run from the folder that
 * holds node_modules.
 */
const AXE = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** What the app leaves as it is, by axe's name for it. */
const ACCEPTED: RunOptions['rules'] = {
  // Landmarks are parts of a web page. The screens of phones have none.
  region: { enabled: false },
  // Names are read with pauses: to axe, a comma between two visible texts makes another name.
  'label-content-name-mismatch': { enabled: false },
}

const findProblems = async (page: Page, place: string) => {
  // Runs axe's source in the page, which puts it on window. A reload drops it, so it is added anew
  // for each check.
  await page.evaluate(AXE)
  const options: RunOptions = { resultTypes: ['violations'], rules: ACCEPTED }
  // The function runs in the browser, where this module's variables don't exist, so the options
  // travel as an argument.
  const { violations } = await page.evaluate<AxeResults, RunOptions>(
    (how) => Reflect.get(window, 'axe').run(how),
    options,
  )
  // One entry for each element, not for each rule: a rule that three buttons break gives three
  // entries, each with its place and HTML.
  return violations.flatMap(({ help, id, nodes }) => nodes.map(({ html }) => `${place}: ${help} (${id})\n    ${html}`))
}

/**
 * Comparing texts, not counting the problems, makes a failure print them.
 */
const assertNone = (problems: readonly string[]) => assert.equal(problems.join('\n'), '')

/** A screen is examined once, whoever comes there first. */
const known = new Set<string>()

/** Nothing has to be waited for while it moves. */
const standStill = async (page: Page) => {
  // The reload comes last, so that the app starts anew with reduced motion and the system bars in
  // force.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await addSystemBars(page)
  await page.reload()
}

/**
 * Problems are gathered along the whole walk and asserted after it, so one bad screen doesn't hide
 * those behind it.
 */
const examine = async (page: Page) => {
  const problems: string[] = []
  const visit = async (place: string) => {
    problems.push(...(await findProblems(page, place)))
    problems.push(...(await findUnderBars(page)).map((text) => `${place}: under the system's own bar: ${text}`))
  }
  await explore(page, { known, visit })
  assertNone(problems)
}

journey('Everybody can use the screens before the sign-in', async ({ page }) => {
  await standStill(page)
  await examine(page)
})

for (const username of ['liam.castro', 'nora.haugen', 'aisha.rahman', 'ella.novak']) {
  journey(`Everybody can take the steps that ${username} has to take at a sign-in`, async ({ page }) => {
    await standStill(page)
    await fillSignIn(page, { username })
    // Waits until the sign-in's button has gone, or the walk could begin on the form just sent and
    // not on the step after it.
    await page.getByTestId('submit-button').first().waitFor({ state: 'hidden' })
    await examine(page)
  })
}

for (const username of ['maya.thornton', 'martin.osei']) {
  // Two people and five tabs make ten journeys, each with its own time limit. nth counts from 0
  // and the title from 1, so index 0 is called "tab 1".
  for (const tab of [0, 1, 2, 3, 4]) {
    const walk = async ({ page }: Journey) => {
      await standStill(page)
      await signInAs(page, username)
      await page.getByRole('tab').nth(tab).click()
      await examine(page)
    }
    journey(`Everybody can use what tab ${tab + 1} of ${username} leads to`, walk, { minutes: 5 })
  }
}

/** Together they hold every kind of field. */
const FORMS = [101, 102, 104, 109]
for (const id of FORMS) {
  journey(`Everybody can fill in form ${id}`, async ({ page }) => {
    await standStill(page)
    await signInAs(page, 'martin.osei')
    await receiveLink(page, formLink('martin.osei', id))
    // The submit button shows that the form is there; before that, the walk would start on a
    // screen still loading.
    await page.getByTestId('submit-button').waitFor()
    await examine(page)
  })
}

journey('Everybody can read who is chosen, and that there is no connection', async ({ page }) => {
  await standStill(page)
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByTestId('groups-display-button').filter({ visible: true }).click()
  const tile = page.getByRole('checkbox', { name: 'Liam' })
  await tile.click()
  // Asks for the state by role, so the choice has to reach a screen reader and not show by its
  // looks alone.
  await page.getByRole('checkbox', { name: 'Liam', checked: true }).waitFor()
  await loseConnection(page)
  assertNone(await findProblems(page, 'Tiles without a connection'))
})

journey('Everybody learns what is wrong with an entry', async ({ page }) => {
  await showSpoken(page)
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 101))
  await page.getByTestId('submit-button').click()
  // The message gives the number of errors and names the first, which is the field that must have
  // the focus below.
  await page.getByText(/^3 fields need correcting. The first: Sleep Duration is required/).waitFor()
  const hours = page.getByRole('textbox', { name: 'Sleep Duration hh' })
  assert.equal(await hours.getAttribute('aria-invalid'), 'true')
  // Both conditions have to hold for one element: the field named in the message itself has the
  // focus.
  await hours.and(page.locator(':focus')).waitFor()
  assertNone(await findProblems(page, 'A form with errors'))
})

journey("Everybody hears whose value stands in a report's cell", async ({ page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Reports' }).click()
  await page.getByRole('button', { name: 'Who is sore this week?' }).click()
  const row = page.getByRole('row').nth(1)
  // The text of the "About" cell is the athlete's name. It must come back at the start of another
  // cell's name, so that the value makes sense without seeing the row.
  const athlete = await row.getByRole('gridcell', { name: /^About, / }).textContent()
  await row.getByRole('gridcell', { name: `${athlete}, Fatigue, ` }).waitFor()
})

journey('Everybody hears of which day an entry is', async ({ page }) => {
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Activity' }).click()
  const entries = page.getByRole('button', { name: /^Daily Wellness, / })
  // With fewer than two entries, the comparison of names below would prove nothing.
  await entries.nth(1).waitFor()
  const names = await entries.evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel))
  // A set drops duplicates: three entries of which two are named alike would give 2 against 3.
  assert.equal(new Set(names).size, names.length)
})
