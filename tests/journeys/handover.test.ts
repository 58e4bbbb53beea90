/*
 * Moves an athlete's account from a former app into this one by a link with encrypted details. The
 * details are locked with a PIN, packed into the link and opened in the browser, first incomplete,
 * then with a wrong PIN, then with the right one. The device has to be registered with the server
 * beforehand, because the token from there goes into the details as the password.
 */
import { createCipheriv, pbkdf2Sync, randomBytes } from 'node:crypto'

import type { Page } from 'playwright-core'

import { journey } from './journey.ts'

const SITE = 'demo.example.com/northside'
const PIN = '0420'

/** The token that the server gave the former app for its device. */
const registerFormerApp = async (address: string) => {
  const ask = (operation: string, body: object, token = '') =>
    fetch(`${address}/hosts/${SITE}/api/v2/user/${operation}`, {
      body: JSON.stringify(body),
      headers: { 'content-type': 'application/json', 'session-header': token },
      method: 'POST',
    })
  const loginProperties = { appName: 'northside' }
  const login = await ask('loginUser', { loginProperties, password: 'Northside7', username: 'maya.thornton' })
  const registration = { deviceId: 'old-phone', deviceName: 'Old phone', platform: 'ios' }
  // Registering needs the session that the login opened, which comes back in a header.
  const reply = await ask('registerDevice', registration, login.headers.get('session-header') ?? '')
  return reply.json()
}

const lock = (payload: object) => {
  const iv = randomBytes(16)
  // The app has to derive the same 32 bytes from the PIN, so salt, rounds and digest can't be
  // changed on this side alone. The random iv isn't derivable and travels along.
  const cipher = createCipheriv('aes-256-cbc', pbkdf2Sync(PIN, 'developmentkey', 5000, 32, 'sha256'), iv)
  const text = Buffer.concat([cipher.update(JSON.stringify(payload)), cipher.final()])
  return { cipher: text.toString('base64'), iv: iv.toString('base64') }
}

/**
 * Encoded twice, since the inner link has its own & and =, and base64 may contain + and /, which
 * would otherwise be read as part of the outer query.
 */
const linkTo = (handover: Record<string, string>) =>
  String(new URLSearchParams({ link: `kelvora://migrate?${new URLSearchParams({ app: 'athlete', ...handover })}` }))

const follow = (page: Page, address: string, handover: Record<string, string>) =>
  page.goto(`${address}/?${linkTo(handover)}`)

const enterPin = async (page: Page, pin: string) => {
  await page.getByTestId('migration-pin').fill(pin)
  await page.getByRole('button', { name: 'Migrate' }).click()
}

journey('An athlete comes over from the former app with the PIN of that app', async ({ address, page }) => {
  const [server, site] = SITE.split('/')
  const password = await registerFormerApp(address)
  const handover = lock({ deviceId: 'old-phone', password, server, settings: {}, site, username: 'maya.thornton' })

  await follow(page, address, {})
  await page.getByText('Wexlo App migration failed. Missing required parameters.').waitFor()
  await follow(page, address, handover)
  await enterPin(page, '1111')
  await page.getByText('Wexlo App migration failed. Please try again.').waitFor()
  await follow(page, address, handover)
  await enterPin(page, PIN)
  const welcome = page.getByRole('dialog', { name: 'Migration complete' })
  await welcome.getByRole('button', { name: 'Close' }).last().click()
  await welcome.waitFor({ state: 'detached' })

  // Somebody who is at work goes on when they want none of it.
  await page.evaluate((link) => {
    // Changing the hash reaches the running app without loading the page anew.
    location.hash = link
  }, linkTo(handover))
  await page.getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'OK' }).click()
  await page.getByRole('tab').first().click()
})
