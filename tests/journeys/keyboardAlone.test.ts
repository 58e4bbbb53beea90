import assert from 'node:assert/strict'

import type { Locator, Page } from 'playwright-core'

import { loseConnection, regainConnection } from './connection.ts'
import { eventually } from './eventually.ts'
import { isInSight } from './isInSight.ts'
import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { showSpoken } from './showSpoken.ts'
import { signInAs } from './signInAs.ts'

/** As many keys as anybody would press to get somewhere. */
const PATIENCE = 40

/** Presses a key until the focus is where it leads to. */
const goTo = async (page: Page, key: string, element: Locator) => {
  await element.first().waitFor()
  for (let count = 0; count < PATIENCE; count++) {
    if (await element.and(page.locator(':focus')).isVisible()) return
    await page.keyboard.press(key)
  }
  assert.fail(`${key} never leads to ${String(element)}`)
}

journey("a coach takes a squad's values by keyboard alone, and hears whose each of them is", async (given) => {
  const { page, requests } = given
  const { keyboard } = page
  const press = async (role: 'button' | 'checkbox' | 'menuitem' | 'radio' | 'tab', name: string, key = 'Tab') => {
    await goTo(page, key, page.getByRole(role, { name }))
    await keyboard.press(role === 'checkbox' ? 'Space' : 'Enter')
  }
  const hears = (role: 'combobox' | 'gridcell' | 'textbox', name: string) =>
    page.getByRole(role, { exact: true, name }).and(page.locator(':focus')).waitFor()

  await signInAs(page, 'martin.osei')
  await press('tab', 'Add Data')
  // One key leads into a table. From there the arrows lead on.
  await goTo(page, 'Tab', page.getByRole('grid').getByRole('checkbox'))
  await press('checkbox', 'Select all', 'ArrowUp')
  await press('button', 'Enter data for')
  await press('button', 'Strength Session')
  await press('tab', 'Table')

  const grid = page.getByTestId('form.group-table')
  const names = await grid.getByRole('gridcell', { name: /^Athlete, / }).allTextContents()
  await goTo(page, 'Shift+Tab', grid.getByRole('gridcell'))
  await keyboard.press('ArrowRight')
  await hears('gridcell', `${names[0]} - Line 1, Exercise`)
  const thereAndBack = { ArrowRight: 'Weight (kg)', ArrowLeft: 'Exercise' }
  for (const [key, column] of Object.entries(thereAndBack)) {
    const cell = grid.getByRole('gridcell', { name: `${names[0]} - Line 1, ${column}` })
    await goTo(page, key, cell)
    await eventually(async () => assert.ok(await isInSight(cell)))
  }
  await keyboard.press('Enter')
  await hears('combobox', `${names[0]} - Line 1, Exercise`)
  await keyboard.press('Enter')
  await press('radio', 'Deadlift')
  await hears('combobox', `${names[0]} - Line 1, Exercise`)
  await keyboard.press('Escape')
  await hears('gridcell', `${names[0]} - Line 1, Exercise, Deadlift`)

  await keyboard.press('ContextMenu')
  await page.getByRole('menuitem').first().and(page.locator(':focus')).waitFor()
  await press('menuitem', 'Clear')
  await hears('gridcell', `${names[0]} - Line 1, Exercise`)
  await keyboard.press('ArrowRight')
  await keyboard.press('Enter')
  for (const [athlete, name] of names.entries()) {
    await hears('textbox', `${name} - Line 1, Sets`)
    await keyboard.type(String(athlete + 1))
    await keyboard.press('Enter')
  }
  await press('button', 'Options for this entry')
  await press('menuitem', 'Save')
  await page.getByText('Saved!').waitFor()

  const save = (await requests()).find(({ path }) => path.endsWith('/event/saveAll'))
  const entries: { event: { value: { rows: Record<string, string>[] } } }[] = Object(save?.body).events
  assert.deepEqual(
    entries.map(({ event }) => Number(event.value.rows[0]?.['Sets'])),
    names.map((_, athlete) => athlete + 1),
  )
})

journey(
  'a refused save leads to the first wrong field, also from the sheet that asks how to save',
  async ({ page }) => {
    await signInAs(page, 'maya.thornton')
    await receiveLink(page, formLink('maya.thornton', 102))
    await page.getByTestId('submit-button').press('Enter')
    await page.getByRole('button', { name: 'Save and Close' }).press('Enter')
    await page.getByRole('combobox', { name: 'Session Type' }).and(page.locator(':focus')).waitFor()
  },
)

journey('whoever sees nothing hears that the connection is back, and how much there is', async ({ page }) => {
  await showSpoken(page)
  const hears = (text: RegExp) => page.getByText(text).waitFor()

  await signInAs(page, 'martin.osei')
  await loseConnection(page)
  await regainConnection(page)
  await hears(/^Back online$/)

  await page.getByRole('button', { name: 'Switch' }).press('Enter')
  await page.getByRole('textbox', { name: 'Search all groups and athletes' }).fill('Maya')
  await hears(/^\d+ results?$/)
  // Only what was found can be reached. The list of the group lies beneath it.
  const below = page.getByRole('button', { name: 'Load Swimming' })
  assert.equal(await below.count(), 0)
  await page.getByRole('button', { name: 'Clear' }).press('Enter')
  await below.waitFor()
  await page.keyboard.press('Escape')

  await page.getByRole('tab', { name: 'Reports' }).press('Enter')
  await page.getByRole('button', { name: 'Who is sore this week?' }).press('Enter')
  await hears(/^\d+ rows$/)
})
