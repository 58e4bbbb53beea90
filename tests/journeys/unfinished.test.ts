/*
 * Moves the browser's clock from yesterday to today and checks that a form left unfinished can be
 * taken up again. The first journey reloads the page in between, declines the offer twice, and
 * finally accepts it. The second leaves the form open and ends the session instead, so that the
 * question comes after signing in again.
 */
import assert from 'node:assert/strict'

import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

const DAY = 24 * 60 * 60_000

journey(
  "yesterday's unfinished form waits until it is asked for, and is saved on yesterday",
  async (there) => {
    const { page, requests } = there
    const weight = page.getByTestId('form.field.Weight (kg)').getByRole('textbox')
    const remark = page.getByTestId('form.field.Remark').getByRole('textbox')
    const question = page.getByRole('dialog', { name: 'Go on with "Body Measurements"?' })
    const answer = (name: string) => question.getByRole('button', { name }).click()
    const open = async () => {
      await page.getByRole('tab', { name: 'Add Data' }).click()
      await page.getByRole('button', { name: 'Body Measurements' }).click()
    }
    const save = async () => {
      await page.getByTestId('submit-button').click()
      await page.getByText('Saved!').waitFor()
      await page.getByTestId('submit-button').waitFor({ state: 'detached' })
      const { body } = (await requests()).findLast(({ path }) => path.endsWith('/event/saveIEvent'))!
      // The day of the month is enough to tell the two dates apart, as two days in a row never
      // share it.
      return new Date(Number(Object(body).event.value.startTime)).getDate()
    }
    const today = new Date()
    // Twelve times 26 characters make a text of 312, which later has to come back whole, down to
    // its last space.
    const findings = 'The left knee is swollen. '.repeat(12)
    await page.clock.install({ time: Number(today) - DAY })
    // The page is loaded again so that the app starts with yesterday's clock from its first line
    // on.
    await page.reload()
    await signInAs(page, 'maya.thornton')
    await open()
    await weight.fill('70')
    await remark.fill(findings)

    await page.clock.setSystemTime(today)
    await page.reload()
    await signInAs(page, 'maya.thornton')
    assert.match((await question.textContent()) ?? '', /Maya Thornton\. You began it on/)
    await answer('Not now')
    // Declining the question after the sign-in must not open the form.
    assert.equal(await page.getByTestId('submit-button').count(), 0)

    await open()
    // The second refusal begins an empty form. It is saved with 71 under today's date, while the
    // 70 from yesterday has to outlast both the refusal and that save.
    await answer('Not now')
    await weight.fill('71')
    assert.equal(await save(), today.getDate())

    await open()
    await answer('Go on')
    assert.equal(await remark.inputValue(), findings)
    assert.equal(await weight.inputValue(), '70')
    // The form is submitted today but has to carry the day on which it was begun.
    assert.equal(await save(), new Date(Number(today) - DAY).getDate())
  },
  { size: [390, 2000] },
)

journey('a form that was still open yesterday is asked about once its session has ended', async ({ control, page }) => {
  const weight = inFront(page, 'form.field.Weight (kg)').getByRole('textbox')
  const press = (name: string) => page.getByRole('button', { name }).last().click()
  await page.clock.install({ time: Date.now() - DAY })
  await page.reload()
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await weight.fill('70')
  // The session ends while the form is open, so the submit below leads to the sign-in instead of a
  // save.
  await control('site', { endSessions: true })
  await page.clock.setSystemTime(Date.now())
  await inFront(page, 'submit-button').click()
  // The first press leads to the password field, the second one, after it is filled, sends it.
  await press('Sign in')
  await page.getByTestId('password-field').fill('Northside7')
  await press('Sign in')
  await press('Go on')
  assert.equal(await weight.inputValue(), '70')
})
