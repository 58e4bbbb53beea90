import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

const SQUAD = Array.from({ length: 14 }, (_, athlete) => athlete)

/** What a coach writes down of a morning: by table, in the order of the form, and by column for each athlete. */
const MORNING: readonly Readonly<Record<string, (athlete: number) => number | string>>[] = [
  {
    Sets: (athlete) => 3 + (athlete % 3),
    Reps: (athlete) => 5 + (athlete % 4),
    'Weight (kg)': (athlete) => 50 + athlete,
  },
  { 'Set 5 (kg)': (athlete) => 90 + athlete },
  { 'Warm-up Exercise': (athlete) => `Lunges ${athlete + 1}` },
]

/** To the last columns, with a finger on the headings: on a cell it could rest for a moment, and open a menu. */
const swipeToTheEnd = async (page: Page) => {
  const headings = await page.getByRole('columnheader').last().boundingBox()
  assert.ok(headings)
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove', x: number) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: headings.y + 10 }] })
  await touch('touchStart', 380)
  for (let x = 360; x > 0; x -= 20) await touch('touchMove', x)
  await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

journey(
  "a coach enters a squad's morning on a phone by touch alone, and every value stands where it was typed",
  async ({ page, requests }) => {
    await signInAs(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Add Data' }).tap()
    await page.getByRole('checkbox', { name: 'Select all' }).tap()
    await page.getByRole('button', { name: `Enter data for (${SQUAD.length}) selected` }).tap()
    await page.getByText('Strength Session').tap()

    const grid = page.getByTestId('form.group-table')
    for (const [table, columns] of MORNING.entries()) {
      const tab = page.getByRole('tab', { name: 'Table' }).nth(table)
      await tab.tap()
      await tab.and(page.getByRole('tab', { selected: true })).waitFor()
      await swipeToTheEnd(page)
      for (const [name, valueOf] of Object.entries(columns)) {
        // As much as the input has to say: a group entry asks for no answer.
        const input = page.getByTestId(`form.field.${name}`).getByRole('textbox', { name, exact: true })
        for (const athlete of SQUAD) {
          await grid.getByTestId(`form.table-cell.${name}`).nth(athlete).tap()
          await input.and(page.locator(':focus')).waitFor()
          await page.keyboard.type(String(valueOf(athlete)))
        }
      }
      // In the last column, too, it shows whose line it is.
      const name = await grid.getByText('Zoë van der Berg').boundingBox()
      assert.ok(name && name.x >= 0)
    }
    await page.getByRole('button', { name: 'Options for this entry' }).tap()
    await page.getByText('Save', { exact: true }).tap()
    await page.getByText('Saved!').waitFor()

    const saved = (await requests()).filter(({ path }) => path.includes('/event/save'))
    assert.equal(saved.length, 1)
    const events: { event: { value: { rows: Record<string, string>[] } } }[] = Object(saved[0]?.body).events
    const morning = SQUAD.map((athlete) =>
      MORNING.flatMap((columns) => Object.entries(columns).map(([name, valueOf]) => [name, valueOf(athlete)] as const)),
    )
    const sent = morning.map((values, athlete) =>
      values.map(([name, value]) => {
        const text = events[athlete]?.event.value.rows[0]?.[name]
        return [name, typeof value === 'number' ? Number(text) : text]
      }),
    )
    assert.deepEqual(sent, morning)
    assert.deepEqual(
      events.map(({ event: { value } }) => Number(value.rows[0]?.['Total Volume'])),
      SQUAD.map((athlete) => (3 + (athlete % 3)) * (5 + (athlete % 4)) * (50 + athlete)),
    )
  },
  { hasTouch: true },
)
