/*
 * Follows what people find in the lists of the app: groups, their athletes and the entries made so
 * far. The coach's journeys choose athletes and check by the request log whose ids the app uses.
 * The others put faults on single operations, to keep three cases apart on the screen: a list that
 * is empty, one that could not be loaded, and one that may be out of date.
 */
import assert from 'node:assert/strict'

import { loseConnection } from './connection.ts'
import { journey } from './journey.ts'
import { signInAs, signInRemembered } from './signInAs.ts'

journey('a coach goes to a subgroup and opens one form for three of its athletes', async ({ page, requests }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByText('14 People', { exact: true }).waitFor()
  await page.getByRole('button', { name: 'Switch', exact: true }).click()
  await page.getByRole('button', { name: 'Sprint Squad' }).click()
  await page.getByRole('button', { name: 'Load Sprint Squad' }).click()
  await page.getByText('7 People', { exact: true }).first().waitFor()

  for (const name of ['Nora', 'Liam']) await page.getByText(name, { exact: true }).click()
  // Who was chosen before a search stays chosen.
  await page.getByPlaceholder('Search people').fill('maya thornton')
  // The search takes effect with a delay, and its result shows by who has left the list.
  await page.getByText('Nora', { exact: true }).waitFor({ state: 'detached' })
  await page.getByText('Maya', { exact: true }).click()
  // Empties the search and not the choice, as the 3 on the next button shows.
  await page.getByRole('button', { name: 'Clear' }).click()
  await page.getByRole('button', { name: 'Enter data for (3) selected' }).click()
  await page.getByText('Training Session').click()

  await page.getByRole('heading', { name: 'Training Session' }).waitFor()
  const asked = (await requests()).findLast(({ path }) => path.endsWith('/person/getAllCacheFirst'))
  // The ids come in the order of the list, not of the tapping: 14 was tapped before 13.
  assert.deepEqual(asked?.body, { ids: [13, 14, 11] })
})

journey('a coach enters data for one athlete, then for the next', async ({ page, requests }) => {
  await signInAs(page, 'martin.osei')
  for (const [name, weight] of Object.entries({ Liam: '80', Nora: '62' })) {
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await page.getByPlaceholder('Search people').fill(name)
    await page.getByText(name, { exact: true }).click()
    // The 1 in the second round shows that the athlete of the first is no longer chosen.
    await page.getByRole('button', { name: 'Enter data for (1) selected' }).click()
    await page.getByText('Body Measurements').click()
    await page.getByTestId('form.field.Weight (kg)').getByRole('textbox').fill(weight)
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    await page.getByText('Saved!').waitFor({ state: 'detached' })
  }
  const saved = (await requests()).filter(({ path }) => path.includes('/event/save'))
  // One save for each athlete, with the second not under the id of the first.
  assert.deepEqual(
    saved.map(({ body }) => Number(Object(body).event.value.userId)),
    [13, 14],
  )
  // Somebody whom the last search had hidden is back, so the search didn't outlast the entry.
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByText('Maya', { exact: true }).waitFor()
})

journey('a group that the device has never had is said to be missing, and comes with the session', async (there) => {
  const { control, page } = there
  await control('fault', { operation: 'membership/getGroupMembers', status: 503, times: 1 })
  await signInRemembered(page, 'martin.osei')
  // Bound to one screen, because the same message may stand on several that are in the page
  // together.
  const missingOn = (screen: string) => page.getByTestId(screen).getByText('This group could not be loaded.')
  await missingOn('Home').waitFor()
  await loseConnection(page)
  await missingOn('Home').waitFor()
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await missingOn('Select an athlete').waitFor()

  await control('site', { endSessions: true })
  // Both are set while the device is offline. The delay keeps the renewed login going for three
  // seconds, long enough to see the spinner, after which the group has to appear without a tap.
  await control('fault', { operation: 'user/login*', delay: 3000, times: 1 })
  await page.context().setOffline(false)
  await page.getByTestId('loading-spinner').waitFor()
  await page.getByText('14 People', { exact: true }).waitFor()
})

journey('a coach without groups reads so wherever a group would be', async ({ control, page }) => {
  // The request succeeds with an empty list, so this is a coach who has no groups, not one whose
  // groups failed to load. Without times the answer isn't limited to one request.
  await control('fault', { body: { athleteMap: {}, groups: [] }, operation: 'api/v3/group-athletes/current' })
  await signInAs(page, 'martin.osei')
  const noGroupOn = (screen: string) => page.getByTestId(screen).getByText('No group', { exact: true })
  await page.getByRole('button', { name: 'No group, Switch' }).click()
  // There the groups at the top are the way on.
  await page.getByRole('dialog', { name: 'Switch group' }).getByRole('button', { name: 'Swimming' }).first().waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await noGroupOn('Select an athlete').waitFor()
  await page.getByRole('tab', { name: 'Reports' }).click()
  await page.getByRole('button', { name: 'New report' }).click()
  await noGroupOn('Create new report').waitFor()
})

journey('an athlete sees what was entered, and opens it', async ({ page, control }) => {
  await control('fault', { operation: 'event/findSummariesForUser', status: 503, times: 1 })
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Activity' }).click()
  await page.getByText('This list could not be loaded.').waitFor()
  // A failure must not read like an empty list. count() doesn't wait, so it has to follow the
  // message above.
  assert.equal(await page.getByText('No entries').count(), 0)
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.getByText('No entries, tap to add one').waitFor()
  // The list stays when it can't be fetched again.
  await control('fault', { operation: 'event/findSummariesForUser', status: 503, times: 1 })
  await page.getByRole('button', { name: 'Refresh' }).click()
  await page.getByText('This list may not be up to date.').waitFor()
  // The name of the button goes on after the title, hence only its beginning is matched.
  await page
    .getByRole('button', { name: /^Training Session/ })
    .first()
    .click()
  await page.getByTestId('form.field.Session Type').waitFor()
})
