/*
 * Arranges the Home screen as an athlete would, with two failures on the way: the summary fails
 * once at sign-in, and the favourites fail once when they are saved. Both have to be overcome by
 * pressing the same way again. The widgets are then dragged into another order, and a reload shows
 * whether forms and order were kept.
 */
import assert from 'node:assert/strict'

import type { Locator, Page } from 'playwright-core'

import { journey } from './journey.ts'
import { fillSignIn } from './signInAs.ts'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

const centreOf = async (part: Locator) => {
  // boundingBox gives null for a part that is not visible. assert.fail throws, so the numbers
  // below are there whenever the next line runs.
  const { x, y, width, height } = (await part.boundingBox()) ?? assert.fail('It is not on the screen')
  // A part at x 10 that is 40 wide has its centre at 30.
  return [x + width / 2, y + height / 2] as const
}

const drag = async (page: Page, handle: Locator, target: Locator) => {
  await page.mouse.move(...(await centreOf(handle)))
  await page.mouse.down()
  // The target is measured after the button has gone down, so a layout that shifts on pressing is
  // taken into account. Ten steps give the page moves in between, as a finger would, and not one
  // jump.
  await page.mouse.move(...(await centreOf(target)), { steps: 10 })
  await page.mouse.up()
}

journey(
  'an athlete puts two forms on Home, sorts the widgets and finds it all after a restart',
  async ({ control, page }) => {
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await control('fault', { operation: 'customdashboard/getSummary', status: 503, times: 1 })
    await fillSignIn(page, { username: 'maya.thornton' })
    await press(page, 'Cancel')
    await press(page, 'Try again')
    await page.getByText('My Season').waitFor()

    await press(page, 'Customize homepage')
    await page.getByTestId('active-widget--favoriteEvents').getByText('Edit', { exact: true }).click()
    for (const form of ['Strength Sessions', 'Injury Reports']) await press(page, form)
    // Set just before saving, so that the first press of Save meets the 503 and the second one
    // gets through.
    await control('fault', { operation: 'user/setFavoriteEventsForUser', status: 503, times: 1 })
    await press(page, 'Save')
    await page.getByText('Your changes could not be saved.').waitFor()
    await press(page, 'Save')
    await page.getByText('Updated favorite event forms').waitFor()
    await press(page, 'Back')

    const widget = (id: string) => page.getByTestId(`active-widget--${id}`)
    await drag(page, widget('favoriteDashboards').getByTestId('simplelistitem-right-icon'), widget('favoriteEvents'))
    await press(page, 'Save')
    await page.getByText('Updated homepage').waitFor()

    // The page forgets its memory here. What Home shows afterwards has been read back.
    await page.reload()
    await page.getByRole('button', { name: /^Continue as/ }).click()
    await page.getByTestId('password-field').fill('Northside7')
    await press(page, 'Sign in')
    await page.getByText('Strength Sessions').waitFor()
    const shown = await page.getByTestId('Home').innerText()
    // [^]* also runs across line breaks, which innerText puts between the widgets. The pattern
    // therefore checks the order as well: dashboards, then event forms with both forms in the
    // order they were pressed.
    assert.match(shown, /Favorite Dashboards[^]*Favorite Event Forms[^]*Strength Sessions[^]*Injury Reports/)
  },
)
