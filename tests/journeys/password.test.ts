/*
 * Takes somebody through replacing an expired password and through asking for a reset link,
 * checking at every turn what the page says. In the first three journeys the sign-in form leads to
 * the form for a new password; the last starts at the site address and stays signed out. Faults
 * and ended sessions are arranged through control before the click that is to meet them, so moving
 * those lines changes what is tested.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { fillSignIn, signInAs } from './signInAs.ts'

const choosePassword = async (page: Page, password: string) => {
  await inFront(page, 'password-field').fill(password)
  await page.getByTestId('confirm-password-field').fill(password)
}
const save = (page: Page) => page.getByRole('button', { name: 'Save' }).click()

journey('An expired password is replaced, and the new one signs in', async ({ page }) => {
  await fillSignIn(page, { username: 'ella.novak' })
  // Whoever looks at the rules first has done nothing wrong.
  await inFront(page, 'password-field').click()
  await page.getByText('See examples').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  // The first click put the focus into an empty field and the dialog took it away again, so a
  // check on leaving the field would show by now.
  assert.equal(await page.locator('[aria-invalid=true]').count(), 0)
  // Both fields agree, so the missing digit is what keeps Save disabled.
  await choosePassword(page, 'poolhouse')
  assert.equal(await page.getByRole('button', { name: 'Save' }).isEnabled(), false)
  await page.getByRole('checkbox', { checked: false, name: 'Digits: at least 1' }).waitFor()

  // Only the server knows the passwords that somebody had before.
  await choosePassword(page, 'Northside7')
  // Northside7 meets the rules that the page can check, so Save is enabled and the refusal has to
  // come from the reply.
  await save(page)
  await page.getByText('Be different from your last password').waitFor()
  await choosePassword(page, 'Poolhouse8')
  await save(page)
  await page.getByRole('tab').first().waitFor()

  await page.reload()
  await signInAs(page, 'ella.novak', { password: 'Poolhouse8' })
})

journey('A new password counts when only the answer to it was lost', async ({ control, page }) => {
  await fillSignIn(page, { username: 'ella.novak' })
  // The reset itself is carried out. The page has to reach the tabs without having seen the reply.
  await control('fault', { drop: 'reply', operation: 'user/resetPasswordForUser', times: 1 })
  await choosePassword(page, 'Poolhouse8')
  await save(page)
  await page.getByRole('tab').first().waitFor()
})

journey('Whoever takes longer over a new password than the session lasts signs in again', async ({ control, page }) => {
  await fillSignIn(page, { username: 'ella.novak' })
  await choosePassword(page, 'Poolhouse8')
  // The form is complete before the session ends, so the save is the first to find out.
  await control('site', { endSessions: true })
  await save(page)
  await page.getByRole('dialog').getByRole('button', { name: 'Sign in' }).click()
  // Nothing was reset, so the old password still signs in and the form for a new one returns.
  await inFront(page, 'password-field').fill('Northside7')
  await inFront(page, 'submit-button').click()
  // A locator that matches several elements makes waitFor fail, so hidden copies of the text are
  // left out.
  await page.getByText('Enter your new password').filter({ visible: true }).waitFor()
})

journey('Somebody who has forgotten the password learns whether the site could be asked', async ({ control, page }) => {
  await page.getByTestId('url-field').fill('demo.example.com/nothside')
  await page.getByRole('button', { name: 'Forgot password' }).click()
  await page.getByTestId('email-field').fill('maya.thornton@example.com')
  const send = page.getByRole('button', { name: 'Send reset link' })
  // Nobody waits for the mail of a mistyped site.
  await send.click()
  await page
    .getByTestId('Forgot Password')
    .getByText(/nothside/)
    .waitFor()
  await inFront(page, 'url-field').fill('demo.example.com/northside')
  await control('fault', { operation: 'user/sendPassword', status: 503, times: 1 })
  await send.click()
  await page.getByText('The server did not respond as expected.').waitFor()

  // A refusal looks like success, or anybody could find out who has an account.
  const refusal = { __is_rpc_exception__: true, type: 'LoginException', value: { detailMessage: 'Nobody has it' } }
  // Unlike the 503 above, this fault sets a body and no status: the page has to tell a refusal
  // from a server that failed.
  await control('fault', { body: refusal, operation: 'user/sendPassword', times: 1 })
  await send.click()
  await page.getByText(/^Your password reset should arrive/).waitFor()
})
