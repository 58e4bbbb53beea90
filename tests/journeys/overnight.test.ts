import assert from 'node:assert/strict'

import { format } from 'date-fns'
import type { Page } from 'playwright-core'

import { eventually } from './eventually.ts'
import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

/** Begins anew at nine in the evening of yesterday, since the site lives today. */
const waitForEvening = async (page: Page) => {
  const evening = new Date(Date.now() - 86_400_000)
  evening.setHours(21, 0, 0, 0)
  await page.clock.install({ time: evening })
  await page.reload()
}

const sleep = (page: Page) => page.clock.fastForward('12:00:00')

journey('an athlete who left Activity open in the evening finds the new day in the morning', async ({ page }) => {
  const today = (date: Date) => page.getByRole('heading', { name: `Today, ${format(date, 'EEEE')}` })
  await waitForEvening(page)
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Activity' }).click()
  await today(new Date(Date.now() - 86_400_000)).waitFor()
  await sleep(page)
  await today(new Date()).waitFor()
})

journey(
  'a dashboard and a report that stood open over the night are those of the morning',
  async ({ control, page }) => {
    await waitForEvening(page)
    await signInAs(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Dashboards' }).click()
    await page.getByRole('button', { name: 'Squad Readiness', exact: true }).click()
    const score = page.frameLocator('iframe[title="Page"]').getByRole('button', { name: 'Maya Thornton' })
    const entryOfMaya = async () => Number(JSON.parse((await score.getAttribute('data-entry')) ?? '{}').eventID)
    const deleted = await entryOfMaya()
    await control('deleted-entry', { id: deleted })
    await sleep(page)
    await eventually(async () => assert.notEqual(await entryOfMaya(), deleted))
    const next = await entryOfMaya()

    await page.getByRole('button', { name: 'Back' }).click()
    await page.getByRole('tab', { name: 'Reports' }).click()
    await page.getByRole('button', { name: 'Who is sore this week?' }).click()
    await page.getByRole('gridcell', { name: 'About', exact: false }).first().waitFor()
    const rowCount = async () => Number(await page.getByRole('grid').last().getAttribute('aria-rowcount'))
    const rows = await rowCount()
    await control('deleted-entry', { id: next })
    // Whoever wakes up without a connection gets it with the next one.
    await page.context().setOffline(true)
    await page.getByText('Offline', { exact: true }).filter({ visible: true }).waitFor()
    await sleep(page)
    await page.context().setOffline(false)
    await eventually(async () => assert.equal(await rowCount(), rows - 1))
  },
)
