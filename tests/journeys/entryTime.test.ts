/*
 * Checks what becomes of an entry's time and of values taken from earlier entries. One journey
 * moves a new entry back to 2005, where nothing was known yet; the other changes the site's time
 * zone offset between saving an entry and correcting it. What is shown is compared on the page,
 * what is stored in the logged save requests.
 */
import assert from 'node:assert/strict'

import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

journey('a new entry that is moved to another day starts from what was known then', async ({ page, control }) => {
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByText('Body Measurements').click()
  const squat = page.getByLabel('Max. Squat [kg]')
  assert.notEqual(await squat.inputValue(), '')

  await page.getByTestId('entry-date-time').click()
  const save = page.getByRole('button', { name: 'Save', exact: true })
  // Save stays disabled as long as no other date is chosen.
  assert.ok(await save.isDisabled())
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await page.getByRole('combobox', { name: 'Date' }).click()
  // The calendar opens at the current year, so this button's name depends on the day of the run.
  await press(String(new Date().getFullYear()))
  await press('2000 – 2019')
  await press('2005')
  await press('May 2005')
  await press('Tuesday, 10 May 2005')
  await press('Confirm')

  // The first Save fails to fetch the earlier values. The dialog must keep the chosen date, so
  // that a second Save is enough.
  await control('fault', { operation: 'event/getPrevious', status: 500, times: 1 })
  await save.click()
  await page.getByText('The server did not respond as expected.').waitFor()
  await press('OK')
  await save.click()
  await save.waitFor({ state: 'detached' })
  assert.match((await page.getByTestId('entry-date-time').textContent()) ?? '', /10\/05\/2005, \d\d:\d\d/)
  assert.equal(await squat.inputValue(), '')
})

journey('summer time begins at the site: no entry shows another time, and no correction moves one', async (there) => {
  const { page, control, requests } = there
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  const weight = page.getByTestId('form.field.Weight (kg)').getByRole('textbox')
  const time = page.getByTestId('entry-date-time')
  // Returns the start time that was sent. It also waits for the form to close, or the next step
  // could find the old form's fields.
  const save = async (value: string) => {
    await weight.fill(value)
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    const sent = (await requests()).findLast(({ path }) => path.endsWith('saveIEvent'))
    await page.getByTestId('submit-button').waitFor({ state: 'detached' })
    return Number(Object(sent?.body).event.value.startTime)
  }
  await weight.waitFor()
  const shown = await time.textContent()
  const start = await save('70')

  await control('site', { timezoneOffset: 3_600_000 })
  await page.getByRole('tab', { name: 'Activity' }).click()
  await page.getByText('Body Measurements').first().click()
  await weight.waitFor()
  assert.equal(await time.textContent(), shown)
  await control('site', { timezoneOffset: 7_200_000 })
  // The offset changed again while the entry was open, yet the correction must send the very start
  // time of the first save.
  assert.equal(await save('71'), start)
})
