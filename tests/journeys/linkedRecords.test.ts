import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { coachAssessment } from '../../site/data/coaching.ts'
import { physioNote } from '../../site/data/medical.ts'
import { loseConnection } from './connection.ts'
import { findStored } from './findStored.ts'
import { inFront } from './inFront.ts'
import { journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { scrollDown } from './scrollDown.ts'
import { signInAs } from './signInAs.ts'

const INJURY_REPORT = 104

/** An athlete's injury, which has four treatments. */
const findInjury = () => findStored(({ formId }) => Number(formId) === INJURY_REPORT)

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

const openInjury = async (page: Page, link: string) => {
  await receiveLink(page, link)
  return showTreatments(page)
}

const showTreatments = async (page: Page) => {
  const field = page.getByTestId('form.field.Treatments')
  await scrollDown(page.getByTestId('form.field.Injury'), field)
  return field
}

journey('a coach sees, changes, links and adds the treatments of an injury', async ({ page, requests }) => {
  const id = findInjury()
  await signInAs(page, 'martin.osei')
  const treatments = await openInjury(page, entryLink('martin.osei', INJURY_REPORT, id))
  await treatments.getByText('4 records have been linked').waitFor()

  await treatments.getByRole('gridcell', { name: /^Date/ }).first().click()
  await press(page, 'Edit record')
  await page.getByTestId('form.field.Notes').getByRole('textbox').fill('Runs again.')
  await inFront(page, 'submit-button').click()
  // Back where the treatment was opened.
  await page.getByTestId('embedded.table').getByRole('gridcell', { name: 'Notes, Runs again.' }).waitFor()
  await press(page, 'Unlink record')
  await press(page, 'Back')
  // It is quicker than any thumb, and a dialog that slides away keeps the focus.
  await page.getByRole('dialog').first().waitFor({ state: 'detached' })
  await treatments.getByText('3 records have been linked').waitFor()

  await press(page, 'Select')
  // The newest.
  await page.getByTestId('linking-modal-table').getByRole('checkbox').first().click()
  await press(page, 'Save (4 selected)')
  await treatments.getByText('4 records have been linked').waitFor()

  await press(page, 'Add new')
  await page.getByTestId('form.field.Method').getByRole('combobox').click()
  await page.getByText('Ice bath', { exact: true }).click()
  await inFront(page, 'submit-button').click()
  await treatments.getByText('5 records have been linked').waitFor()

  // The injury sums up what was done.
  await page.getByTestId('form.field.All Methods').getByText('Ice bath').waitFor()
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()

  const links = (await requests()).flatMap(({ path, body }) => (path.includes('RelationShip') ? [Object(body)] : []))
  const [unlinked, linked, added] = links
  assert.equal(links.length, 3)
  assert.deepEqual(
    [unlinked.antecedentFormDataId, linked.antecendentFormDataId, added.antecendentFormDataId],
    [id, id, id],
  )
  assert.deepEqual(linked.consequenceFormDataIds, unlinked.consequenceFormDataIds)
})

journey('a treatment that was being added when the app ended is linked when it is saved', async (there) => {
  const { control, page } = there
  const id = findInjury()
  const notes = page.getByTestId('form.field.Notes').getByRole('textbox')
  const goOn = async () => {
    await page.reload()
    await signInAs(page, 'martin.osei')
    await press(page, 'Go on')
    assert.equal(await notes.inputValue(), 'Runs again.')
  }
  await signInAs(page, 'martin.osei')
  const treatments = await openInjury(page, entryLink('martin.osei', INJURY_REPORT, id))
  await press(page, 'Add new')
  await notes.fill('Runs again.')
  await goOn()
  await page.getByTestId('form.field.Method').getByRole('combobox').click()
  await page.getByText('Ice bath', { exact: true }).click()
  await inFront(page, 'submit-button').click()
  await treatments.getByText('5 records have been linked').waitFor()

  await press(page, 'Add new')
  await notes.fill('Runs again.')
  await control('deleted-entry', { id })
  // Nothing is left that could link it.
  await goOn()
})

const sectionsOf = ({ schema }: typeof coachAssessment) => schema.children.flatMap(({ children }) => children)

journey('the entry after one that somebody went on with has no record yet', async ({ control, page }) => {
  const sections = [sectionsOf(coachAssessment)[0], sectionsOf(physioNote).at(-1)]
  await control('form', { id: coachAssessment.schema.id, sections })
  const save = async (way: string) => {
    await inFront(page, 'submit-button').click()
    await page.getByRole('button', { name: way }).click()
    await page.getByText('Saved!').waitFor()
  }
  await signInAs(page, 'martin.osei')
  await receiveLink(page, formLink('martin.osei', coachAssessment.schema.id))
  await press(page, 'Add new')
  await page.getByTestId('form.field.Notes').getByRole('textbox').fill('Runs again.')
  await page.reload()
  await signInAs(page, 'martin.osei')
  await press(page, 'Go on')
  await page.getByTestId('form.field.Method').getByRole('combobox').click()
  await page.getByText('Ice bath', { exact: true }).click()
  await inFront(page, 'submit-button').click()
  await page.getByText('1 record has been linked').waitFor()

  await save('Save and assess the next athlete')
  await page.getByText('No records have been linked').waitFor()
  await save('Save and Close')
})

journey('an athlete is offered no record that only staff may add, with or without a connection', async ({ page }) => {
  await signInAs(page, 'maya.thornton')
  const treatments = await openInjury(page, formLink('maya.thornton', INJURY_REPORT))
  await treatments.getByText('No records have been linked').waitFor()
  assert.equal(await treatments.getByRole('button', { name: 'Add new' }).count(), 0)

  await press(page, 'Back')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await page.getByText('Offline Use', { exact: true }).click()
  await press(page, 'Download all')
  await page.getByText('All events have been downloaded').waitFor()
  await press(page, 'Back')
  await loseConnection(page)
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByText('Injury Report', { exact: true }).click()
  await (await showTreatments(page)).getByText('No records have been linked').waitFor()
  assert.equal(await treatments.getByRole('button', { name: 'Add new' }).count(), 0)
})
