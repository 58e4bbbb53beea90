/*
 * Sets up a second factor by e-mail or text message and signs in with it, including backup codes
 * and repeated mistakes. The site is given a fixed code before the sign-in, so that enterCode can
 * type the right one or a wrong one on purpose. Lost replies and failing statuses are arranged
 * ahead of the step they are to hit; what follows shows whether the page took them for a wrong
 * code.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { fillSignIn } from './signInAs.ts'

/**
 * A string, because a number would lose the zeros in front.
 */
const CODE = '001234'

/**
 * Without exact, a name would also match longer labels that contain it.
 */
const press = (page: Page, name: string) => page.getByRole('button', { exact: true, name }).last().click()
const atHome = (page: Page) => page.getByRole('tab').first().waitFor()

/**
 * The keys go to whatever has the focus. Clicking the first field is enough as long as the page
 * itself passes the digits on.
 */
const enterCode = async (page: Page, code: string) => {
  await page.getByTestId('code1').click()
  await page.keyboard.type(code)
}

journey('Codes by e-mail are set up, and the next sign-in asks for one', async ({ control, page }) => {
  await control('site', { verificationCode: CODE })
  await fillSignIn(page, { username: 'nora.haugen' })
  await page.getByText('Receive via email.').click()
  await page.getByRole('link', { name: 'Update' }).click()
  await page.getByTestId('mfa-setup-email').fill('nora@example')
  await press(page, 'Update')
  await page.getByText('Please enter a valid email address.').waitFor()
  await page.getByTestId('mfa-setup-email').fill('nora@new.example.com')
  await press(page, 'Update')
  // The first letter of each part stays and a star stands for each further one: "example" becomes
  // e and six stars. The ending is shown in full.
  await page.getByText('n***@n**.e******.com').waitFor()
  await press(page, 'Confirm email address')

  await enterCode(page, '999999')
  await page.getByText('Wrong code, please try again.').waitFor()
  await enterCode(page, CODE)
  await page.getByText('4F7K-92QD').waitFor()
  // The set-up is done, and nobody hears of it.
  await control('fault', { drop: 'reply', operation: 'user/finalizeMfaSetup', times: 1 })
  // The reply to this step is lost, and the page still has to arrive at home.
  await press(page, 'Finish')
  await atHome(page)

  await page.reload()
  await fillSignIn(page, { username: 'nora.haugen' })
  await enterCode(page, CODE)
  await atHome(page)

  // Without her mailbox she takes one of the codes that she has noted.
  const enterBackupCode = async () => {
    await page.reload()
    await fillSignIn(page, { username: 'nora.haugen' })
    await press(page, 'Use a backup code')
    await page.getByTestId('backup-code').fill('4F7K-92QD')
    await press(page, 'Sign in')
  }
  await control('fault', { drop: 'reply', operation: 'user/verifyMFA', times: 1 })
  await enterBackupCode()
  await atHome(page)
  // The first use counted although its reply was lost, so the same backup code is refused now.
  await enterBackupCode()
  await page.getByText('Wrong code, please try again.').waitFor()
})

journey('A mobile number is set up with its country', async ({ page, requests }) => {
  await fillSignIn(page, { username: 'nora.haugen' })
  await page.getByText('Receive via text message.').click()
  await page.getByRole('link', { name: 'Update' }).click()
  await page.getByTestId('country-picker').click()
  await page.getByTestId('country-picker-filter').fill('austria')
  await page.getByRole('button', { name: /Austria/ }).click()
  await page.getByTestId('mfa-setup-sms').fill('0664 1234567')
  await press(page, 'Update')
  // The full number, 43 664 1234567, has twelve digits: the first and the last four stay, and
  // seven stars replace the rest.
  await page.getByText('+4*******4567').waitFor()
  const { body } = (await requests()).findLast(({ path }) => path.endsWith('mfaSetupUpdateCredentials')) ?? {}
  // The zero in front of 0664 is for calls within the country, so it is dropped next to country
  // code 43, and prefix and number are sent apart.
  assert.deepEqual(body, { number: { countryCode: '43', number: '1234567', prefix: '664', type: 1 } })
})

journey('After three wrong codes only the way out is left', async ({ control, page }) => {
  await control('site', { verificationCode: CODE })
  // Sending the code fails once, so the person arrives without one and has to use Resend.
  await control('fault', { operation: 'user/initiateMultiFactorAuthentication', status: 503, times: 1 })
  await fillSignIn(page, { username: 'aisha.rahman' })
  await page.getByText('The server did not respond as expected.').waitFor()
  // The link counts only once it is enabled; until then the click waits.
  await page.getByRole('link', { name: 'Resend', disabled: false }).click()
  await page.getByText("We've sent a verification code").waitFor()
  // An answer that doesn't come is nobody's mistake.
  await control('fault', { operation: 'user/verifyMFA', status: 502, times: 1 })
  await enterCode(page, CODE)
  await page.getByText('The server did not respond as expected.').waitFor()
  // Two wrong codes are still answered as such. Had the 502 above counted as an attempt, the limit
  // would already be reached at 000002.
  for (const code of ['000001', '000002']) {
    await enterCode(page, code)
    await page.getByText('Wrong code, please try again.').waitFor()
  }
  await enterCode(page, '000003')
  await page.getByText('Too many attempts. Please try again later.').waitFor()
  assert.equal(await page.getByTestId('code1').isEditable(), false)

  await press(page, 'Cancel')
  await inFront(page, 'password-field').waitFor()
})
