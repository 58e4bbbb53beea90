import type { Page } from 'playwright-core'

export interface Credentials {
  username: string
  password?: string
  /** The address that people type. */
  site?: string
}

/** Fills in the sign-in form and sends it. `npm start` lists who can sign in, and what each of them shows. */
export const fillSignIn = async (
  page: Page,
  { username, password = 'Northside7', site = 'demo.example.com/northside' }: Credentials,
) => {
  await page.getByTestId('url-field').fill(site)
  await page.getByTestId('username-field').fill(username)
  await page.getByTestId('password-field').fill(password)
  // The terms, in whatever language.
  await page.getByRole('checkbox').last().click()
  await page.getByTestId('submit-button').click()
}

/** From a fresh device to the home tab. The device doesn't remember the account. */
export const signInAs = async (page: Page, username: string, credentials?: Partial<Credentials>) => {
  await fillSignIn(page, { username, ...credentials })
  await page.getByRole('tab').first().waitFor()
}

export const PIN = '2580'

export const enterPin = async (page: Page, pin = PIN) => {
  await page.getByTestId('pin1').click()
  await page.keyboard.type(pin)
}

/** Like `signInAs`, but the device remembers the account, and asks for a PIN when the app is opened again. */
export const signInRemembered = async (page: Page, username: string, guard: 'PIN' | 'Cancel' = 'PIN') => {
  await page.getByRole('checkbox', { name: 'Remember me' }).click()
  await fillSignIn(page, { username })
  await page.getByRole('button', { name: guard }).click()
  if (guard === 'PIN') {
    await enterPin(page)
    await page.getByText('Confirm your PIN').waitFor()
    await enterPin(page)
  }
  await page.getByRole('tab').first().waitFor()
}
