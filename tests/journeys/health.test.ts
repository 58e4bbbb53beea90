/*
 * Walks through one health sync from the permission switches to the requests that reach the site.
 * The first reply to a save is dropped on purpose, so the first sync ends with an error, the
 * second has to finish the work, and a third has to send nothing. The proof lies in the request
 * log: all three syncs share it, and what is counted there is what the app really sent.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { journey, type Journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true })

/** Before the first one that brings everything, people are asked. */
const sync = async (page: Page, isFirst: boolean) => {
  // Listening starts before the click, as a request that leaves at once would otherwise be missed.
  // Waiting for it also matters for the progress bar: a bar that has not appeared yet already
  // counts as detached.
  const begins = page.waitForRequest(/getEventsForUsersOnFormInTimeRange/)
  await shown(page, 'Sync now').click()
  if (isFirst) await page.getByText('Allow', { exact: true }).click()
  await begins
  // Some 300 answers, one after the other.
  await page.getByRole('progressbar').waitFor({ state: 'detached', timeout: 2 * 60_000 })
}

const savedEntries = async ({ requests }: Pick<Journey, 'requests'>) =>
  (await requests())
    .filter(({ path }) => path.endsWith('/event/saveIEvent'))
    .map(({ body }) => Object(body).event.value)

/**
 * An entry without an identity of its own goes out with -1. Number() accepts the id as text too,
 * so "-1" counts as new.
 */
const isNew = ({ id }: { id: unknown }) => Number(id) === -1

journey(
  '90 days of health data arrive, each entry once, also when an answer is lost on the way',
  async (there) => {
    const { control, page } = there
    await signInAs(page, 'maya.thornton')
    await page.getByRole('tab', { name: 'Settings' }).click()
    await shown(page, 'Connected Apps').click()
    await shown(page, 'Apple Health').click()
    await shown(page, 'Review Permissions').click()
    await shown(page, 'Synchronised data points').click()
    for (const name of ['Activity', 'Mindfulness Summary']) {
      await page.getByRole('switch', { exact: true, name }).click()
      await page.getByRole('switch', { checked: true, exact: true, name }).waitFor()
    }
    await page.getByRole('button', { name: 'Back' }).last().click()

    // The reply is lost, not the request: the log keeps this save although the app sees a failure.
    // That makes it the one entry that a careless second sync would add twice.
    await control('fault', { drop: 'reply', operation: 'event/saveIEvent', times: 1 })
    await sync(page, true)
    await shown(page, 'Activity: The server did not respond.').waitFor()
    await shown(page, 'Some data has not been synced').waitFor()
    await sync(page, true)
    await page.getByText(/^\d+ \w+ \d{4}, \d\d:\d\d$/).waitFor()

    const saved = await savedEntries(there)
    // The UUID tells entries apart, and the start time stands in where a row has none. With the
    // keys a, b, b the set holds 2 against a length of 3, and the next check fails.
    const added = saved.filter(isNew).map(({ rows, startTime }) => rows[0]['HealthKit UUID'] ?? startTime)
    assert.equal(new Set(added).size, added.length)
    // An empty log would pass the check for duplicates, 0 being equal to 0. This asks for at least
    // 132 new entries.
    assert.ok(added.length > 91 + 40, `${added.length} entries`)
    // What the site has already is not sent again.
    await sync(page, false)
    assert.equal((await savedEntries(there)).length, saved.length)
  },
  { minutes: 5 },
)
