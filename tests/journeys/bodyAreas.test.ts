/*
 * Drives the figure on which athletes mark body areas: by touch, by search, enlarged, and inside a
 * table. The journeys sign in, open a form through a received link, and compare the names and the
 * number of the chosen areas. One of them also follows the marks into the saved request and back
 * out of the stored entry.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { column, section } from '../../site/data/formBuilder.ts'
import { eventually } from './eventually.ts'
import { journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'
import { touchFigure } from './touchFigure.ts'

/**
 * The test id is built from the field's name, so a field renamed in the form has to be renamed
 * here as well.
 */
const fieldOf = (page: Page, name: string) => page.getByTestId(`form.field.${name}`)
const choose = (page: Page, name: string, option: string) =>
  fieldOf(page, name).getByText(option, { exact: true }).click()

journey('an athlete marks where it hurts, and finds the marks again', async ({ page, requests }) => {
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 101))
  await fieldOf(page, 'Sleep Duration').getByRole('textbox').first().fill('7')
  await fieldOf(page, 'Sleep Quality').getByRole('slider').press('End')
  await choose(page, 'Fatigue', 'Fresh')
  // Soreness decides whether the field for areas shows: "Strong" and "Severe" bring it up, and
  // "None" takes it away, as the steps below rely on.
  await choose(page, 'Muscle Soreness', 'Strong')

  const areas = fieldOf(page, 'Sore Areas')
  // As quick as a double tap, and on neighbours.
  for (const x of [-10, 10]) await touchFigure(page, 'front', x, 200)
  // Two areas mean that both quick touches counted as marks and weren't taken together for a
  // double tap.
  await areas.getByText('2 areas selected').waitFor()
  await areas.getByRole('button', { name: 'Clear all' }).click()
  // Kept in a constant because the same point is touched again at the end, to take this mark away.
  const leftThigh = [24, 270] as const
  await touchFigure(page, 'front', ...leftThigh)
  await areas.getByRole('button', { name: 'Remove Left Upper Leg' }).waitFor()
  await choose(page, 'Sore Areas', 'Back')
  await touchFigure(page, 'back', -20, 170)
  await areas.getByText('Tap to search body areas').click()
  await page.getByTestId('search-bar').fill('wrist')
  await page.getByRole('checkbox', { name: 'Right Wrist' }).click()
  // The three are the thigh from the front, an area from the back, and the wrist from the search,
  // so the button's number includes marks made on the figure.
  await page.getByRole('button', { name: 'Save 3' }).click()
  await areas.getByText('3 areas selected').waitFor()

  // Where the body isn't, a double tap only enlarges. The figure then goes away, and the form scrolls again.
  await page.getByTestId('body-diagram--back').dblclick({ position: { x: 8, y: 8 } })
  await areas.getByRole('button', { name: 'Show the whole figure' }).waitFor()
  await choose(page, 'Muscle Soreness', 'None')
  await areas.waitFor({ state: 'detached' })
  await choose(page, 'Muscle Soreness', 'Severe')
  // The marks have outlasted the field's absence: going to "None" and back must not cost the
  // athlete the choice.
  await areas.getByText('3 areas selected').waitFor()
  // Unlike the marks, the enlargement doesn't return with the field, so the button that ends it
  // must be missing.
  assert.equal(await areas.getByRole('button', { name: 'Show the whole figure' }).count(), 0)

  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  const log = await requests()
  const saved = Object(log.findLast(({ path }) => path.endsWith('/event/saveIEvent'))?.body)
  // The marks travel as one text: a prefix, then the areas' names joined by "~~", here in the
  // order in which they were chosen.
  assert.equal(saved.event.value.rows[0]['Sore Areas'], '#!MULTI_ROW!#Left Upper Leg~~Left Lumbar~~Right Wrist')

  // The entry's number is taken from the last request that reads an event: a path ending in
  // "/event/57" gives 57 for the link.
  const readBack = log.findLast(({ path }) => /\/event\/\d+$/.test(path))
  await page.getByRole('heading', { name: 'Recent Activity' }).waitFor()
  await receiveLink(page, entryLink('maya.thornton', 101, Number(readBack?.path.split('/').at(-1))))
  await areas.getByText('3 areas selected').waitFor()
  // Touching a marked area unmarks it, so 3 become 2 and the wrist stays. It shows that the stored
  // names were matched to places on the figure again.
  await touchFigure(page, 'front', ...leftThigh)
  await areas.getByText('2 areas selected').waitFor()
  await areas.getByText('Right Wrist').waitFor()
})

journey(
  'a refused save shrinks the enlarged figure: it leads to the first error, and the form scrolls again',
  async ({ page }) => {
    await signInAs(page, 'maya.thornton')
    await receiveLink(page, formLink('maya.thornton', 101))
    // The answers before this one are left out on purpose, so that the save below is refused.
    await choose(page, 'Muscle Soreness', 'Strong')
    const save = page.getByTestId('submit-button')
    await save.scrollIntoViewIfNeeded()
    await page.getByTestId('body-diagram--front').dblclick({ position: { x: 8, y: 420 } })
    const wayBack = page.getByRole('button', { name: 'Show the whole figure' })
    await wayBack.waitFor()
    await save.click()
    await page.getByTestId('field-error').first().waitFor()
    // This button shows while the figure is enlarged, so its going away tells that the refusal has
    // shrunk the figure.
    await wayBack.waitFor({ state: 'detached' })
    await eventually(async () => {
      // The way to the error may still be under way.
      await page.mouse.wheel(0, 5000)
      const box = await save.boundingBox()
      // 740 is the height of this journey's window: the button is fully in view once its lower
      // edge is no further down. With the page unable to scroll, it wouldn't get there.
      assert.ok(box && box.y + box.height <= 740)
    })
  },
  { size: [360, 740] },
)

journey('an area in a table is found by its name, and on the enlarged figure', async ({ page, control }) => {
  // The form is replaced before the sign-in, so the app gets this one. Its single column puts the
  // choice of an area into a table's cell.
  await control('form', { id: 101, sections: [section('Massage', {}, [column('Body Area', 'Area')])] })
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 101))
  await page.getByRole('button', { name: 'Edit' }).click()
  // The form behind the table shows its first rows, too.
  const table = page.getByTestId('form.table')
  await table.getByText('Add row').click()
  await table.getByTestId('form.table-cell.Area').click()
  await page.getByText('Tap to search body areas').click()
  await page.getByRole('checkbox', { name: 'Left Abdomen' }).click()
  await page.getByRole('button', { name: 'Save 1' }).click()
  // The choice has to arrive in two places: in the name of the table's cell, and here below as a
  // button that removes the area.
  await table.getByRole('gridcell', { name: 'Area, Left Abdomen' }).waitFor()
  await page.getByRole('button', { name: 'Remove Left Abdomen' }).waitFor()

  // The figure's foot lies below the window, and nothing scrolls now.
  await page.getByTestId('body-diagram--front').dblclick({ position: { x: 8, y: 8 } })
  const wayBack = page.getByRole('button', { name: 'Show the whole figure' })
  // Measured repeatedly, since the button may still be moving when it first appears.
  await eventually(async () => {
    const box = await wayBack.boundingBox()
    // The button's lower edge must come to lie at 844 or above, because nobody could scroll to it
    // further down.
    assert.ok(box && box.y + box.height <= 844)
  })
  await wayBack.click()
  await wayBack.waitFor({ state: 'detached' })
})
