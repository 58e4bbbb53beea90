/*
 * Rewrites what the app keeps in `localStorage` into an older shape, reloads the page, and checks
 * that the app copes with it. One journey does this to an entry that waits to be sent, the other
 * to a signed-out account. The rewriting has to come after the app has written its records and
 * before the reload that reads them. The recorded requests then tell whether something was sent a
 * second time.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { loseConnection } from './connection.ts'
import { eventually } from './eventually.ts'
import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { enterPin, signInRemembered } from './signInAs.ts'

const SAVE = 'event/saveIEvent'
const MEASUREMENTS = 108

/** Makes of what the app has kept here what the version before would have: without any notes, and all in one record. */
const turnBack = (page: Page) =>
  page.evaluate(() => {
    localStorage.removeItem('default/accountOwners')
    const names = Object.keys(localStorage)
    const record = names.find((name) => /^kelvora\d+\/settings$/.test(name))!
    const settings = JSON.parse(localStorage.getItem(record)!)
    // Keyed by id, so an entry found both in the queue and in a record of its own is kept once, in
    // the form of its own record. Without a queue the map starts empty.
    const entries = new Map(settings.offlineQueue?.map((entry: { id: number }) => [entry.id, entry]))
    for (const name of names.filter((known) => /^kelvora\d+\/entry/.test(known))) {
      const entry = JSON.parse(localStorage.getItem(name)!)
      // A record that holds null adds nothing to the queue, but is removed like the others.
      if (entry) entries.set(entry.id, entry)
      localStorage.removeItem(name)
    }
    const offlineQueue = Array.from(entries.values(), (entry) => {
      // The two marks are taken off each entry, so after the reload nothing stored here says that
      // it may have arrived already.
      const { unproven: _, arrived: __, ...former } = Object(entry)
      return { ...former, error: 'saveError', rawFormSchema: JSON.parse(former.formSchema) }
    })
    localStorage.setItem(record, JSON.stringify({ ...settings, offlineQueue }))
    // The journey expects 1, which shows that the entry was still waiting when the storage was
    // rewritten.
    return offlineQueue.length
  })

journey(
  'on the morning after the update the PIN opens what was left, and what had arrived is not there twice',
  async (there) => {
    const { control, page, requests } = there
    await signInRemembered(page, 'maya.thornton')
    await receiveLink(page, formLink('maya.thornton', MEASUREMENTS))
    // The form has to be loaded while there is still a connection. After that it is filled in and
    // saved offline.
    await page.getByTestId('form.field.Weight (kg)').waitFor()
    await loseConnection(page)
    await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill('70')
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    // The server gets the entry, and the app never hears of it.
    await control('fault', { drop: 'reply', operation: SAVE })
    await page.context().setOffline(false)
    const savings = async () => (await requests()).filter(({ path }) => path.endsWith(SAVE)).length
    // Waits until the save has reached the server. Rewriting the storage earlier would test an
    // entry that had never arrived.
    await eventually(async () => assert.ok((await savings()) > 0))
    assert.equal(await turnBack(page), 1)

    await page.reload()
    // Zero times lifts the fault, so that from here on the server's answers get through.
    await control('fault', { operation: SAVE, times: 0 })
    await page.getByRole('button', { name: 'Continue as maya.thornton' }).click()
    await enterPin(page)
    await page.getByRole('tab', { name: 'Settings' }).click()
    await page.getByText('Offline Use', { exact: true }).click()
    // Home, which lies behind, says so, too.
    await page.getByText('View Uploads', { exact: true }).filter({ visible: true }).click()
    await page.getByText(/^Synced/).waitFor()
    // The count is still the one from before the reload: the app has found the entry on the server
    // and has not sent it again.
    assert.equal(await savings(), 1)
  },
)

/** What a sign-out in the version before left of an account with a PIN: the PIN itself went, and with it all that guarded it. */
const signOutAsBefore = (page: Page) =>
  page.evaluate(() => {
    const name = Object.keys(localStorage).find((known) => known.startsWith('credentials/'))!
    const entry = JSON.parse(localStorage.getItem(name)!)
    // `username` is itself JSON kept as a text inside the JSON record, so it is parsed separately
    // here and turned back into a text before the record is written.
    const { passwordRequired: _, ...fields } = JSON.parse(entry.username)
    const username = JSON.stringify({ ...fields, persistentToken: '', pinCode: '', sessionToken: '' })
    localStorage.setItem(name, JSON.stringify({ ...entry, username }))
    const accounts = JSON.parse(localStorage.getItem('default/accounts')!)
    // No account stays active, as after a sign-out.
    for (const account of accounts) account.active = false
    localStorage.setItem('default/accounts', JSON.stringify(accounts))
  })

journey('whoever had signed out before the update gives the password, with a connection or without', async (there) => {
  const { page, requests } = there
  await signInRemembered(page, 'maya.thornton')
  await page.reload()
  // Whoever is at work would write over it.
  await page.getByRole('button', { name: 'Continue as maya.thornton' }).waitFor()
  await signOutAsBefore(page)
  await page.reload()
  // Counts the sign-ins that reached the server. The one at the start of the journey is the first.
  const signIns = async () => (await requests()).filter(({ path }) => path.endsWith('user/loginUser')).length
  await page.getByRole('button', { name: 'Sign in: maya.thornton' }).click()
  // The tap leads to an empty password field, not to the PIN.
  assert.equal(await page.getByTestId('password-field').inputValue(), '')

  await page.reload()
  await loseConnection(page)
  await page.getByRole('button', { name: 'Continue as maya.thornton' }).click()
  assert.equal(await page.getByTestId('password-field').inputValue(), '')
  // Still the one from the start: neither tap on the account has signed anybody in by itself.
  assert.equal(await signIns(), 1)
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByTestId('submit-button').click()
  // The tabs appear although the connection is lost, so the password must have been checked on the
  // device.
  await page.getByRole('tab').first().waitFor()
})
