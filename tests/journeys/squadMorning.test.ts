/*
 * Enters data for a whole squad by touch, on screens of phone and tablet size, and compares what
 * reaches the server with what was typed. The first journey fills three tables from `MORNING`,
 * saves them, then corrects five weights from a report. The others overwrite body weights and
 * write comments of two lines. `savedEntries` reads the saves back from the request log and
 * `typedIn` brings them into the order of `COLUMNS`, so both sides can be compared as lists.
 * Before typing, the walks wait until the right field has the focus, because the keyboard writes
 * wherever that is.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { eventually } from './eventually.ts'
import { isInSight } from './isInSight.ts'
import { type Journey, journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

/**
 * Positions 0 to 13, which serve as row numbers in the grid and as the input from which each typed
 * value is worked out.
 */
const SQUAD = Array.from({ length: 14 }, (_, athlete) => athlete)

/** What a coach writes down of a morning: by table, in the order of the form, and by column for each athlete. */
const MORNING: readonly Readonly<Record<string, (athlete: number) => number | string>>[] = [
  {
    // The values depend on the position, so a value in the wrong row shows up. Athlete 0 gets 3
    // sets of 5 at 50 kg, athlete 13 gets 4 sets of 6 at 63 kg.
    Sets: (athlete) => 3 + (athlete % 3),
    Reps: (athlete) => 5 + (athlete % 4),
    'Weight (kg)': (athlete) => 50 + athlete,
  },
  { 'Set 5 (kg)': (athlete) => 90 + athlete },
  { 'Warm-up Exercise': (athlete) => `Lunges ${athlete + 1}` },
]

/**
 * Flattens the tables in form order: Sets, Reps, Weight (kg), Set 5 (kg), Warm-up Exercise.
 * `WEIGHT` is therefore 2, and a new column ahead of it moves it along.
 */
const COLUMNS = MORNING.flatMap((columns) => Object.keys(columns))
const WEIGHT = COLUMNS.indexOf('Weight (kg)')

interface Entry {
  userId: string
  rows: Record<string, string>[]
}

const typedIn = ({ rows }: Entry) =>
  COLUMNS.map((name) => {
    const text = rows[0]?.[name]
    // Numbers are saved as text and come back as numbers, `"53"` as 53. `"Lunges 1"` is not a
    // number and stays as it is, and a missing cell stays `undefined`.
    return Number(text) || text
  })

const savedEntries = async (requests: Journey['requests'], operation: string): Promise<Entry[]> => {
  const saves = (await requests()).filter(({ path }) => path.endsWith(operation)).map(({ body }) => Object(body))
  // A save of the group carries a list in `events`, a save of one athlete is itself the event.
  // `flatMap` takes either, so both kinds end up as one flat list in the order they were sent.
  return saves.flatMap((save) => save.events ?? save).map(({ event }) => event.value)
}

type Point = readonly [x: number, y: number]

/** With `rests` the finger stops before it leaves, so that nothing glides on. */
const swipe = async (page: Page, [fromX, fromY]: Point, [toX, toY]: Point, rests = false) => {
  // Playwright's touchscreen can tap but not drag, so the finger is moved through the DevTools
  // protocol, which ties this to Chromium.
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove', x: number, y: number) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] })
  await touch('touchStart', fromX, fromY)
  for (let step = 1; step <= 20; step++) {
    // The way is cut into 20 equal steps, so that the page sees a moving finger and not a jump.
    // From x 350 to 0 that is 17.5 pixels a step.
    await touch('touchMove', fromX + ((toX - fromX) * step) / 20, fromY + ((toY - fromY) * step) / 20)
  }
  if (rests) await page.waitForTimeout(200)
  await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** To the last columns, with a finger on the headings: on a cell it could rest for a moment, and open a menu. */
const swipeToTheEnd = async (page: Page) => {
  const headings = await page.getByRole('columnheader').last().boundingBox()
  assert.ok(headings)
  await swipe(page, [350, headings.y + 10], [0, headings.y + 10])
}

/**
 * Changing the hash does not load the page again, so this can be called after the sign-in without
 * losing it.
 */
const openKeyboard = (page: Page) =>
  page.evaluate(() => {
    location.hash = 'keyboard=300'
  })

/** Five whose weights were typed wrongly, in the order of the report. */
const WRONG = ['Ben Okafor', 'Ella Novak', 'Kai Tanaka', 'Nora Haugen', 'Zoë van der Berg']

const openReport = async (page: Page) => {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().tap()
  await page.getByRole('tab', { name: 'Reports' }).tap()
  await press('New report')
  await press('Next')
  await page.getByRole('combobox').last().tap()
  await page.getByRole('radio', { name: 'Strength Session', exact: true }).tap()
  await press('Next')
  await press('Generate report')
  // The heading's name tells the order: the first tap sorts descending, the second ascending.
  // `WRONG` is written in ascending order, and `correctWeight` relies on the two agreeing.
  await page.getByRole('columnheader', { name: 'About' }).tap()
  await page.getByRole('columnheader', { name: 'About, descending' }).tap()
  await page.getByRole('columnheader', { name: 'About, ascending' }).waitFor()
}

const correctWeight = async (page: Page, name: string) => {
  // Rows are narrowed to today's, in the day/month/year form of the report, as an athlete may have
  // entries from other days.
  const today = page.getByRole('row').filter({ hasText: new Date().toLocaleDateString('en-GB') })
  const entry = today.getByRole('gridcell', { name: `About, ${name}` })
  // Each swipe goes down the list by up to 400 pixels and never back up, so names have to be
  // corrected from top to bottom. The finger rests at the end, or the list could glide past the
  // entry.
  while (!(await entry.isVisible())) await swipe(page, [200, 600], [200, 200], true)
  // A trial tap does the checks and any scrolling of a real one without touching. The place
  // measured next is then the one the entry still has when it is tapped.
  await entry.tap({ trial: true })
  const place = await entry.boundingBox()
  await entry.tap()
  // The group was asked for no answer. An entry of one athlete needs those that the form requires.
  await page.getByTestId('form.table-cell.Exercise').first().tap()
  await page.getByTestId('form.field.Exercise').getByRole('combobox').tap()
  await page.getByRole('radio', { name: 'Deadlift', exact: true }).tap()
  await page.getByTestId('form.table').getByTestId('form.table-cell.Weight (kg)').first().tap()
  await page.getByRole('heading', { name: 'Deadlift · Weight (kg)' }).waitFor()
  const input = page.getByTestId('form.field.Weight (kg)').getByRole('textbox')
  // Adds 100 to what the form shows, so 57 becomes 157. This also needs the saved weight to have
  // been loaded into the field.
  await input.fill(String(Number(await input.inputValue()) + 100))
  await page.getByRole('button', { name: 'Back' }).last().tap()
  await page.getByTestId('form.table').waitFor({ state: 'detached' })
  await page.getByTestId('submit-button').tap()
  await page.getByRole('heading', { name: 'Strength Session' }).waitFor()
  // To the point: a browser rounds where it was scrolled to.
  await eventually(async () => assert.ok(Math.abs(((await entry.boundingBox())?.y ?? 0) - (place?.y ?? 0)) <= 1))
}

journey(
  "a coach enters a squad's morning on a phone and corrects it from a report, by touch alone",
  async ({ page, requests }) => {
    await signInAs(page, 'martin.osei')
    await openKeyboard(page)
    await page.getByRole('tab', { name: 'Add Data' }).tap()
    await page.getByRole('checkbox', { name: 'Select all' }).tap()
    await page.getByRole('button', { name: `Enter data for (${SQUAD.length}) selected` }).tap()
    await page.getByText('Strength Session').tap()

    const grid = page.getByTestId('form.group-table')
    const athletes = grid.getByRole('gridcell', { name: /^Athlete, / })
    // Reading all texts does not wait for rows to appear, so the last athlete's row is awaited
    // before the names are taken.
    await athletes.nth(SQUAD.length - 1).waitFor()
    const names = await athletes.allTextContents()
    for (const [table, columns] of MORNING.entries()) {
      const tab = page.getByRole('tab', { name: 'Table' }).nth(table)
      await tab.tap()
      await tab.and(page.getByRole('tab', { selected: true })).waitFor()
      // Moves the table sideways before typing, so the later check that the athlete's name stays
      // in sight is made on a scrolled table.
      await swipeToTheEnd(page)
      for (const [name, valueOf] of Object.entries(columns)) {
        const cellOf = (athlete: number) => grid.getByRole('gridcell', { name: `${names[athlete]} - Line 1, ${name}` })
        // Only the first cell of a column is tapped. From there "Enter" leads down from athlete to
        // athlete.
        await cellOf(0).tap()
        for (const athlete of SQUAD) {
          const input = page.getByRole('textbox', { name: `${names[athlete]} - Line 1, ${name}`, exact: true })
          // Typing before the focus has moved on would put this athlete's value into the line
          // above.
          await input.and(page.locator(':focus')).waitFor()
          await eventually(async () => assert.ok(await isInSight(cellOf(athlete))))
          await page.keyboard.type(String(valueOf(athlete)))
          // "Next", on the keyboard.
          await page.keyboard.press('Enter')
        }
        // The name is given without an athlete and matches in part, so the editor is found
        // whoever's line it stands on after the last "Enter".
        const editor = page.getByRole('textbox', { name: `, ${name}` })
        // In a browser the first touch can take the keyboard away, and the button from below the finger.
        await eventually(async () => {
          // Checked again at each try, since an earlier tap may already have closed the editor.
          // The short timeout lets a tap that missed be repeated soon.
          if (await editor.isVisible()) await page.getByRole('button', { name: 'Close' }).last().tap()
          await editor.waitFor({ state: 'detached', timeout: 2000 })
        })
      }
      // In the last column, too, it shows whose line it is.
      await eventually(async () => {
        const name = await grid.getByText('Zoë van der Berg').boundingBox()
        assert.ok(name && name.x >= 0)
      })
    }
    await page.getByRole('button', { name: 'Options for this entry' }).tap()
    await page.getByText('Save', { exact: true }).tap()
    await page.getByText('Saved!').waitFor()

    const group = await savedEntries(requests, '/event/saveAll')
    assert.deepEqual(
      group.map(typedIn),
      SQUAD.map((athlete) => MORNING.flatMap((columns) => Object.values(columns).map((valueOf) => valueOf(athlete)))),
    )
    // Nobody types this column: the form works it out as sets times reps times weight. Athlete 0
    // has 3 × 5 × 50 = 750, athlete 13 has 4 × 6 × 63 = 1512.
    assert.deepEqual(
      group.map(({ rows }) => Number(rows[0]?.['Total Volume'])),
      SQUAD.map((athlete) => (3 + (athlete % 3)) * (5 + (athlete % 4)) * (50 + athlete)),
    )

    await openReport(page)
    for (const name of WRONG) await correctWeight(page, name)
    const corrected = await savedEntries(requests, '/event/saveIEvent')
    // Counts people, not saves: five different athletes must have been corrected, which rules out
    // one entry being opened twice in place of another.
    assert.equal(new Set(corrected.map(({ userId }) => userId)).size, WRONG.length)
    // The squad is still chosen, for its next form.
    await page.getByRole('button', { name: 'Back' }).last().tap()
    await page.getByRole('tab', { name: 'Add Data' }).tap()
    await page.getByRole('button', { name: `Enter data for (${SQUAD.length}) selected` }).waitFor()
    for (const entry of corrected) {
      const before = group.find(({ userId }) => userId === entry.userId)
      assert.ok(before)
      const values = typedIn(before)
      // Only the weight may differ from the group's save, by exactly 100. `with` returns a copy
      // with that one value replaced, so every other column is compared unchanged.
      assert.deepEqual(typedIn(entry), values.with(WEIGHT, Number(values[WEIGHT]) + 100))
    }
  },
  { hasTouch: true, minutes: 4, size: [360, 740] },
)

const weigh = async ({ page, requests }: Journey) => {
  await signInAs(page, 'martin.osei')
  await openKeyboard(page)
  await page.getByRole('tab', { name: 'Add Data' }).tap()
  await page.getByRole('checkbox', { name: 'Select all' }).tap()
  await page.getByRole('button', { name: `Enter data for (${SQUAD.length}) selected` }).tap()
  await page.getByRole('button', { name: 'Daily Wellness' }).tap()
  await page.getByRole('tab', { name: 'Measurements' }).tap()
  // Each athlete's last one is there.
  const cells = page.getByTestId('form.table-cell.Body Weight (kg)')
  await cells.nth(SQUAD.length - 1).waitFor()
  // Starts as what the form shows and is kept up to date by `type`, so at the end it is the full
  // list that the save must contain, untouched athletes included.
  const weights = (await cells.allTextContents()).map(Number)
  const type = async (athlete: number, weight: number) => {
    const input = page.getByTestId('form.text-field.Body Weight (kg)').and(page.locator(':focus'))
    // The field must first hold this athlete's current weight. Nothing is cleared before typing,
    // so 71 arrives as 71 only if it replaces the old value instead of being added to it.
    await eventually(async () => assert.equal(Number(await input.inputValue()), weights[athlete]))
    await eventually(async () => assert.ok(await isInSight(cells.nth(athlete))))
    await page.keyboard.type(String(weight))
    weights[athlete] = weight
  }
  await cells.nth(4).tap()
  await type(4, 71)
  // "Next", on the keyboard.
  await page.keyboard.press('Enter')
  await type(5, 82.5)
  // Skips athlete 6, so a cell is reached by a tap while the editor is open for another line, and
  // not by "Enter".
  await cells.nth(7).tap()
  await type(7, 64)
  // Put away, the keyboard comes back for the same cell.
  await page.evaluate(() => document.querySelector<HTMLElement>(':focus')?.blur())
  await cells.nth(7).tap()
  // Expects the 64 typed a moment ago to be in the field again, then replaces it. The save must
  // hold 65.
  await type(7, 65)
  await page.getByRole('button', { name: 'Options for this entry' }).tap()
  await page.getByText('Save', { exact: true }).tap()
  await page.getByText('Saved!').waitFor()

  const saved = await savedEntries(requests, '/event/saveAll')
  assert.deepEqual(
    saved.map(({ rows }) => Number(rows[0]?.['Body Weight (kg)'])),
    weights,
  )
}

for (const [device, size] of Object.entries({
  'a small phone': [360, 740],
  'a tablet on its side': [1024, 768],
} as const)) {
  // Both sizes run the same walk. The spread turns the read-only pair into one that can be
  // changed.
  journey(`on ${device}, a weight that is typed takes the place of the last one`, weigh, {
    hasTouch: true,
    size: [...size],
  })
}

journey(
  'what a coach writes about each athlete stands below their line, also on a small phone',
  async ({ page }) => {
    await signInAs(page, 'martin.osei')
    await openKeyboard(page)
    await page.getByRole('tab', { name: 'Add Data' }).tap()
    await page.getByRole('checkbox', { name: 'Select all' }).tap()
    await page.getByRole('button', { name: `Enter data for (${SQUAD.length}) selected` }).tap()
    await page.getByRole('button', { name: 'Daily Wellness' }).tap()
    await page.getByRole('tab', { name: 'Measurements' }).tap()
    const names = await page.getByRole('gridcell', { name: /^Athlete, / }).allTextContents()
    const cellOf = (name: string) => page.getByRole('gridcell', { name: `${name}, Comments` })
    const inputOf = (name = '') => page.getByRole('textbox', { name: `${name}, Comments`, exact: true })
    await cellOf(names[0] ?? '').tap()
    for (const name of names) {
      await inputOf(name).and(page.locator(':focus')).waitFor()
      await eventually(async () => assert.ok(await isInSight(cellOf(name))))
      await page.keyboard.type('Slept well')
      // In this field "Enter" starts a new line and does not move on, as the value with `\n`
      // confirms. That is why the next athlete is reached with a button.
      await page.keyboard.press('Enter')
      await page.keyboard.type('Ate little')
      assert.equal(await inputOf(name).inputValue(), 'Slept well\nAte little')
      // Left out for the last athlete, who has no row below to go to.
      if (name !== names.at(-1)) await page.getByRole('button', { name: `Next row, ${name}, Comments` }).tap()
    }
  },
  { hasTouch: true, size: [360, 640] },
)
