import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { loseConnection, regainConnection } from './connection.ts'
import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { fillSignIn, signInAs } from './signInAs.ts'

const title = (page: Page, text: string) => page.getByRole('heading', { name: text }).waitFor()

journey('a link to a form waits for the sign-in, and opens at once for who is signed in', async (there) => {
  const { control, page } = there
  await page.getByText('Username').waitFor()
  await receiveLink(page, formLink('maya.thornton', 101))
  await signInAs(page, 'maya.thornton')
  await title(page, 'Daily Wellness')
  await receiveLink(page, formLink('maya.thornton', 102))
  await title(page, 'Training Session')

  await control('site', { endSessions: true })
  await receiveLink(page, formLink('maya.thornton', 108))
  const signIn = page.getByRole('button', { name: 'Sign in' })
  await signIn.click()
  await page.getByTestId('password-field').fill('Northside7')
  await signIn.click()
  await title(page, 'Body Measurements')
})

journey('a forged link takes no session to another server', async ({ page, requests }) => {
  await signInAs(page, 'maya.thornton')
  const token = (await requests()).findLast(({ headers }) => headers['session-header'])?.headers['session-header']
  const askedElsewhere = async () => (await requests()).filter(({ host }) => host === 'other.example.com')

  // A provider's page comes back only to somebody who is signing in.
  await receiveLink(page, 'https://login.example.com/oauth/other.example.com/southside?code=x&state=y')
  await receiveLink(page, formLink('maya.thornton', 101))
  await title(page, 'Daily Wellness')
  assert.deepEqual(await askedElsewhere(), [])

  const followForged = async (answer: string) => {
    await receiveLink(page, `kelvora://login?server=other.example.com&site=southside&token=${answer}`)
    const question = page.getByRole('dialog', { name: 'Sign in at other.example.com?' })
    await question.getByRole('button', { name: answer }).click()
    await question.waitFor({ state: 'detached' })
  }
  await followForged('Cancel')
  assert.deepEqual(await askedElsewhere(), [])
  await followForged('Sign in')
  await page.getByText(/^Invalid login link/).waitFor()
  const asked = await askedElsewhere()
  assert.ok(token && asked.length > 0)
  assert.ok(!JSON.stringify(asked).includes(token))
  await page.getByRole('button', { name: 'OK' }).click()
  // Whoever is at work goes on.
  await receiveLink(page, formLink('maya.thornton', 102))
  await title(page, 'Training Session')
})

journey('a link for one user throws out nobody who signs in as another', async ({ page }) => {
  const press = (name: string) => page.getByRole('button', { name }).click()
  const signInRemembered = async (username: string) => {
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await fillSignIn(page, { username })
    await press('Cancel')
    await page.getByRole('tab').first().waitFor()
    await page.reload()
  }
  await signInRemembered('MARTIN.Osei')
  await press('Use another account')
  await signInRemembered('maya.thornton')

  await page.getByText('Continue as maya.thornton').waitFor()
  await receiveLink(page, formLink('martin.osei', 109))
  await press('Continue as maya.thornton')
  await page.getByTestId('password-field').fill('Northside7')
  await press('Sign in')
  await page.getByRole('tab').first().waitFor()
  // As long as it takes a link to open.
  await page.waitForTimeout(1500)
  assert.equal(await page.getByRole('tab').first().isVisible(), true)

  // Whoever is called by another name here is still found.
  await receiveLink(page, formLink('martin.osei', 110))
  await press('Continue as MARTIN.Osei')
})

journey('a link of another saved account leads there, and opens once its user is signed in', async ({ page }) => {
  const press = (name: string) => page.getByRole('button', { name }).click()
  await page.getByRole('checkbox', { name: 'Remember me' }).click()
  await fillSignIn(page, { username: 'maya.thornton' })
  await press('Cancel')
  await page.getByRole('tab').first().waitFor()
  await page.reload()
  await press('Use another account')
  await signInAs(page, 'martin.osei')

  await receiveLink(page, formLink('martin.osei', 109))
  await page.getByRole('radio', { name: 'Yes' }).click()
  await receiveLink(page, formLink('maya.thornton', 102))
  await press('Discard entry')
  await page.getByText('Switching accounts...').waitFor()
  await press('Continue as maya.thornton')
  await page.getByTestId('password-field').fill('Northside7')
  await press('Sign in')
  await title(page, 'Training Session')
})

journey('a link tapped without a connection opens a kept form at once, or says why not', async ({ page }) => {
  const press = (name: string) => page.getByRole('button', { name }).click()
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByText('Offline Use', { exact: true }).click()
  await press('Download all')
  await page.getByText('All events have been downloaded').waitFor()
  await press('Back')
  await loseConnection(page)
  await receiveLink(page, formLink('maya.thornton', 108))
  await title(page, 'Body Measurements')
  await receiveLink(page, entryLink('maya.thornton', 108, 1001))
  await page.getByText('This link could not be opened').waitFor()
  await press('OK')
  await regainConnection(page)
  // As long as it takes a link to open.
  await page.waitForTimeout(3000)
  await title(page, 'Body Measurements')
})

journey(
  'a link shows what it opens, or asks, in front of a table that is filled in, which stays as it is',
  async ({ page }) => {
    await signInAs(page, 'maya.thornton')
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await page.getByText('Strength Session').click()
    await page.getByTestId('form.table-cell.Weight (kg)').first().click()
    const input = page.getByTestId('form.field.Weight (kg)').getByRole('textbox')
    await input.and(page.locator(':focus')).waitFor()
    await page.keyboard.type('62')

    await receiveLink(page, formLink('maya.thornton', 102))
    const back = page.getByRole('button', { name: 'Back' })
    await title(page, 'Training Session')
    await page.getByTestId('form.table').waitFor({ state: 'detached' })
    await back.last().click()
    await input.and(page.locator(':focus')).waitFor()
    await page.keyboard.press('End')
    await page.keyboard.type('.5')

    await receiveLink(page, 'https://login.example.com/settings')
    await page.getByRole('button', { name: 'Cancel' }).click()
    assert.equal(await input.inputValue(), '62.5')
  },
)

journey("a reminder leads back to its form below another one, and asks about yesterday's", async ({ page }) => {
  const weight = inFront(page, 'form.field.Weight (kg)').getByRole('textbox')
  await page.clock.install({ time: Date.now() - 24 * 60 * 60_000 })
  await page.reload()
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await weight.fill('70')
  await receiveLink(page, formLink('maya.thornton', 102))
  await title(page, 'Training Session')
  await receiveLink(page, formLink('maya.thornton', 108))
  assert.equal(await weight.inputValue(), '70')

  await page.clock.setSystemTime(Date.now())
  await receiveLink(page, formLink('maya.thornton', 108))
  await page.getByRole('button', { name: 'Not now' }).click()
  assert.equal(await weight.inputValue(), '')
})
