/*
 * Redefines a form between two openings of an entry, or while somebody is typing into it, and
 * looks at what becomes of the answers. Each journey puts its own sections on one form through
 * control, fills them in and saves; the form is changed by a further control call. The outcome is
 * read mostly from the request log, where the latest save shows the rows under their field names.
 * Reopening takes the entry's id from the same log, so a save has to come first.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { column, field, section } from '../../site/data/formBuilder.ts'
import { inFront } from './inFront.ts'
import { type Journey, journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

/** The organisation changes its forms while people use them. */

const FORM = 101

const sections = [
  section('Strength', {}, [field('Number', 'Max. Squat'), field('Single Line Text', 'Remark')]),
  section('Whom we call', {}, [
    column('Single Line Text', 'Contact', { properties: { 'table-rows': '2' } }),
    column('Single Line Text', 'Telephone'),
  ]),
]

const fieldOf = (page: Page, name: string) => inFront(page, `form.field.${name}`).getByRole('textbox')

/**
 * Meant for saves that succeed. A refused one shows no such notice and the first wait would time
 * out, so journeys that expect a refusal click the button themselves.
 */
const save = async (page: Page) => {
  await inFront(page, 'submit-button').click()
  await page.getByText('Saved!').waitFor()
  await page.getByTestId('submit-button').waitFor({ state: 'detached' })
}

/** The entry's rows, as they were sent last. */
const lastSaved = async ({ requests }: Journey) => {
  const saved = (await requests()).findLast(({ path }) => path.endsWith('event/saveIEvent'))
  // Without a save the body becomes an empty object, and reading value from its missing event
  // throws, so the journey fails here.
  return Object(saved?.body).event.value.rows
}

const openSaved = async ({ page, requests }: Journey) => {
  // Only paths that end in digits yield something: /event/42 gives 42, while /event/saveIEvent
  // gives an empty list, which flatMap drops.
  const [id] = (await requests()).flatMap(({ path }) => /(?<=\/event\/)\d+$/.exec(path) ?? []).slice(-1)
  // The same link is only heard again after another one.
  await page.evaluate(() => {
    location.hash = ''
  })
  await receiveLink(page, entryLink('maya.thornton', FORM, Number(id)))
}

const enterContacts = async (page: Page) => {
  await page.getByTestId('form.table-cell.Contact').first().click()
  await page.getByTestId('form.field.Contact').getByRole('textbox').waitFor()
  // Enter moves along the row and then to the next one, so four texts fill two rows of two
  // columns.
  for (const text of ['Ana', '555 0100', 'Ben', '555 0199']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Enter')
  }
  await page.getByTestId('form.table').getByRole('gridcell', { name: 'Telephone, 555 0199' }).waitFor()
  await page.getByRole('button', { name: 'Back' }).last().click()
}

journey('whoever corrects an older entry keeps what stands under former names of its fields', async (walk) => {
  const { control, page } = walk
  await control('form', { id: FORM, sections })
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', FORM))
  await fieldOf(page, 'Max. Squat').fill('180')
  await enterContacts(page)
  await save(page)

  await control('form', { id: FORM, fields: { 'Max. Squat': { name: 'Back squat' }, Telephone: { name: 'Mobile' } } })
  await openSaved(walk)
  await fieldOf(page, 'Remark').fill('After the holidays')
  await save(page)
  const rows = await lastSaved(walk)
  // Plain fields share row 0 with the first line of the table. The comparison is partial: the old
  // names must be there, and further keys may be. The 180 that was typed is sent as 180.0.
  assert.partialDeepStrictEqual(rows, {
    0: { Contact: 'Ana', 'Max. Squat': '180.0', Remark: 'After the holidays', Telephone: '555 0100' },
    1: { Contact: 'Ben', Telephone: '555 0199' },
  })
})

journey('a row that is corrected while another of its columns is renamed stays one', async (walk) => {
  const { control, page } = walk
  await control('form', { id: FORM, sections })
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', FORM))
  await enterContacts(page)
  await save(page)
  await openSaved(walk)
  await page.getByTestId('form.table-cell.Telephone').nth(1).click()
  await page.getByTestId('form.field.Telephone').getByRole('textbox').fill('555 0222')
  await page.getByRole('button', { name: 'Back' }).last().click()
  // The rename falls between the correction and the save, while the form is open under its old
  // names.
  await control('form', { id: FORM, fields: { Contact: { name: 'Who' } } })
  await save(page)
  const rows: object[] = Object.values(await lastSaved(walk))
  // The whole list is compared, so a third row, with the correction beside the old line, would
  // fail.
  assert.deepEqual(
    rows.map((row) => [Object(row).Contact, Object(row).Telephone]),
    [
      ['Ana', '555 0100'],
      ['Ben', '555 0222'],
    ],
  )
})

journey('what a form has come to ask for can be filled in, also where saved rows are locked', async (walk) => {
  const { control, page } = walk
  const lock = { 'auto-lock-table-row': 'Yes', 'table-rows': '1' }
  const goals = section('Goals', {}, [column('Single Line Text', 'Goal', { properties: lock })])
  await control('form', { id: FORM, sections: [sections[0], goals] })
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', FORM))
  await page.getByTestId('form.table-cell.Goal').first().click()
  await page.getByTestId('form.field.Goal').getByRole('textbox').fill('100 m in 13 s')
  await page.getByRole('button', { name: 'Back' }).last().click()
  await save(page)

  // The row was saved without this column, which is required from the start, so the row has to
  // take a value in spite of its lock.
  await control('form', { id: FORM, behind: 'Goal', newField: column('Single Line Text', 'Owner', { required: true }) })
  await openSaved(walk)
  await fieldOf(page, 'Remark').fill('After the holidays')
  await inFront(page, 'submit-button').click()
  // The complaint is itself the way to the cell. It counts rows from 1, whereas the saved rows
  // count from 0.
  await page.getByRole('button', { name: 'Row 1: Owner is required' }).click()
  await page.getByTestId('form.field.Owner').getByRole('textbox').fill('Martin')
  await page.getByRole('button', { name: 'Back' }).last().click()
  await save(page)
  const row = { Goal: '100 m in 13 s', Owner: 'Martin', Remark: 'After the holidays' }
  assert.partialDeepStrictEqual(await lastSaved(walk), { 0: row })
})

journey('what is typed into a form while it changes moves to the new one', async (walk) => {
  const { control, page } = walk
  await control('form', { id: FORM, sections })
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', FORM))
  await fieldOf(page, 'Max. Squat').fill('180')
  await fieldOf(page, 'Remark').fill('New shoes')
  await control('form', { id: FORM, fields: { 'Max. Squat': { name: 'Back squat' } } })
  await inFront(page, 'submit-button').click()
  await page.getByText('This form has changed').waitFor()
  // An answer whose field is gone is shown with its former name and value, to be typed again.
  // Remark kept its name, and so its text.
  await page.getByText('Max. Squat: 180').waitFor()
  assert.equal(await fieldOf(page, 'Remark').inputValue(), 'New shoes')
  await fieldOf(page, 'Back squat').fill('180')
  await save(page)
  const rows = await lastSaved(walk)
  assert.partialDeepStrictEqual(rows, { 0: { 'Back squat': '180.0', Remark: 'New shoes' } })

  // Nobody hears of a change that leaves everything in its place, unless the form asks for more.
  await openSaved(walk)
  await fieldOf(page, 'Remark').fill('Old shoes')
  await control('form', { id: FORM, newField: 'Mood' })
  await save(page)
  await openSaved(walk)
  await fieldOf(page, 'Remark').fill('No shoes')
  await control('form', { id: FORM, fields: { Mood: { required: true } } })
  await inFront(page, 'submit-button').click()
  await page.getByText('Mood is required').waitFor()
  await fieldOf(page, 'Mood').fill('Good')
  await save(page)
  assert.partialDeepStrictEqual(await lastSaved(walk), { 0: { Mood: 'Good', Remark: 'No shoes' } })
  const sent = (await walk.requests()).filter(({ path }) => path.endsWith('event/saveIEvent'))
  // A new entry has no positive id yet, and a missing one becomes NaN, which is not above 0
  // either. The later saves carry the id, so they correct that entry instead of adding others. The
  // list also fixes the number of attempts at four.
  assert.deepEqual(
    sent.map(({ body }) => Number(Object(body).event.value.id) > 0),
    [false, true, true, true],
  )
})
