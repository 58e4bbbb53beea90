/*
 * Follows a coach through the dashboards: searching and opening one, reaching one by link, and
 * coming back from an ended session, a failed load or a form. A dashboard's content is in an
 * iframe titled Page, so seeing the Maya Thornton button in there proves that it has loaded, not
 * just that its screen is open. Session ends and faults are set once the list is open, so that
 * opening the dashboard meets them.
 */
import { journey } from './journey.ts'
import { formLink, receiveLink } from './receiveLink.ts'
import { scrollDown } from './scrollDown.ts'
import { signInAs } from './signInAs.ts'
import { whenChecked } from './whenChecked.ts'

journey('a coach finds a dashboard and opens the entry behind a score', async ({ page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Dashboards' }).click()
  await page.getByPlaceholder('Search all dashboards').fill('monitoring')
  // Once the other dashboard is gone, the search has taken effect, and the next press is made on
  // the filtered list.
  await page.getByText('Medal Table').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Squad Readiness', exact: true }).click()

  const dashboard = page.frameLocator('iframe[title="Page"]')
  await dashboard.getByRole('button', { name: 'Maya Thornton' }).click()
  await page.getByTestId('form.field.Sleep Quality').waitFor()
  // Screens that lie behind stay in the document with their own Back buttons. The last one belongs
  // to the screen in front.
  await page.getByRole('button', { name: 'Back' }).last().click()
  await dashboard.getByRole('button', { name: 'Maya Thornton' }).waitFor()

  // The link arrives while Squad Readiness is still open, so it has to bring another dashboard to
  // the front.
  await receiveLink(page, 'https://login.example.com/dashboards/403')
  await page.getByRole('heading', { name: 'Medal Table' }).waitFor()
})

journey('a dashboard that opens after the session has ended leads to the sign-in and back', async (there) => {
  const { control, page } = there
  await signInAs(page, 'martin.osei')
  await whenChecked(there)
  await page.getByRole('tab', { name: 'Dashboards' }).click()
  await control('site', { endSessions: true })
  await page.getByRole('button', { name: 'Squad Readiness', exact: true }).click()
  await page.getByRole('button', { name: 'Sign in' }).click()
  // Only the password is filled in: the journey relies on the username and the site still being
  // known.
  await page.getByTestId('password-field').fill('Northside7')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.frameLocator('iframe[title="Page"]').getByRole('button', { name: 'Maya Thornton' }).waitFor()
})

journey('a dashboard that the server can not deliver can be tried again', async ({ control, page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Dashboards' }).click()
  await control('fault', { operation: 'dashboard', status: 503, times: 1 })
  await page.getByRole('button', { name: 'Squad Readiness', exact: true }).click()
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.frameLocator('iframe[title="Page"]').getByRole('button', { name: 'Maya Thornton' }).waitFor()
})

journey(
  'a dashboard that a form leads to leads back to the form, also where another one led to the form',
  async ({ page }) => {
    await signInAs(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Dashboards' }).click()
    // This puts a dashboard below the form. The one opened from the form then lies two levels up,
    // and its Back must stop at the form instead of going on to Medal Table.
    await page.getByRole('button', { name: 'Medal Table', exact: true }).click()
    await page.getByRole('heading', { name: 'Medal Table' }).waitFor()

    await receiveLink(page, formLink('martin.osei', 104))
    const way = page.getByRole('button', { name: 'View dashboard' })
    await scrollDown(page.getByTestId('form.field.Injury'), way)
    await way.click()
    await page.getByRole('heading', { name: 'Squad Readiness' }).waitFor()
    await page.getByRole('button', { name: 'Back' }).last().click()
    await way.waitFor()
  },
)
