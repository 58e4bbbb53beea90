/*
 * Fills the form's table in the browser the way an athlete does, cell by cell, and checks what the
 * submitted entry holds or what the form says when it refuses. A tap on a cell opens its field,
 * typing or "Next row" fills further cells from there, and "Back" closes the table before the form
 * is submitted. The first two journeys then read the latest save request from the recorded ones,
 * so they wait for "Saved!" before they look. The third one expects no save, and follows the
 * form's complaint back to the cell.
 */
import assert from 'node:assert/strict'

import { findStored } from './findStored.ts'
import { journey } from './journey.ts'
import { entryLink, receiveLink } from './receiveLink.ts'
import { scrollDown } from './scrollDown.ts'
import { signInAs } from './signInAs.ts'

/**
 * One line for each row of the table, one load for each set. Flattened, they are typed row by row:
 * 60, 62.5, 65, 65, 60, and then 40 as the first load of the second row.
 */
const LOADS = [
  ['60', '62.5', '65', '65', '60'],
  ['40', '42.5', '42.5', '45', '40'],
  ['90', '95', '100', '102.5', '105'],
]

journey('an athlete fills a table with the keyboard\'s "next" alone', async ({ page, requests }) => {
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByText('Strength Session').click()
  await page.getByTestId('form.table-cell.Set 1 (kg)').first().click()
  await page.getByTestId('form.field.Set 1 (kg)').getByRole('textbox').waitFor()
  // The keypads of many countries have a comma.
  for (const load of LOADS.flat()) {
    // The load 62.5 is typed as "62,5" and has to come out as the number 62.5 in the comparison at
    // the end. A load without a point is typed as it stands.
    await page.keyboard.type(load.replace('.', ','))
    // Nothing is tapped inside this loop, so Enter alone has to lead to the next cell, and from
    // the fifth set on to the first set of the row below.
    await page.keyboard.press('Enter')
  }

  const grid = page.getByTestId('form.table')
  // 105 is the last of the fifteen loads. Once the grid shows it, the final Enter has taken effect
  // and the table can be closed.
  await grid.getByRole('gridcell', { name: 'Set 5 (kg), 105' }).waitFor()
  await page.getByRole('button', { name: 'Back' }).last().click()
  await grid.waitFor({ state: 'detached' })

  await page.getByTestId('form.table-cell.Warm-up Exercise').click()
  await page.getByTestId('form.field.Warm-up Exercise').getByRole('textbox').waitFor()
  // Three entries fill two cells here: "10" and "30" are typed one after the other and together
  // become the time 10:30.
  for (const text of ['Bike', '10', '30']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Enter')
  }
  await grid.getByRole('gridcell', { name: 'Warm-up Time, 10:30' }).waitFor()
  await page.getByRole('button', { name: 'Back' }).last().click()
  await grid.waitFor({ state: 'detached' })
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()

  const saved = (await requests()).findLast(({ path }) => path.endsWith('/event/saveIEvent'))
  const { event } = Object(saved?.body)
  // Both sides are compared as numbers, so a load saved as "60.0" equals the typed "60". A load
  // that is missing becomes NaN and fails the comparison.
  const rows = [0, 1, 2].map((row) => [1, 2, 3, 4, 5].map((set) => Number(event.value.rows[row][`Set ${set} (kg)`])))
  assert.deepEqual(
    rows,
    LOADS.map((loads) => loads.map(Number)),
  )
})

journey('a load stays with its exercise when another one has none', async ({ page, requests }) => {
  const id = findStored(({ formId, userId }) => Number(formId) === 103 && Number(userId) === 11)
  const loadCell = page.getByTestId('form.table-cell.Set 1 (kg)')
  const loadInput = page.getByTestId('form.field.Set 1 (kg)').getByRole('textbox')
  const grid = page.getByTestId('form.table')
  // Leads to the same stored entry each time, so the second call shows what the first save has
  // left.
  const open = async () => {
    await receiveLink(page, entryLink('maya.thornton', 103, id))
    await scrollDown(page.getByTestId('form.table-cell.Exercise').first(), loadCell.first())
  }
  const saveTable = async () => {
    await page.getByRole('button', { name: 'Back' }).last().click()
    await grid.waitFor({ state: 'detached' })
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    // The old form has to be gone before the next `open`, or its cells could be taken for those of
    // the form opened anew.
    await page.getByTestId('submit-button').waitFor({ state: 'detached' })
    const { event } = Object((await requests()).findLast(({ path }) => path.endsWith('/event/saveIEvent'))?.body)
    // An empty text and a missing key both become null, so a row without a load compares equal in
    // either case.
    return [0, 1, 2].map((row) => [event.value.rows[row].Exercise, event.value.rows[row]['Set 1 (kg)'] || null])
  }
  const loads = [
    ['Back squat', '80.0'],
    ['Bench press', null],
    ['Pull-up', '5.0'],
  ]

  await signInAs(page, 'maya.thornton')
  await open()
  await loadCell.first().click()
  await loadInput.fill('80')
  // Two steps lead from the first row to the third and pass over the second, whose load stays
  // empty. The heading with the 3 has to show before the next load is filled in, since the same
  // locator serves for each row.
  for (let row = 0; row < 2; row++) await page.getByRole('button', { name: 'Next row' }).click()
  await page.getByRole('heading', { name: /3/ }).waitFor()
  await loadInput.fill('5')
  assert.deepEqual(await saveTable(), loads)

  await open()
  await scrollDown(loadCell.first(), page.getByTestId('form.table-cell.Warm-up Exercise'))
  await page.getByTestId('form.table-cell.Warm-up Exercise').click()
  await page.getByTestId('form.field.Warm-up Exercise').getByRole('textbox').fill('Bike')
  // This time a cell outside the loads was changed. The 5.0 must still belong to the third
  // exercise and not have moved up into the gap of the second.
  assert.deepEqual(await saveTable(), loads)
})

journey('a table names the cell that keeps an entry from being saved, and a tap leads there', async ({ page }) => {
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByText('Strength Session').click()
  await page.getByTestId('form.table-cell.Sets').first().click()
  await page.getByRole('dialog').getByRole('heading', { exact: true, name: 'Exercises' }).waitFor()
  // With a number of sets but no exercise, the first row is begun and incomplete, which is what
  // the form then complains about.
  await page.getByTestId('form.field.Sets').getByRole('textbox').fill('3')
  await page.getByRole('button', { name: 'Back' }).last().click()
  await page.getByTestId('form.table').waitFor({ state: 'detached' })
  await page.getByTestId('submit-button').click()
  await page.getByRole('button', { name: 'Row 1: Exercise is required' }).click()
  await page.getByRole('heading', { name: 'Exercise (1)' }).waitFor()
})
