/*
 * Brings a page from the former kiosk app's link to a finished kiosk sign-in, for journeys that
 * start there. The link carries the account as JSON, the coach adds the password, and a PIN is
 * entered twice. The page must still show the field for the site's URL.
 */
import type { Page } from 'playwright-core'

import { receiveLink } from './receiveLink.ts'

const PIN = '2580'
const SITE = 'https://demo.example.com/northside'

export const enterPin = async (page: Page, pin = PIN) => {
  await page.getByTestId('pin1').click()
  await page.keyboard.type(pin)
}

/** The former kiosk app sends its coach here, who has no PIN yet. Then its settings are taken over. */
export const beginHandover = async (page: Page, username = 'martin.osei') => {
  await page.getByTestId('url-field').waitFor()
  const payload = { URL: SITE, rememberMe: true, settings: {}, username }
  await receiveLink(page, `kelvora://open?migration=${encodeURIComponent(JSON.stringify(payload))}`)
  await page.getByText('Migrating account details. Please login to continue.').waitFor()
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByRole('checkbox').last().click()
  await page.getByTestId('submit-button').click()
  await page.getByRole('button', { name: 'PIN' }).click()
  await enterPin(page)
  // Typing goes to whatever has the focus, so the second round must not start before the app asks
  // for it.
  await page.getByText('Confirm your PIN').waitFor()
  await enterPin(page)
}

export const comeFromFormerKiosk = async (page: Page, username?: string) => {
  await beginHandover(page, username)
  await page.getByRole('tab', { name: 'Add Data' }).waitFor()
}
