import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { field } from '../../site/data/formBuilder.ts'
import { sites } from '../../site/data/sites.ts'
import { loseConnection, regainConnection } from './connection.ts'
import { eventually } from './eventually.ts'
import { journey, type Journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { enterPin, fillSignIn, signInAs, signInRemembered } from './signInAs.ts'

const SAVE = 'event/saveIEvent'
const FORM = 'Body Measurements'

const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true })

const openOfflineUse = async (page: Page) => {
  await page.getByRole('tab', { name: 'Settings' }).click()
  await shown(page, 'Offline Use').click()
}

const openUploads = async (page: Page) => {
  await openOfflineUse(page)
  await shown(page, 'View Uploads').click()
}

const signInPrepared = async (page: Page, username = 'maya.thornton') => {
  await signInRemembered(page, username)
  await openOfflineUse(page)
  await page.getByRole('button', { name: 'Download all' }).click()
  await shown(page, 'Downloaded').waitFor()
  await shown(page, 'Available to download').waitFor({ state: 'detached' })
  await shown(page, 'All events have been downloaded').waitFor()
  await page.getByRole('button', { name: 'Back' }).click()
}

const save = async (page: Page, weight: string) => {
  await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill(weight)
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  await page.getByText('Saved!').waitFor({ state: 'detached' })
}

const enter = async (page: Page, weight: string) => {
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await shown(page, FORM).click()
  await save(page, weight)
}

/** What the site was sent and took, whether or not its answer arrived. */
const takenWeights = async ({ requests }: Pick<Journey, 'requests'>) =>
  (await requests())
    .filter(({ path, status }) => path.endsWith(SAVE) && status !== 503)
    .map(({ body }) => Object(body).event.value.rows[0]['Weight (kg)'])
    .map(Number)

const whenSent = async (there: Pick<Journey, 'page' | 'requests'>, count: number) => {
  for (let tries = 0; (await takenWeights(there)).length < count && tries < 300; tries++) {
    await there.page.waitForTimeout(100)
  }
}

journey('what is entered without a connection arrives once, however bad the line is then', async (there) => {
  const { control, page } = there
  await signInPrepared(page)
  await loseConnection(page)
  await enter(page, '70')
  await enter(page, '71')
  await openUploads(page)
  await shown(page, FORM).last().click()
  await save(page, '70.5')

  await page.context().setOffline(false)
  await page.reload()
  await page.getByRole('button', { name: 'Continue as maya.thornton' }).waitFor()
  await page.context().setOffline(true)
  await page.getByText('No internet').waitFor()
  await page.getByRole('button', { name: 'Continue as maya.thornton' }).click()
  await enterPin(page)
  await openUploads(page)
  assert.equal(await shown(page, FORM).count(), 2)
  assert.deepEqual(await takenWeights(there), [])

  await control('fault', { operation: SAVE, drop: 'reply', times: 1 })
  await control('fault', { operation: SAVE, status: 503, times: 1 })
  await page.context().setOffline(false)
  await page
    .getByText(/^Synced/)
    .nth(1)
    .waitFor()
  assert.deepEqual(
    (await takenWeights(there)).toSorted((first, second) => first - second),
    [70.5, 71],
  )
})

journey('on a network that leads nowhere, forms open and are saved as without one, and arrive once', async (there) => {
  const { control, page } = there
  await signInPrepared(page)
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await control('fault', { drop: true, operation: '*' })
  await shown(page, FORM).click()
  await page.getByRole('button', { name: 'Try again' }).click()
  await shown(page, 'Offline').waitFor()
  await save(page, '70')
  await control('fault', { operation: '*', times: 0 })
  await regainConnection(page)
  await eventually(async () => assert.deepEqual(await takenWeights(there), [70]))
})

journey('while what has waited is sent, Activity asks one question at a time', async (there) => {
  const { control, page, requests } = there
  await signInPrepared(page)
  await loseConnection(page)
  const weights = ['70', '71', '72']
  for (const weight of weights) await enter(page, weight)
  await page.getByRole('tab', { name: 'Activity' }).click()
  const questions = async () => (await requests()).filter(({ path }) => path.endsWith('findSummariesForUser')).length
  const before = await questions()
  await control('fault', { operation: 'event/findSummariesForUser', delay: 3000, times: 1 })
  await regainConnection(page)
  await whenSent(there, weights.length)
  assert.equal(await questions(), before + 1)
  // What has arrived during the first one is asked for behind it.
  await eventually(async () => assert.equal(await questions(), before + 2))
})

journey("a coach's Home says what waits here, and a kiosk's leads nobody there", async ({ page }) => {
  await signInPrepared(page, 'martin.osei')
  await loseConnection(page)
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await shown(page, 'Maya').click()
  await page.getByRole('button', { name: 'Enter data for (1) selected' }).click()
  await shown(page, FORM).click()
  await save(page, '70')
  await shown(page, '1 upload pending').click()
  await shown(page, FORM).waitFor()
  await page.getByRole('button', { name: 'Back' }).click()

  await page.getByRole('tab', { name: 'Settings' }).click()
  await shown(page, 'Kiosk').click()
  await page.getByRole('switch').click()
  await page.getByRole('button', { name: 'Back' }).click()
  await page.getByRole('tab', { name: 'Home' }).click()
  await shown(page, 'Kiosk mode active').waitFor()
  assert.equal(await shown(page, 'View Uploads').count(), 0)
})

/** As an administrator might rename a field. */
const renameField = async (control: Journey['control'], before: string, after: string) => {
  const [northside] = sites
  const form = northside?.forms.find(({ schema }) => schema.name === FORM)
  assert.ok(form)
  const sections = JSON.stringify(form.schema.children[0].children).replaceAll(before, after)
  await control('form', { id: form.schema.id, sections: JSON.parse(sections) })
}

journey('an entry whose form has changed meanwhile can be opened, corrected and sent', async (there) => {
  const { control, page } = there
  await signInPrepared(page)
  await loseConnection(page)
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await shown(page, FORM).click()
  await page.getByTestId('form.field.Max. Squat [kg]').getByRole('textbox').fill('120')
  await save(page, '70')
  await renameField(control, 'Max. Squat [kg]', 'Squat (kg)')
  await page.context().setOffline(false)

  await shown(page, 'An entry could not be sent').waitFor()
  await page.getByRole('button', { name: 'View Uploads', exact: true }).click()
  await page.getByText(/^Entered .*\nError uploading/).click()
  await page.getByRole('button', { name: 'Open entry' }).click()
  await shown(page, 'Max. Squat [kg]: 120').waitFor()
  await page.getByTestId('form.field.Squat (kg)').getByRole('textbox').fill('120')
  await save(page, '70.5')
  await whenSent(there, 1)
  assert.deepEqual(await takenWeights(there), [70.5])
})

journey(
  'an entry that waits here for its user is open to them, also when its form has locked meanwhile',
  async (there) => {
    const { control, page, requests } = there
    const at = (time: string) => page.clock.setSystemTime(new Date(`${new Date().toDateString()} ${time}`))
    await page.clock.install()
    await signInPrepared(page)
    await loseConnection(page)
    await at('19:30')
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await shown(page, 'Attendance').click()
    await page.getByRole('radio', { name: 'On time' }).click()
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()

    await control('form', { id: 111, newField: field('Single Line Text', 'Seen By', { required: true }) })
    await at('20:30')
    await page.context().setOffline(false)
    await shown(page, 'An entry could not be sent').waitFor()
    await page.getByRole('button', { name: 'View Uploads', exact: true }).click()
    await page.getByText(/^Entered .*\nError uploading/).click()
    await page.getByRole('button', { name: 'Open entry' }).click()
    await page.getByTestId('form.field.Seen By').getByRole('textbox').fill('Martin')
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    await eventually(async () => {
      const sent = (await requests()).findLast(({ path }) => path.endsWith(SAVE))
      assert.equal(Object(sent?.body).event.value.rows[0]['Seen By'], 'Martin')
    })
  },
)

journey('while the server lets nobody in again, forms are filled in and what was saved is found', async (there) => {
  const { control, page } = there
  await signInPrepared(page)
  await loseConnection(page)
  await control('site', { endSessions: true })
  await control('fault', { operation: 'user/login*', status: 503 })
  await page.context().setOffline(false)
  await shown(page, 'Not signed in to the server. Sign in').first().waitFor()
  await page.getByRole('tab', { name: 'Home' }).click()
  await shown(page, 'Daily Wellness').waitFor()
  await enter(page, '70')
  // Home says it, too.
  await shown(page, '1 upload pending').last().click()
  await shown(page, FORM).waitFor()
  assert.deepEqual(await takenWeights(there), [])

  await page.getByRole('button', { name: 'Back' }).click()
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByRole('button', { name: /^Maya Thornton/ }).click()
  await shown(page, 'Sign out').click()
  await shown(page, 'An entry has not been sent yet').waitFor()
  await page.getByRole('button', { name: 'Cancel' }).click()

  await control('fault', { operation: 'user/login*', times: 0 })
  await whenSent(there, 1)
  assert.deepEqual(await takenWeights(there), [70])
})

journey("another account's sign-in sends nothing that isn't its own", async (there) => {
  const { page } = there
  await signInPrepared(page)
  await loseConnection(page)
  await enter(page, '70')
  await page.context().setOffline(false)
  await page.reload()
  await page.getByRole('button', { name: 'Use another account' }).click()
  await fillSignIn(page, { username: 'lena.hoffmann' })
  await page.getByRole('tab').first().waitFor()
  await page.waitForTimeout(3000)
  assert.deepEqual(await takenWeights(there), [])

  await page.reload()
  await page.getByRole('button', { name: 'Login with new account' }).click()
  await fillSignIn(page, { username: 'maya.thornton' })
  await whenSent(there, 1)
  const request = (await there.requests()).find(({ path }) => path.endsWith(SAVE))
  assert.equal(Object(request?.body).event.value.userId, '11')
  assert.deepEqual(await takenWeights(there), [70])
})

journey('a user name that was passed on opens nothing of whoever had it before', async (there) => {
  const { control, page } = there
  await signInPrepared(page)
  await loseConnection(page)
  await enter(page, '70')
  await control('person', { id: 11, username: 'maya.berg' })
  await control('person', { id: 31, username: 'maya.thornton' })
  await control('site', { endSessions: true })
  await page.context().setOffline(false)
  await page.reload()
  await page.getByRole('button', { name: 'Continue as maya.thornton' }).click()
  await enterPin(page)
  await page.getByText('The username or password has become invalid.').waitFor()
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByTestId('submit-button').click()
  // Nothing guards the new account yet.
  await page.getByRole('button', { name: 'Cancel' }).click()
  await openUploads(page)
  await shown(page, 'You’re all clear! There are no pending uploads.').waitFor()
  assert.deepEqual(await takenWeights(there), [])

  await page.reload()
  await page.getByRole('button', { name: 'Use another account' }).click()
  await fillSignIn(page, { username: 'maya.berg' })
  await whenSent(there, 1)
  assert.deepEqual(await takenWeights(there), [70])
})

journey('recent activity shows what waited for the connection as soon as it is sent', async ({ control, page }) => {
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 108))
  await page.getByTestId('form.field.Weight (kg)').waitFor()
  await loseConnection(page)
  await save(page, '70')
  // The list comes before the entry is sent.
  await control('fault', { operation: SAVE, delay: 3000, times: 1 })
  await page.context().setOffline(false)
  await shown(page, 'No entries, tap to add one').waitFor()
  await shown(page, 'No entries, tap to add one').waitFor({ state: 'detached' })
})
