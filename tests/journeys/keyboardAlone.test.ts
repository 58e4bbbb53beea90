/*
 * Goes through forms, tables, a kiosk and search without a mouse. Keys are pressed until the focus
 * reaches an element of a given role and name, and the next key acts on whatever has the focus, so
 * a focus that gets lost stops the journey. Since elements are found by their accessible names,
 * the same steps check what a screen reader would say. The last journey looks for the
 * announcements themselves.
 */
import assert from 'node:assert/strict'

import type { Locator, Page } from 'playwright-core'

import { loseConnection, regainConnection } from './connection.ts'
import { comeFromFormerKiosk } from './enterKiosk.ts'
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
  // The check in the loop doesn't wait, so the element has to exist before the first key is
  // pressed.
  await element.first().waitFor()
  for (let count = 0; count < PATIENCE; count++) {
    // The focus is checked before each press, so no key is pressed when it is there already. With
    // 40 rounds, the 39th press is the last whose result is still looked at.
    if (await element.and(page.locator(':focus')).isVisible()) return
    await page.keyboard.press(key)
  }
  assert.fail(`${key} never leads to ${String(element)}`)
}

type Pressed = 'button' | 'checkbox' | 'link' | 'menuitem' | 'radio' | 'tab'

const byKeys = (page: Page) => ({
  press: async (role: Pressed, name: string, key = 'Tab') => {
    await goTo(page, key, page.getByRole(role, { name }))
    // Space ticks a checkbox, while Enter sets off the other roles.
    await page.keyboard.press(role === 'checkbox' ? 'Space' : 'Enter')
  },
  /** Waits until the focus is there. */
  hears: (role: 'button' | 'combobox' | 'gridcell' | 'textbox', name: string) =>
    page.getByRole(role, { exact: true, name }).and(page.locator(':focus')).waitFor(),
})

journey("a coach takes a squad's values by keyboard alone, and hears whose each of them is", async (given) => {
  const { page, requests } = given
  const { keyboard } = page
  const { press, hears } = byKeys(page)

  await signInAs(page, 'martin.osei')
  await press('tab', 'Add Data')
  // One key leads into a table. From there the arrows lead on.
  await goTo(page, 'Tab', page.getByRole('grid').getByRole('checkbox'))
  // The focus is on a checkbox within the grid, and from there the arrow climbs to the one in the
  // head. Tab would leave the grid.
  await press('checkbox', 'Select all', 'ArrowUp')
  await press('button', 'Enter data for')
  await press('button', 'Strength Session')
  await press('tab', 'Table')

  const grid = page.getByTestId('form.group-table')
  const names = await grid.getByRole('gridcell', { name: /^Athlete, / }).allTextContents()
  // The tab that was just pressed has the focus, and the way into the table leads backwards from
  // it. Any cell will do, as the grid decides which one takes the focus.
  await goTo(page, 'Shift+Tab', grid.getByRole('gridcell'))
  await keyboard.press('ArrowRight')
  await hears('gridcell', `${names[0]} - Line 1, Exercise`)
  const thereAndBack = { ArrowRight: 'Weight (kg)', ArrowLeft: 'Exercise' }
  // The keys keep the order in which they are written: first right to the weight, then left again.
  // The journey thus goes on from the exercise column.
  for (const [key, column] of Object.entries(thereAndBack)) {
    const cell = grid.getByRole('gridcell', { name: `${names[0]} - Line 1, ${column}` })
    await goTo(page, key, cell)
    // Having the focus is not enough: the column that stays in place could lie over the cell. The
    // check is repeated, as the table may still be scrolling.
    await eventually(async () => assert.ok(await isInSight(cell)))
  }
  // The first Enter opens the editor in the cell, the second one its list of choices. After a
  // choice the focus has to return to the editor, and after Escape to the cell, whose name now
  // ends with the value.
  await keyboard.press('Enter')
  await hears('combobox', `${names[0]} - Line 1, Exercise`)
  await keyboard.press('Enter')
  await press('radio', 'Deadlift')
  await hears('combobox', `${names[0]} - Line 1, Exercise`)
  await keyboard.press('Escape')
  await hears('gridcell', `${names[0]} - Line 1, Exercise, Deadlift`)

  await keyboard.press('ContextMenu')
  // The menu has to take the focus by itself, or the next key would still go to the cell.
  await page.getByRole('menuitem').first().and(page.locator(':focus')).waitFor()
  await press('menuitem', 'Clear')
  await hears('gridcell', `${names[0]} - Line 1, Exercise`)
  await keyboard.press('ArrowRight')
  await keyboard.press('Enter')
  // Enter confirms a value and moves the editor down to the next athlete. The first gets 1, the
  // second 2 and so on, so that a value in the wrong row shows.
  for (const [athlete, name] of names.entries()) {
    await hears('textbox', `${name} - Line 1, Sets`)
    await keyboard.type(String(athlete + 1))
    await keyboard.press('Enter')
  }
  // After the last one the editor is still there to be closed.
  await keyboard.press('Escape')
  // The last athlete's number equals the count of names: with 14 of them the cell ends in "Sets,
  // 14".
  await hears('gridcell', `${names.at(-1)} - Line 1, Sets, ${names.length}`)
  await press('button', 'Options for this entry')
  await press('menuitem', 'Save')
  await page.getByText('Saved!').waitFor()

  const save = (await requests()).find(({ path }) => path.endsWith('/event/saveAll'))
  const entries: { event: { value: { rows: Record<string, string>[] } } }[] = Object(save?.body).events
  // One request carries the whole squad. Its entries have to come in the order of the table, so
  // three athletes would give 1, 2, 3.
  assert.deepEqual(
    entries.map(({ event }) => Number(event.value.rows[0]?.['Sets'])),
    names.map((_, athlete) => athlete + 1),
  )
})

journey(
  'a coach who has forgotten the PIN gets out of a kiosk by the password, and never types into nothing',
  async ({ page }) => {
    const { keyboard } = page
    const { press, hears } = byKeys(page)
    await comeFromFormerKiosk(page)
    await page.getByRole('dialog', { name: 'Migration complete' }).waitFor()
    await press('button', 'Close')
    await press('button', 'Switch')
    await hears('textbox', 'PIN 1')
    await press('link', 'Reset with password')
    await goTo(page, 'Tab', page.getByRole('textbox', { name: 'Password' }))
    await keyboard.type('Northside8')
    await keyboard.press('Enter')
    await page.getByText('The username or password you have entered is invalid.').waitFor()
    // After the refusal the focus is still in the field, or what is typed next would go nowhere.
    await hears('textbox', 'Password')
    // The wrong password is still in the field. Selecting it lets the right one replace it, where
    // typing on would only add to it.
    await keyboard.press('ControlOrMeta+A')
    await keyboard.type('Northside7')
    await keyboard.press('Enter')
    for (const title of ['Setup your PIN', 'Confirm your PIN']) {
      // Both screens begin with a field named "PIN 1". Without waiting for the title, the second
      // PIN could be typed into the first screen.
      await page.getByText(title, { exact: true }).waitFor()
      await hears('textbox', 'PIN 1')
      // All four digits are typed at once, so the focus has to move on by itself from field to
      // field.
      await keyboard.type('1234')
    }
    await press('button', 'Switch')
    await hears('textbox', 'PIN 1')
    await keyboard.type('1234')
    await page.getByRole('button', { name: 'Sprint Squad' }).waitFor()
  },
)

journey('an athlete who wants no motion fills in a table by keyboard alone', async ({ page }) => {
  const { keyboard } = page
  const { press, hears } = byKeys(page)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  // The reload lets the app start with the setting for reduced motion in place, and not meet it
  // halfway.
  await page.reload()
  await signInAs(page, 'maya.thornton')
  await press('tab', 'Add Data')
  await press('button', 'Strength Session')
  await goTo(page, 'Tab', page.getByRole('gridcell', { name: 'Row 1, Exercise' }))
  await keyboard.press('Enter')
  await hears('combobox', 'Row 1, Exercise')
  await keyboard.press('Enter')
  await press('radio', 'Deadlift')
  await hears('combobox', 'Row 1, Exercise')
  await keyboard.press('Escape')
  await hears('gridcell', 'Row 1, Exercise, Deadlift')
  await keyboard.press('ArrowRight')
  await keyboard.press('Enter')
  for (const [column, value] of Object.entries({ Sets: '3', Reps: '5', 'Weight (kg)': '80' })) {
    // Once the exercise is chosen, it becomes part of the name of the other fields in the row, so
    // the name tells what the number belongs to.
    const name = `Row 1, Deadlift · ${column}`
    await hears('textbox', name)
    await eventually(async () => assert.ok(await isInSight(page.getByRole('textbox', { name }))))
    await keyboard.type(value)
    await keyboard.press('Enter')
    // The cell is checked after Enter, when the editor has moved on or has nowhere left to go. It
    // has to show the value that was typed.
    await page
      .getByTestId('form.table')
      .getByRole('gridcell', { name: `${name}, ${value}` })
      .waitFor()
  }
})

journey(
  'a refused save leads to the first wrong field, also from the sheet that asks how to save',
  async ({ page }) => {
    await signInAs(page, 'maya.thornton')
    await receiveLink(page, formLink('maya.thornton', 102))
    await page.getByTestId('submit-button').press('Enter')
    await page.getByRole('button', { name: 'Save and Close' }).press('Enter')
    // Nothing was filled in, so the save is refused. The focus has to pass from the sheet, which
    // has closed, to the field and not stay on the button.
    await page.getByRole('combobox', { name: 'Session Type' }).and(page.locator(':focus')).waitFor()
  },
)

journey('whoever sees nothing hears that the connection is back, and how much there is', async ({ page }) => {
  await showSpoken(page)
  // The patterns run from the start of a text to its end. "Back online" within a longer sentence
  // would not do.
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
  // count() doesn't wait. It can be trusted here because the number of results has been announced,
  // so the search is done.
  assert.equal(await below.count(), 0)
  await page.getByRole('button', { name: 'Clear' }).press('Enter')
  await below.waitFor()
  await page.getByRole('button', { name: 'Home', exact: true }).press('Enter')
  await page.getByRole('button', { name: /^Athletics/ }).press('Enter')
  await hears(/^Athletics, \d+ People$/)
  await page.keyboard.press('Escape')

  await page.getByRole('tab', { name: 'Add Data' }).press('Enter')
  // A search field on a covered screen may still be in the page, hidden, so the visible one is
  // picked.
  await page.getByRole('textbox', { name: 'Search' }).filter({ visible: true }).fill('Maya')
  await hears(/^1 result$/)

  await page.getByRole('tab', { name: 'Reports' }).press('Enter')
  await page.getByRole('button', { name: 'Who is sore this week?' }).press('Enter')
  await hears(/^\d+ rows$/)
})
