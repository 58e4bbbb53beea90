/*
 * Checks that an entry is saved once and never lost, whatever happens to the request, the reply,
 * the session or the page. The journeys open a form or an entry by a link or from a list, press
 * Save under a fault set beforehand, and then compare the message on the screen with the log of
 * requests. That log is the evidence for how often an entry was sent and with which id. Ids of
 * saved entries are also taken from it, so that an entry can be opened or deleted later.
 */
import assert from 'node:assert/strict'

import { journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { fillSignIn, signInAs } from './signInAs.ts'

/**
 * Names the operation for a fault and is also the end of the path by which its requests are found
 * in the log.
 */
const SAVE = 'event/saveIEvent'

journey('"Saved!" says that the server has the entry, and has it once', async ({ page, control, requests }) => {
  const save = page.getByTestId('submit-button')
  const remark = page.getByTestId('form.field.Remark').getByRole('textbox')
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill('70')
  await save.scrollIntoViewIfNeeded()
  await remark.fill('Before breakfast')

  // A web page instead of the expected data, with no error status asked for: the page has to look
  // at the content before it says "Saved!".
  await control('fault', { operation: SAVE, body: '<!doctype html><title>Maintenance</title>', times: 1 })
  await save.click()
  await page.getByText('The server did not respond as expected.').waitFor()
  await page.getByText('All that you have entered is still here.').waitFor()
  await page.getByRole('button', { name: 'OK' }).click()

  // The reply is held back for a minute. Meanwhile the person goes back and changes the remark,
  // although the first version has been sent.
  await control('fault', { operation: SAVE, replyDelay: 60_000, times: 1 })
  await save.click()
  await page.getByRole('button', { name: 'Back to the form' }).click()
  assert.equal(await remark.inputValue(), 'Before breakfast')
  await remark.fill('After breakfast')
  await save.click()
  await page.getByText('Saved!').waitFor()
  await save.waitFor({ state: 'detached' })

  const log = await requests()
  const sent = log.filter(({ path }) => path.endsWith(SAVE)).map(({ body }) => Object(body).event.value)
  // The first value tells whether the request named an existing entry. A missing id becomes NaN,
  // and NaN > 0 is false, so it counts as new just as 0 does. The third request has to carry an
  // id, so the slow save is corrected rather than followed by a second entry.
  const [refused, slow, last] = sent.map(({ id, rows }) => [Number(id) > 0, rows[0].Remark])
  assert.deepEqual(
    [refused, slow, last],
    [
      [false, 'Before breakfast'],
      [false, 'Before breakfast'],
      [true, 'After breakfast'],
    ],
  )
  // The destructuring above takes three requests and would ignore a fourth.
  assert.equal(sent.length, 3)
})

journey('an answer that is lost on the way leaves one entry', async ({ page, control, requests }) => {
  const save = page.getByTestId('submit-button')
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill('70')
  await control('fault', { operation: SAVE, drop: 'reply', times: 1 })
  await save.click()
  await page.getByRole('button', { name: 'OK' }).click()
  // This press has to end in "Saved!" without sending the entry again, because the first request
  // had arrived. The log is counted for that reason.
  await save.click()
  await page.getByText('Saved!').waitFor()
  assert.equal((await requests()).filter(({ path }) => path.endsWith(SAVE)).length, 1)
})

journey('what was typed into an entry that somebody else deletes can be saved as a new one', async (there) => {
  const { page, control, requests } = there
  const save = page.getByTestId('submit-button')
  const weight = page.getByTestId('form.field.Weight (kg)').getByRole('textbox')
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await weight.fill('70')
  await save.click()
  await save.waitFor({ state: 'detached' })
  // After the save the entry is read back under its new id; the last such path gives the number
  // needed for the link and the deletion.
  const readBack = (await requests()).findLast(({ path }) => /\/event\/\d+$/.test(path))
  const id = Number(readBack?.path.split('/').at(-1))

  await receiveLink(page, entryLink('maya.thornton', 108, id))
  await weight.fill('71')
  // The entry goes while its form is open with an unsaved 71, so the next save is the first to
  // learn of it.
  await control('deleted-entry', { id })
  await save.click()
  await page.getByText('This entry has been deleted').waitFor()

  // Also after the app has ended.
  await page.reload()
  await signInAs(page, 'maya.thornton')
  // The typed weight has outlasted the reload and is offered again.
  await page.getByRole('button', { name: 'Go on' }).click()
  // The first refusal was before the reload, so saving has to be tried once more before the choice
  // of a new entry appears.
  await save.click()
  await page.getByRole('button', { name: 'Save as a new entry' }).click()
  await page.getByText('Saved!').waitFor()
  const sent = (await requests()).findLast(({ path }) => path.endsWith(SAVE))
  // 71 is what was typed last, and it is sent as text with one decimal. 70 would mean that the
  // stored entry had been taken instead of the draft.
  assert.equal(Object(sent?.body).event.value.rows[0]['Weight (kg)'], '71.0')
})

journey('an entry that was deleted elsewhere says so to whoever taps it in an older list', async (there) => {
  const { page, control, requests } = there
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Activity' }).click()
  // A locator is looked up anew at each use. The second click meets the same entry only as long as
  // it is still the first match in the list.
  const entry = page.getByRole('button', { name: /Daily Wellness.*\d - / }).first()
  await entry.click()
  await page.getByTestId('submit-button').waitFor()
  const read = (await requests()).findLast(({ path }) => /\/event\/\d+$/.test(path))
  await page.getByRole('button', { name: 'Back' }).click()
  await control('deleted-entry', { id: Number(read?.path.split('/').at(-1)) })
  // The list still shows the entry, so the tap has to find out from the server that it is gone.
  await entry.click()
  await page.getByText('This entry has been deleted').waitFor()
  await page.getByRole('button', { name: 'Go back' }).click()
  await page.getByText('This entry has been deleted').waitFor({ state: 'detached' })
})

journey('a score that could not be worked out anew is saved only by choice', async ({ page, control, requests }) => {
  const operation = 'event/findMostRecentDataWithCurrentEvents'
  const fieldOf = (name: string) => page.getByTestId(`form.field.${name}`)
  const minutes = fieldOf('Minutes').getByRole('textbox')
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 102))
  await fieldOf('Session Type').getByRole('combobox').click()
  await page.getByText('Gym', { exact: true }).click()
  await minutes.fill('60')
  // End moves the slider to its highest value, 10. With 60 minutes the load is 60 × 10 = 600.
  await fieldOf('Session RPE (1-10)').getByRole('slider').press('End')
  await fieldOf('Training Load').getByText('600').waitFor()

  // Without times the fault goes on until it is set to 0 further down, so no repeated attempt can
  // work out the score in the meantime.
  await control('fault', { operation, status: 503 })
  await minutes.fill('90')
  await page.getByTestId('submit-button').click()
  await page.getByText('Save and Close').click()
  await page.getByText('Some values are not up to date').waitFor()
  // While the question is open, nothing may have been sent with the old 600.
  assert.equal((await requests()).filter(({ path }) => path.endsWith('saveIEvent')).length, 0)
  await control('fault', { operation, times: 0 })
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.getByText('Saved!').waitFor()
  const saved = (await requests()).find(({ path }) => path.endsWith('saveIEvent'))
  // Trying again works out 90 × 10 = 900 before the entry is sent.
  assert.equal(Object(saved?.body).event.value.rows[0]['Training Load'], '900.0')
})

journey(
  'what was being typed when the system ended the app is there at the next start, and saved once',
  async (there) => {
    const { page, control, requests } = there
    const fieldOf = (name: string) => page.getByTestId(`form.field.${name}`).getByRole('textbox')
    await signInAs(page, 'maya.thornton')
    await receiveLink(page, formLink('maya.thornton', 108))
    await fieldOf('Weight (kg)').fill('70')
    await control('fault', { operation: SAVE, drop: 'reply', times: 1 })
    await page.getByTestId('submit-button').click()
    await page.getByRole('button', { name: 'OK' }).click()
    // A session that has ended since then says nothing of what was sent before.
    await control('site', { endSessions: true })
    await page.getByTestId('submit-button').click()
    await page.getByText('Your session has expired.').waitFor()
    await page.getByText('This may not have been saved').waitFor()

    // The reload comes while it is still open whether the first save arrived, so that doubt has to
    // be kept along with the typed weight.
    await page.reload()
    await fillSignIn(page, { username: 'maya.thornton' })
    await page.getByRole('button', { name: 'Go on' }).click()
    await fieldOf('Weight (kg)').waitFor()
    assert.equal(await fieldOf('Weight (kg)').inputValue(), '70')
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    // Save was pressed three times, yet the entry was sent once: the last press has to recognise
    // that it had already arrived.
    assert.equal((await requests()).filter(({ path }) => path.endsWith(SAVE)).length, 1)

    // Let the form close by itself first, so that the reload does not interrupt it.
    await page.getByTestId('submit-button').waitFor({ state: 'detached' })
    await page.reload()
    await signInAs(page, 'maya.thornton')
    // Once the save is confirmed there is nothing to resume, and no form may open at the next
    // start.
    assert.equal(await page.getByTestId('submit-button').count(), 0)
  },
)
