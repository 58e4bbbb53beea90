/*
 * Enters one form for several athletes at once and checks what is sent for each of them. The
 * journeys choose athletes under Add Data, open a form for all of them, fill in cells of its table
 * and save through the dropdown. What is expected of a save is that it goes out as one call, leads
 * to a wrong cell, names those who were refused, or carries just the athlete who was corrected.
 * Keyboard input goes to whatever has the focus, so the code waits for a focused field before it
 * types.
 */
import assert from 'node:assert/strict'

import { inFront } from './inFront.ts'
import { type Journey, journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

/**
 * The group of this coach has 14 people, and control adds 10 to them.
 */
const ATHLETES = 24

const enterWeights = async ({ page, control, requests }: Journey) => {
  await control('group', { id: 501, athletes: 10 })
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('checkbox').first().click()
  await page.getByRole('button', { name: `Enter data for (${ATHLETES}) selected` }).click()
  await page.getByText('Strength Session').click()

  await page.getByRole('tab', { name: 'Table' }).first().click()
  // The first athlete has a second exercise.
  await page.getByTestId('form.table-cell.Exercise').first().click()
  await page.getByRole('button', { name: 'One row more' }).click()
  await page.getByRole('button', { name: 'Add row/s' }).click()

  await page.getByTestId('form.table-cell.Weight (kg)').first().click()
  // One round more than there are athletes, because the first has two rows. The weights run from
  // 50 to 74: the first athlete gets 50 and 51, the second 52, the last 74.
  for (let line = 0; line <= ATHLETES; line++) {
    if (line > 0) await page.getByRole('button', { name: 'Next row' }).click()
    await page.getByTestId('form.text-field.Weight (kg)').and(page.locator(':focus')).waitFor()
    await page.keyboard.type(String(50 + line))
  }
  await page.getByRole('button', { name: 'Close' }).last().click()
  await page.getByRole('tab', { exact: true, name: 'Exercises' }).click()
  // The heaviest weight is worked out on the screen, before anything is saved: the larger of 50
  // and 51.
  await page.getByRole('gridcell', { name: 'Heaviest Weight, 51' }).waitFor()
  await page.getByTestId('group-entry.dropdown').click()
  await page.getByText('Save', { exact: true }).click()
  await page.getByText('Saved!').waitFor()

  // The path is matched by its beginning, so saves of single entries would be counted as well and
  // break the expected one.
  const saves = (await requests()).filter(({ path }) => path.includes('/event/save'))
  assert.equal(saves.length, 1)
  const sent: { event: { value: { rows: Record<string, Record<string, string>> } } }[] = Object(saves[0]?.body).events
  // Order counts too: the events follow the athletes, from 51 for the first to 51 + 23 = 74 for
  // the last.
  assert.deepEqual(
    sent.map(({ event: { value } }) => Number(value.rows[0]?.['Heaviest Weight'])),
    Array.from({ length: ATHLETES }, (_, athlete) => 51 + athlete),
  )
}

for (const [device, size] of Object.entries({ phone: [390, 844], tablet: [820, 1180] } as const)) {
  journey(`on a ${device}, a coach enters one form for 24 athletes and saves them in one call`, enterWeights, {
    size: [...size],
  })
}

journey('a group entry that is refused leads to the first wrong cell, where it can be typed anew', async ({ page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('checkbox', { name: 'Select all' }).click()
  await page.getByRole('button', { name: /^Enter data for/ }).click()
  await page.getByText('Training Session', { exact: true }).click()
  // Matches only while the field has the focus, so waiting for it also proves that the app has led
  // there.
  const input = page.getByTestId('form.field.Minutes').getByRole('textbox').and(page.locator(':focus'))
  const wrongRows = [5, 3]
  for (const row of wrongRows) {
    await page.getByTestId('form.table-cell.Minutes').nth(row).click()
    await input.waitFor()
    await page.keyboard.type(`-${row}`)
  }
  // The cells were filled in as 5, then 3, but the app has to go by their place in the table: the
  // first save leads to -3, and once that is mended the next leads to -5. Each value names its
  // row, which shows where the focus went.
  for (const row of wrongRows.toReversed()) {
    await page.getByTestId('group-entry.dropdown').click()
    await page.getByText('Save', { exact: true }).click()
    await page.getByText('Save and Close').click()
    await input.waitFor()
    assert.equal(await input.inputValue(), `-${row}`)
    await input.fill('40')
  }
})

journey('a partly refused group entry says whose is missing, and why each of them', async ({ control, page }) => {
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  for (const name of ['Liam Castro', 'Nora Haugen', 'Maya Thornton']) {
    await page.getByRole('checkbox', { name }).click()
  }
  await page.getByRole('button', { name: 'Enter data for (3) selected' }).click()
  await page.getByText('Strength Session').click()
  await page.getByTestId('group-entry.dropdown').click()
  const refuse = (detailMessage: string, times: number) =>
    control('fault', {
      body: { __is_rpc_exception__: true, type: 'SeasonException', value: { detailMessage } },
      operation: 'event/save*',
      times,
    })
  // All together, then the first two, and each of these alone.
  await refuse('The season is over.', 3)
  // Has to be set after the other one, as the refusals are used up in turn. The fourth call, for
  // the second athlete alone, meets this reason; then none is left, and the third athlete is
  // saved.
  await refuse('She is on holiday.', 1)
  await page.getByText('Save', { exact: true }).click()
  await page.getByText(/^Not saved: Liam Castro, Nora Haugen\. All others are saved\.\s/).waitFor()
  await page.getByText(/Liam Castro: The season is over\.\nNora Haugen: She is on holiday\.$/).waitFor()
})

journey(
  'a group entry that is saved stays as it is overnight, and the coach corrects one athlete of it',
  async ({ page, requests }) => {
    const advice = (name: string) => page.getByRole('gridcell', { name: `${name}, Advice` }).filter({ visible: true })
    const write = async (name: string, text: string) => {
      await advice(name).click()
      await page.getByRole('textbox', { name: `${name}, Advice` }).fill(text)
      await page.getByRole('button', { name: 'Close' }).last().click()
    }
    // Returns a pair of start time and advice for each event in the latest call, so the length of
    // the list tells how many athletes were sent.
    const save = async (way: string) => {
      await inFront(page, 'group-entry.dropdown').click()
      await page.getByText('Save', { exact: true }).click()
      await page.getByRole('button', { name: way }).click()
      await page.getByText('Saved!').waitFor()
      await page.getByText('Saved!').waitFor({ state: 'detached' })
      const { body } = (await requests()).findLast(({ path }) => path.endsWith('/event/saveAll'))!
      const sent: { event: { value: Record<string, unknown> & { rows: Record<string, string>[] } } }[] =
        Object(body).events
      return sent.map(({ event: { value } }) => [Number(value['startTime']), value.rows[0]?.['Advice']])
    }
    const evening = new Date()
    evening.setHours(21, 0, 0, 0)
    // The clock is replaced before the page loads again, so that the app starts with it. Full
    // seconds make the evening a value that the start time can be compared with exactly.
    await page.clock.install({ time: evening })
    await page.reload()
    await signInAs(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Add Data' }).click()
    for (const name of ['Liam Castro', 'Nora Haugen']) await page.getByRole('checkbox', { name }).click()
    await page.getByRole('button', { name: 'Enter data for (2) selected' }).click()
    await page.getByText('Coach Assessment').click()
    await write('Liam Castro', 'Rest.')
    await write('Nora Haugen', 'Keep going.')
    await save('Save and assess the next athlete')

    // Ten hours from nine in the evening lead past midnight, into another day.
    await page.clock.fastForward('10:00:00')
    // Saving went on to a next entry; this leads back to the one that was saved.
    await page.getByRole('button', { name: 'Back' }).last().click()
    await advice('Nora Haugen').getByText('Keep going.').waitFor()
    await write('Liam Castro', 'Rest, and sleep.')
    // A single pair: the other athlete is not sent again, and the start is still that of the
    // evening, not of the morning on which it was corrected.
    assert.deepEqual(await save('Update and Close'), [[Number(evening), 'Rest, and sleep.']])
  },
  { size: [1024, 768] },
)
