/*
 * Opens reports, changes their columns, period, filters and order, and checks that the changes
 * outlast lost connections, failed requests, a restart and an ended session. The journeys start
 * with signing in and openReport, which returns once cells are there; column then reads the cells
 * of one column as text for the assertions. Reading does not wait, so whatever reloads the rows is
 * followed by a wait or by a check inside eventually. The last journeys correct an entry from
 * within a report and compare how days are written.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { eventually } from './eventually.ts'
import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

/**
 * Waiting for a first About cell means that rows are on the screen when this returns, so callers
 * can read or click cells at once.
 */
const openReport = async (page: Page, name: string) => {
  await page.getByRole('tab', { name: 'Reports' }).click()
  await page.getByRole('button', { name }).click()
  await page.getByRole('gridcell', { name: 'About', exact: false }).first().waitFor()
}

/** The column as it stands on the screen, from the first row on. */
const column = async (page: Page, name: string) => {
  // The column name has to stand at the start or after a comma, and be followed by one: for
  // Stress, "Stress, 3" and "Anna, Stress, 3" match, while "Muscle Stress, 3" does not. The name
  // becomes part of the pattern unescaped, so it has to be plain words. With no match the result
  // is an empty list, without waiting.
  const cells = await page.getByRole('gridcell', { name: new RegExp(`(^|, )${name}, `) }).allInnerTexts()
  return cells.map((text) => text.trim())
}

/** With a sheet open that changes the report. */
const loseConnectionForAMoment = async (page: Page) => {
  const notice = page.getByText('You cannot make changes')
  await page.context().setOffline(true)
  // Going online again before the notice has appeared could let the interruption pass without the
  // page noticing it.
  await notice.waitFor()
  await page.context().setOffline(false)
  await notice.waitFor({ state: 'detached' })
}

journey('a report is changed, saved under a name, and found after a restart', async ({ page, address, control }) => {
  await signInAs(page, 'martin.osei')
  await openReport(page, 'Who is sore this week?')

  await page.getByRole('button', { name: 'View fields' }).click()
  await page.getByRole('button', { name: 'Unselect all' }).click()
  for (const name of ['Stress', 'Include Player?', 'Show percentage change?']) {
    await page.getByRole('checkbox', { name }).click()
  }
  // The checkbox and the combobox share this name: the first adds the field, the second chooses
  // what to compare with.
  await page.getByRole('combobox', { name: 'Show percentage change?' }).click()
  await page.getByText('Compare To First').click()
  // The number in the label confirms that nothing but the three ticked fields is left after
  // "Unselect all".
  await page.getByRole('button', { name: 'Apply (3 selected)' }).click()
  await page.getByRole('columnheader', { name: 'Stress' }).waitFor()
  // count() does not wait. The new header above has to be there first, or this would look at the
  // old columns.
  assert.equal(await page.getByRole('columnheader', { name: 'Fatigue' }).count(), 0)

  await page.getByRole('button', { name: '7 Days' }).click()
  await page.getByRole('button', { name: 'One period more' }).click()
  await page.getByRole('button', { name: 'Apply changes' }).click()
  // Seven days and one period more make eight, and the button that opens the period shows the
  // result.
  await page.getByRole('button', { name: '8 Days' }).waitFor()

  // A moment without a connection takes no filter away.
  await page.getByRole('button', { name: 'Filters' }).click()
  await page.getByRole('button', { name: 'Add filter' }).click()
  await page.getByRole('combobox', { name: 'Select field' }).click()
  await page.getByText('Comments', { exact: true }).click()
  await page.getByPlaceholder('Enter value').fill('knee')
  await loseConnectionForAMoment(page)
  assert.equal(await page.getByPlaceholder('Enter value').inputValue(), 'knee')
  // Nor does a run that fails.
  await control('fault', { operation: 'report/save', status: 503, times: 1 })
  await page.getByRole('button', { name: 'Apply changes' }).click()
  await page.getByText('There was an error when retrieving the report.').waitFor()
  await page.getByRole('button', { name: 'Filters' }).click()
  assert.equal(await page.getByPlaceholder('Enter value').inputValue(), 'knee')
  await page.getByRole('button', { name: 'Remove Comments' }).click()
  await page.getByRole('button', { name: 'Apply changes' }).click()
  // The period is still eight days after the failed run and the removed filter.
  await page.getByRole('button', { name: '8 Days' }).waitFor()

  // A save that fails leaves the name for another try. Here only the answer was lost, so the name is taken by then.
  await control('fault', { operation: 'report/save', drop: 'reply', times: 1 })
  await page.getByRole('button', { name: 'Save report' }).click()
  await page.getByText('Update current report').click()
  await page.getByText('Save report (all athletes)').click()
  await page.getByPlaceholder('Enter report name').fill('Stress')
  await page.getByRole('button', { name: 'Save report' }).last().click()
  await page.getByText('There was an error when saving the report.').waitFor()
  await page.getByRole('button', { name: 'Save report' }).click()
  await page.getByText('Update current report').click()
  await page.getByText('Save report (all athletes)').click()
  // The name is not typed again: "Stress" has to be left from the failed attempt, and that is what
  // makes the server object to it.
  await page.getByRole('button', { name: 'Save report' }).last().click()
  await page.getByText('Please use a unique report name').waitFor()
  await page.getByPlaceholder('Enter report name').fill('Stress of the squad')
  // Back at an update, it would go over the report that was opened.
  await loseConnectionForAMoment(page)
  await page.getByRole('button', { name: 'Save report' }).last().click()
  await page.getByText('Report saved.').waitFor()

  // Loading the address anew drops what the page held, so the report that is found next comes from
  // what was saved.
  await page.goto(address)
  await signInAs(page, 'martin.osei')
  await openReport(page, 'Stress of the squad')
  await page.getByRole('button', { name: '8 Days' }).waitFor()
  assert.ok((await column(page, 'Stress')).length > 5)
  // Whoever changes the columns now finds the comparison as it was.
  await page.getByRole('button', { name: 'View fields' }).click()
  await page.getByRole('combobox', { name: 'Show percentage change?' }).getByText('Compare To First').waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('combobox', { name: 'Show percentage change?' }).waitFor({ state: 'detached' })
  // Nothing has changed, so nobody is asked.
  await page.getByRole('button', { name: 'Back' }).click()
  await page.getByRole('button', { name: 'New report' }).waitFor()
})

journey('a changed report is still there when the session has ended', async ({ page, control }) => {
  // The same label can stand on the report and on a sheet over it; the last match is the one
  // further down in the document.
  const press = (name: string) => page.getByRole('button', { name }).last().click()
  await signInAs(page, 'martin.osei')
  await openReport(page, 'Who is sore this week?')
  await press('7 Days')
  await page.getByPlaceholder('Enter value').click()
  // Typing replaces the 7 only once it is selected. Keys pressed too early could be added to it,
  // giving 714 or 147 instead of 14.
  await page.waitForFunction(() => getSelection()?.toString() === '7')
  await page.keyboard.type('14')
  await press('Apply changes')
  await page.getByRole('button', { name: '14 Days' }).waitFor()

  await control('site', { endSessions: true })
  // Refresh is the first request after the end of the session, so it brings up the sign-in while
  // the 14 days are still unsaved.
  await press('Refresh')
  await press('Sign in')
  await page.getByTestId('password-field').fill('Northside7')
  await press('Sign in')
  await page.getByRole('button', { name: '14 Days' }).waitFor()
  assert.ok((await column(page, 'Muscle Soreness')).length > 5)
  await press('Back')
  // Signing in again must not make the page forget that the report differs from the saved one.
  await page.getByText('Unsaved report changes').waitFor()
})

/**
 * Equal neighbours are allowed, so 9, 7, 7 passes. An empty column or one with a single repeated
 * value would count as sorted too, which is why at least two different values are required first.
 * That also catches a column of which no cell is a number, since a Set holds NaN once.
 */
const assertFalling = (numbers: readonly number[]) => {
  assert.ok(new Set(numbers).size > 1)
  assert.deepEqual(
    numbers,
    numbers.toSorted((one, other) => other - one),
  )
}

/**
 * Turns day/month/year into year-month-day, a form that Date.parse reads as midnight UTC whatever
 * the language of the machine. It needs two digits for day and month.
 */
const timeOf = (day: string) => Date.parse(day.split('/').toReversed().join('-'))

journey('a report is sorted by numbers and by dates', async ({ page }) => {
  await signInAs(page, 'martin.osei')
  await openReport(page, 'Training load, last four weeks')
  // Beside each name a phone has room for a number.
  const load = await page
    .getByRole('gridcell', { name: /, Training Load, / })
    .first()
    .boundingBox()
  // The left edge of the column has to lie below 340 pixels. A missing box, which means that the
  // cell is not visible, fails as well.
  assert.ok(load && load.x < 390 - 50)

  // Longer reports are sorted by the server.
  await page.getByRole('columnheader', { name: 'Training Load' }).click()
  // The click returns before the sorted rows have arrived, so one immediate check could still see
  // the old order.
  await eventually(async () => assertFalling((await column(page, 'Training Load')).map(Number)))

  const days = async () => (await column(page, 'Date')).map(timeOf)
  const byDate = page.getByRole('columnheader', { name: 'Date' })
  await byDate.click()
  await eventually(async () => assertFalling(await days()))
  const newest = await days()
  await byDate.click()
  // The latest day now has to be earlier than the earliest day before. Turning round the rows
  // already on the screen would not do: the other end of the report has to be there.
  await eventually(async () => assert.ok(Math.max(...(await days())) < Math.min(...newest)))
})

journey('a report shows what was corrected behind it, also when the save took too long', async ({ page, control }) => {
  await signInAs(page, 'martin.osei')
  await openReport(page, 'Training load, last four weeks')
  const minutes = page.getByTestId('form.field.Minutes').getByRole('textbox')
  const first = page.getByRole('gridcell', { name: /, Training Load, / }).first()
  const before = await first.innerText()
  await first.click()
  await minutes.fill('299')
  // The server gets the correction, but its reply takes 20 seconds, long enough for the page to
  // offer the way back to the form.
  await control('fault', { operation: 'event/saveIEvent', replyDelay: 20_000, times: 1 })
  await page.getByTestId('submit-button').click()
  await page.getByRole('button', { name: 'Back to the form' }).click()
  await page.getByRole('button', { name: 'Back' }).last().click()
  // Discarding gives up the form, not the save that is already under way, so the report still has
  // to show a new load.
  await page.getByRole('button', { name: 'Discard entry' }).click()
  await eventually(async () => assert.notEqual(await first.innerText(), before))
})

journey(
  'the day of a report is written as the site writes days, not as the phone does',
  async ({ page }) => {
    await signInAs(page, 'martin.osei')
    await openReport(page, 'Who is sore this week?')
    await page.getByRole('button', { name: '7 Days' }).click()
    await page.getByRole('radio', { name: 'Day' }).click()
    // en-GB puts the day first and en-US the month: the fifth of April begins with 05/04 here and
    // with 4/5 there. The journey runs in en-US, so only the setting of the site can give this
    // text.
    const today = new Date().toLocaleDateString('en-GB')
    await page.getByRole('combobox', { name: 'From' }).getByText(today).waitFor()
  },
  { language: 'en-US' },
)
