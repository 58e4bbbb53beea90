/*
 * Covers form fields that are filled by a Bluetooth device. The first journey connects a scale in
 * the settings, loses and regains it, saves its reading and measures again in the saved entry; the
 * second opens a form with Bluetooth still off. Devices come and go through the page's hash, which
 * changes without a reload, so the app keeps its state.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { eventually } from './eventually.ts'
import { journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

const COACH = 'martin.osei'
const BODY_MEASUREMENTS = 108
const SCALE_FIELD = 'Weight on the Scale (kg)'

/** Takes the browser's measuring devices out of reach, or brings them back. */
const carryDevices = (page: Page, place: 'away' | 'near') =>
  page.evaluate((where) => {
    location.hash = `devices=${where}`
  }, place)

journey('a scale, once connected, fills in its field, also after it was away', async ({ control, page, requests }) => {
  const scale = (step: string) => page.getByRole('button', { name: `Rice Lake Healthweigh Scale, ${step}` })
  await signInAs(page, COACH)
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByRole('button', { name: 'Bluetooth' }).click()
  await page.getByRole('switch', { name: 'Enable Bluetooth' }).click()
  await scale('Connect').click()
  await scale('Forget device').waitFor()

  await carryDevices(page, 'away')
  await scale('Forget device').waitFor({ state: 'detached' })
  await carryDevices(page, 'near')
  // Nobody presses Connect again: the scale has to come back by itself.
  await scale('Forget device').waitFor()

  await receiveLink(page, formLink(COACH, BODY_MEASUREMENTS))
  const weight = page.getByTestId(`form.field.${SCALE_FIELD}`).getByRole('textbox')
  // An input stops showing its placeholder once it has a value, so this waits for a reading
  // without knowing which one.
  await weight.and(page.locator(':not(:placeholder-shown)')).waitFor()
  await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill('70')
  // The scale goes on measuring, which must not keep anybody from leaving.
  await control('fault', { operation: 'event/saveIEvent', replyDelay: 3000, times: 1 })
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  await weight.waitFor({ state: 'detached' })
  // The log holds all requests so far, so the latest save is searched from the end. Without one,
  // the next line throws.
  const saved = (await requests()).findLast(({ path }) => path.endsWith('event/saveIEvent'))
  const measured = Object(saved?.body).event.value.rows[0][SCALE_FIELD]
  // The scale keeps sending, so either reading may be the one that was saved.
  assert.match(measured, /^(69\.6|70\.8)$/)

  // Beside the scale, an old entry keeps its weight until somebody wants another.
  const readBack = (await requests()).findLast(({ path }) => /\/event\/\d+$/.test(path))
  // The id is the last part of the path that read the entry back: /event/57 gives 57.
  await receiveLink(page, entryLink(COACH, BODY_MEASUREMENTS, Number(readBack?.path.split('/').at(-1))))
  await page.getByRole('button', { name: 'Measure again' }).click()
  await eventually(async () => assert.notEqual(await weight.inputValue(), measured))
})

journey('fields that lack a device for the same reason say so once', async ({ page }) => {
  await signInAs(page, COACH)
  await receiveLink(page, formLink(COACH, 106))
  const placeholder = 'Bluetooth setting not enabled.'
  // Counting does not wait, but scrolling does, so the form is there before the counts are taken.
  await page.getByTestId('form.field.Pulse (bpm)').getByPlaceholder(placeholder).scrollIntoViewIfNeeded()
  assert.equal(await page.getByPlaceholder(placeholder).count(), 3)
  assert.equal(await page.getByText('Bluetooth must be enabled').count(), 1)
})
