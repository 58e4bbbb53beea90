import assert from 'node:assert/strict'

import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

const SAVE = 'event/saveIEvent'

journey('"Saved!" says that the server has the entry, and has it once', async ({ page, control, requests }) => {
  const save = page.getByTestId('submit-button')
  const remark = page.getByTestId('form.field.Remark').getByRole('textbox')
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill('70')
  await save.scrollIntoViewIfNeeded()
  await remark.fill('Before breakfast')

  await control('fault', { operation: SAVE, body: '<!doctype html><title>Maintenance</title>', times: 1 })
  await save.click()
  await page.getByText('The server did not respond as expected.').waitFor()
  await page.getByRole('button', { name: 'OK' }).click()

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
  const [refused, slow, last] = sent.map(({ id, rows }) => [Number(id) > 0, rows[0].Remark])
  assert.deepEqual(
    [refused, slow, last],
    [
      [false, 'Before breakfast'],
      [false, 'Before breakfast'],
      [true, 'After breakfast'],
    ],
  )
  assert.equal(sent.length, 3)
})
