import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

const NORTHSIDE = 'https://demo.example.com/northside'

/** As if the person had tapped a link in an e-mail. */
const receive = (page: Page, link: string) =>
  page.evaluate((address) => {
    location.hash = `link=${encodeURIComponent(address)}`
  }, link)

const formLink = (user: string, id: number) => `kelvora://open?user=${user}&site=${NORTHSIDE}&module=form&id=${id}`

const title = (page: Page, text: string) => page.getByRole('heading', { name: text }).waitFor()

journey('a link to a form waits for the sign-in, and opens at once for who is signed in', async ({ page }) => {
  await page.getByText('Username').waitFor()
  await receive(page, formLink('maya.thornton', 101))
  await signInAs(page, 'maya.thornton')
  await title(page, 'Daily Wellness')
  await receive(page, formLink('maya.thornton', 102))
  await title(page, 'Training Session')
})

journey('a forged link takes no session to another server', async ({ page, requests }) => {
  await signInAs(page, 'maya.thornton')
  const token = (await requests()).findLast(({ headers }) => headers['session-header'])?.headers['session-header']
  const askedElsewhere = async () => (await requests()).filter(({ host }) => host === 'other.example.com')

  // A provider's page comes back only to somebody who is signing in.
  await receive(page, 'https://login.example.com/oauth/other.example.com/southside?code=x&state=y')
  await receive(page, formLink('maya.thornton', 101))
  await title(page, 'Daily Wellness')
  assert.deepEqual(await askedElsewhere(), [])

  await receive(page, 'kelvora://login?server=other.example.com&site=southside&token=forged')
  await page.getByText(/link is not valid|invalid/i).waitFor()
  const asked = await askedElsewhere()
  assert.ok(token && asked.length > 0)
  assert.ok(!JSON.stringify(asked).includes(token))
  await page.locator('input[value="Northside Performance Centre"]').waitFor()
})
