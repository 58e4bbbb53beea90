/*
 * Takes one athlete through refusing, allowing and disabling a vendor connection, with a server
 * failure at the authorisation page and another at the save. The vendor's pages stand in an
 * iframe, so the portal locator acts inside it, while the outcome is read from the app's own page
 * around it. Both faults are set just before the press that has to meet them.
 */
import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

journey(
  'an athlete refuses to connect an app, then connects it, and disconnects it again',
  async ({ control, page }) => {
    const portal = page.frameLocator('[data-testid="connected-app-page"] iframe')
    const setUp = page.getByTestId('connectedAppSetupButton').filter({ visible: true })
    const openVendor = () => page.getByRole('button', { name: 'Garmin Connect' }).click()

    await signInAs(page, 'maya.thornton')
    await page.getByRole('tab', { name: 'Settings' }).click()
    await page.getByRole('button', { name: /^Connected Apps/ }).click()
    await openVendor()
    await control('fault', { body: '', operation: 'connect.example.com/Home/Authorise', status: 500, times: 1 })
    await setUp.click()
    // The fault was good for one request, so this second load gets the page with its Refuse
    // button.
    await page.getByRole('button', { name: 'Refresh' }).click()
    await portal.getByRole('button', { name: 'Refuse' }).click()
    await page.getByText('Garmin Connect auth request failed.').waitFor()
    await setUp.waitFor()

    // The portal still is one step back.
    await page.getByRole('button', { name: 'Back' }).click()
    await portal.getByRole('link', { name: 'Ask again' }).click()
    await portal.getByRole('button', { name: 'Allow' }).click()
    await page.getByText('Garmin Connect auth request successful.').waitFor()
    await page.getByRole('switch', { checked: true, name: 'Enable Garmin Connect' }).waitFor()
    await page.getByRole('button', { name: 'Back' }).click()

    await openVendor()
    await page.getByRole('switch', { checked: true, name: 'Enable Garmin Connect' }).click()
    // Set after the switch was pressed, this meets the first Disable. The second press finds the
    // fault used up and leads back to the set-up button.
    await control('fault', { operation: 'profile/save', status: 500, times: 1 })
    await page.getByRole('button', { name: 'Disable' }).click()
    await page.getByText('The server did not respond as expected.').waitFor()
    await page.getByRole('button', { name: 'Disable' }).click()
    await setUp.waitFor()
  },
)
