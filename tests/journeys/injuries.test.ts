/*
 * Records, reads back and edits injuries on the body figure of one form. Areas come from touches
 * on the figure or from a search, and the form joins them into a single text, which the journeys
 * compare with what was sent to the site. Links open the form, a stored entry or another screen on
 * top. The last journey begins with an entry from another client, to see that its unknown code
 * comes through an edit unchanged.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { findStored } from './findStored.ts'
import { type Journey, journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'
import { touchFigure } from './touchFigure.ts'

const INJURY_REPORT = 104

const injuryField = (page: Page) => page.getByTestId('form.field.Injury')
/**
 * A screen that is covered can still hold a button of the same name, so the last one in the
 * document is taken.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
const choose = (page: Page, name: string) => page.getByRole('radio', { name }).last().click()

/** What the site has been given to keep. */
const saveInjury = async ({ page, requests }: Journey) => {
  // "Saved!" has to be there before the log is read, or the last save in it could be an earlier
  // one or none.
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  const saved = (await requests()).findLast(({ path }) => path.endsWith('/event/saveIEvent'))
  // Object.values takes the first row whether the rows come as a list or as an object with keys.
  const [row] = Object.values(Object(saved?.body).event.value.rows)
  return Object(row).Injury
}

journey('a coach records one injury by touching the figure, and one by searching', async (walk) => {
  const { page } = walk
  await signInAs(page, 'martin.osei')
  await receiveLink(page, formLink('martin.osei', INJURY_REPORT))

  // The figure has to be turned first: the touch below names the posterior view, and the same side
  // of the screen is the other side of the body from the front.
  await injuryField(page).getByRole('radio', { name: 'Posterior' }).click()
  // The left ankle: seen from behind, it's on the left.
  await touchFigure(page, 'Posterior', -24, 425)
  await page.getByText('Left Posterior Ankle').waitFor()
  await press(page, 'Show what belongs to Ankle joint sprain/ ligament injury')
  await choose(page, 'Ankle syndesmosis sprain')
  await press(page, 'Save selected')
  await injuryField(page).getByText('Selected areas (1)').waitFor()

  // The second injury goes the other way round: the diagnosis comes first, then side and view.
  // Together they have to yield an area, here the right anterior wrist, without a touch on the
  // figure.
  await press(page, 'Search for injury')
  await page.getByPlaceholder('Search for injury').fill('AVN lunate')
  await choose(page, 'AVN lunate')
  await choose(page, 'Right')
  await choose(page, 'Anterior')
  await press(page, 'Select')
  // What a link opens leaves the search and the choice as they are.
  await receiveLink(page, 'https://login.example.com/dashboards/403')
  await page.getByRole('heading', { name: 'Medal Table' }).waitFor()
  // The search field has left the page by now. The text that is read after going back was
  // therefore put back, and did not merely stay on the screen.
  await page.getByPlaceholder('Search for injury').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Back' }).last().click()
  assert.equal(await page.getByPlaceholder('Search for injury').inputValue(), 'AVN lunate')
  await press(page, 'Save selected')
  await injuryField(page).getByText('Right Anterior Wrist').waitFor()

  await page.getByRole('radio', { name: 'Full training' }).click()
  // After the marker, "~~" parts the injuries and "|" parts area, code and name. Two injuries give
  // two groups of three, in the order in which they were added.
  assert.equal(
    await saveInjury(walk),
    '#!MULTI_ROW!#Left Posterior Ankle|AJSX|Ankle syndesmosis sprain~~Right Anterior Wrist|AVNL|AVN lunate',
  )

  // After saving, the app has asked for a single entry by its number. From a path that ends in
  // /event/5123 the last piece, 5123, becomes the number in the link below.
  const readBack = (await walk.requests()).findLast(({ path }) => /\/event\/\d+$/.test(path))
  // The form has to be gone first. Otherwise the fields checked below could be those of the form
  // just saved, and not of the entry that the link opens.
  await page.getByRole('heading', { name: 'Current Group' }).waitFor()
  await receiveLink(page, entryLink('martin.osei', INJURY_REPORT, Number(readBack?.path.split('/').at(-1))))
  await injuryField(page).getByText('Selected areas (2)').waitFor()
  await injuryField(page).getByText('Left Posterior Ankle').waitFor()
})

journey(
  'a tap beside the foot means the foot, and two quick ones enlarge the figure and open nothing',
  async ({ page }) => {
    await signInAs(page, 'martin.osei')
    await receiveLink(page, formLink('martin.osei', INJURY_REPORT))
    // The left foot ends 41 points from the middle.
    await touchFigure(page, 'Anterior', 50, 438)
    await page.getByText('Left Anterior Foot').waitFor()
    await press(page, 'Close')

    // The last argument makes it two taps. A single one would choose an area, as the touch above
    // does.
    await touchFigure(page, 'Anterior', 26, 270, 2)
    const wayBack = injuryField(page).getByRole('button', { name: 'Show the whole figure' })
    await wayBack.click()
    // The button is there while the figure is enlarged, so its going shows that the whole figure
    // is back.
    await wayBack.waitFor({ state: 'detached' })
  },
  { hasTouch: true, size: [360, 740] },
)

/** An injury that another client has recorded, with a code that the app doesn't know. */
const findForeignInjury = () => findStored(({ rows }) => Boolean(rows[0]?.['Injury']?.includes('K17.2')))

journey(
  'what another client has recorded is shown in its words, and survives when the injury beside it is removed',
  async (walk) => {
    const { page } = walk
    await signInAs(page, 'martin.osei')
    await receiveLink(page, entryLink('martin.osei', INJURY_REPORT, findForeignInjury()))
    await injuryField(page).getByText('Selected areas (3)').waitFor()
    await press(page, 'Remove Left Knee, Anterior cruciate ligament rupture')
    await injuryField(page).getByText('Selected areas (2)').waitFor()
    // The keyboard goes on in the list.
    await injuryField(page).locator(':focus').waitFor()
    // The two that remain are compared letter by letter, with the double space in "Right  Lumbar"
    // and the code K17.2. Tidying either would change what the other client had written.
    assert.equal(
      await saveInjury(walk),
      '#!MULTI_ROW!#Right  Lumbar|LCXX|Lumbar disc injury~~Left Knee|K17.2|Swimmer’s knee',
    )
  },
)
