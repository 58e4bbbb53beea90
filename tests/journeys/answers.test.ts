/*
 * Checks which answers leave the device when questions depend on other answers. Both journeys
 * first put the sections below in place of form 101 on the demonstration site, then fill it in as
 * an athlete or as a coach with a squad. The result is read from the server's log of requests, so
 * what counts is the body sent and not what the screen shows.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { field, section, when } from '../../site/data/formBuilder.ts'
import { type Journey, journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

/**
 * Given to a section, this makes its questions count while Ill is "Yes"; otherwise their defaults
 * must not be sent either.
 */
const ifIll = { applicableWhen: when('Ill', 'Equal To', 'Yes') }

/** As clubs ask every morning: most questions are for the few who are ill. */
const sections = [
  section('Morning', {}, [
    field('Slider', 'Sleep Quality', { defaultValue: '', options: ['1', '2', '3', '4', '5'] }),
    field('Whole Number', 'Heart Rate'),
    field('Yes / No', 'Ill'),
  ]),
  section('Illness', ifIll, [
    field('Date', 'Ill Since', { properties: { 'date-default': 'Today' } }),
    field('Dropdown', 'How Bad', { options: ['Mild', 'Severe'], defaultValue: 'Mild' }),
    field('Whole Number', 'Days Off', { defaultValue: '1', applicableWhen: when('How Bad', 'Equal To', 'Mild') }),
  ]),
  section('Score', {}, [
    field('Calculation', 'Illness Score', { properties: { equation: 'if(How Bad = "Mild", 1, 0) + Days Off' } }),
  ]),
]

/** What was sent last, without what is empty. */
const savedAnswers = async ({ requests }: Pick<Journey, 'requests'>) => {
  // The log keeps earlier saves, so the last one is taken. The part of the path fits any operation
  // that begins with "save", for one entry or for several.
  const save = (await requests()).findLast(({ path }) => path.includes('/event/save'))
  // A squad's save holds a list of events, and a single save is itself the one entry; wrapped in a
  // list, it is read the same way. With no save in the log, the next step throws.
  const { events = [save?.body] } = Object(save?.body)
  return events.map(({ event }: { event: { value: { rows: Record<string, Record<string, string>>[] } } }) => {
    const { 0: row = {} } = event.value.rows
    const names = sections.flatMap(({ children }) => children.map(({ value }) => value.name))
    // Names come from the form, so other columns of the row are left out. An empty text is
    // dropped, but "0" stays, since it is a text and no number.
    return Object.fromEntries(names.flatMap((name) => (row[name] ? [[name, row[name]]] : [])))
  })
}

const openForm = (page: Page) => page.getByRole('button', { name: 'Daily Wellness' }).click()

const answer = (page: Page, text: string) =>
  page.getByTestId('form.field.Ill').getByRole('radio', { name: text, exact: true }).click()

journey('who says that they are well is asked no more, and says no more', async ({ control, page, requests }) => {
  await control('form', { id: 101, sections })
  await signInAs(page, 'maya.thornton')
  const save = async () => {
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    // Unless the message has gone, the next round's wait could be met by the one from this round.
    await page.getByText('Saved!').waitFor({ state: 'detached' })
    return savedAnswers({ requests })
  }
  // The second round says Yes first, which brings up the illness section with its defaults, and
  // then No: nothing of that section may remain.
  for (const answers of [['No'], ['Yes', 'No']]) {
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await openForm(page)
    for (const text of answers) await answer(page, text)
    // The untouched slider sends its first option, "1". The empty heart rate, the illness section
    // and the score are absent.
    assert.deepEqual(await save(), [{ 'Sleep Quality': '1', Ill: 'No' }])
  }
})

journey('the entries of a squad hold what its coach has entered', async ({ control, page, requests }) => {
  await control('form', { id: 101, sections })
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  // Box 0 is passed over; boxes 1 to 3 choose the three athletes who become rows 0 to 2 of the
  // table.
  for (const athlete of [1, 2, 3]) await page.getByRole('checkbox').nth(athlete).click()
  await page.getByRole('button', { name: /^Enter data for/ }).click()
  await openForm(page)
  for (const athlete of [0, 1, 2]) {
    await page.getByTestId('form.table-cell.Heart Rate').nth(athlete).click()
    // The keyboard writes to whatever has the focus, so without this wait the digits could land in
    // the cell before.
    await page.getByTestId('form.field.Heart Rate').getByRole('textbox').and(page.locator(':focus')).waitFor()
    await page.keyboard.type(String(50 + athlete))
  }
  // Row 1 is the athlete in the middle, the one whose entry may hold answers about an illness.
  await page.getByTestId('form.table-cell.Ill').nth(1).click()
  await answer(page, 'Yes')
  await page.getByTestId('group-entry.dropdown').click()
  await page.getByText('Save', { exact: true }).click()
  await page.getByText('Saved!').waitFor()
  const [first, ill, third] = await savedAnswers({ requests })
  assert.deepEqual([first, third], [{ 'Heart Rate': '50' }, { 'Heart Rate': '52' }])
  // This date defaults to today and changes from run to run, so it is taken out and checked for
  // being there.
  const { 'Ill Since': since, ...others } = ill
  assert.ok(since)
  // The defaults "Mild" and 1 were never typed, yet they are sent and counted: the equation gives
  // 1 + 1, sent as "2.0".
  assert.deepEqual(others, {
    'Heart Rate': '51',
    Ill: 'Yes',
    'How Bad': 'Mild',
    'Days Off': '1',
    'Illness Score': '2.0',
  })
})
