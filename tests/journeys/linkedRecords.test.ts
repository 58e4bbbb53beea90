/*
 * Works on an injury's form, in which treatments are linked records with forms of their own, and
 * checks that links and summary survive saves, restarts and lost connections. A journey usually
 * opens the injury by a link, adds or changes a treatment in front of it, and reads the number of
 * linked records once the injury is back. `control` changes how the site behaves, and `requests`
 * tells what the site was sent, so the screen and the site are checked apart. The stored injury
 * starts with four treatments, and the expected counts build on that.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { coachAssessment } from '../../site/data/coaching.ts'
import { injuryReport, physioNote } from '../../site/data/medical.ts'
import { loseConnection } from './connection.ts'
import { eventually } from './eventually.ts'
import { findStored } from './findStored.ts'
import { inFront } from './inFront.ts'
import { type Journey, journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { scrollDown } from './scrollDown.ts'
import { signInAs } from './signInAs.ts'

const [INJURY_REPORT, TREATMENT] = [104, 105]

/** An athlete's injury, which has four treatments. */
const findInjury = () => findStored(({ formId }) => Number(formId) === INJURY_REPORT)

/**
 * While a treatment is open, the injury behind it can have buttons of the same name. The last one
 * in the document is taken.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

const openInjury = async (page: Page, link: string) => {
  await receiveLink(page, link)
  return showTreatments(page)
}

/**
 * Returns a locator, which searches the page anew at each use. Callers can therefore keep it
 * across a reload or after opening the form again.
 */
const showTreatments = async (page: Page) => {
  const field = page.getByTestId('form.field.Treatments')
  await scrollDown(page.getByTestId('form.field.Injury'), field)
  return field
}

// The number of linked records goes from 4 to 3 by unlinking, back to 4 by selecting, and to 5 by
// adding. Editing a treatment changes no link, so three requests about links are expected in the
// end.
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
  // The number in the label is a check too: the three records still linked must come ticked, and
  // the one just ticked makes four.
  await press(page, 'Save (4 selected)')
  await treatments.getByText('4 records have been linked').waitFor()

  await press(page, 'Add new')
  await page.getByTestId('form.field.Method').getByRole('combobox').click()
  await page.getByText('Ice bath', { exact: true }).click()
  await inFront(page, 'submit-button').click()
  await treatments.getByText('5 records have been linked').waitFor()

  // The injury sums up what was done.
  await page.getByTestId('form.field.All Methods').getByText('Ice bath').waitFor()
  // `inFront` isn't needed here, but only because the treatment's form has gone: a click fails
  // when its test id matches two elements.
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()

  // Keeps the bodies of requests about links, in the order they were made, so they can be taken
  // apart as unlinked, linked and added.
  const links = (await requests()).flatMap(({ path, body }) => (path.includes('RelationShip') ? [Object(body)] : []))
  const [unlinked, linked, added] = links
  assert.equal(links.length, 3)
  // Requests that unlink and requests that link spell the key of the injury's id differently, so
  // the two names can't be swapped or merged.
  assert.deepEqual(
    [unlinked.antecedentFormDataId, linked.antecendentFormDataId, added.antecendentFormDataId],
    [id, id, id],
  )
  // The record selected again must be the very one that was unlinked.
  assert.deepEqual(linked.consequenceFormDataIds, unlinked.consequenceFormDataIds)
})

journey('a treatment that was being added when the app ended is linked when it is saved', async (there) => {
  const { control, page } = there
  const id = findInjury()
  const notes = page.getByTestId('form.field.Notes').getByRole('textbox')
  // Ends the app in the middle of a treatment and resumes it. The notes prove that what was typed
  // came back.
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
  // Takes the injury away while its treatment is unfinished. The treatment must still open with
  // its notes, though there is nothing left to link it to.
  await control('deleted-entry', { id })
  // Nothing is left that could link it.
  await goOn()
})

/**
 * Serves both as the operation to disturb and as the end of the path by which saves are
 * recognised.
 */
const SAVE = 'event/saveIEvent'

/** On the injury's form, a treatment opens on its own. */
const fillTreatment = async (page: Page, method: string) => {
  await press(page, 'Add new')
  await page.getByTestId('form.field.Method').getByRole('combobox').click()
  await page.getByRole('radio', { name: method }).click()
}

/**
 * Doesn't wait for the outcome, because callers expect different ones: a green tick, an offer to
 * go back to the form, or the injury with one more record.
 */
const addTreatment = async (page: Page, method: string) => {
  await fillTreatment(page, method)
  await inFront(page, 'submit-button').click()
}

const restart = async (page: Page) => {
  await page.reload()
  await signInAs(page, 'martin.osei')
}

/** What the site was told of the injury last. */
const lastSummary = async ({ requests }: Pick<Journey, 'requests'>) => {
  // Saves whose first row has no 'All Methods' are passed over, so a treatment saved later doesn't
  // hide the injury's summary. Without any match the result is the text 'undefined', which fails
  // the callers' assertions instead of throwing here.
  const saved = (await requests()).flatMap(({ path, body }) => (path.endsWith(SAVE) ? [Object(body).event.value] : []))
  return String(saved.findLast(({ rows }) => 'All Methods' in rows[0])?.rows[0]['All Methods'])
}

// Three treatments are added, each with a different trouble, and the injury itself is saved only
// afterwards. The count therefore grows from 4 to 5, 6 and 7 in the unsaved form, which has to
// outlast two restarts.
journey('a treatment belongs to its injury, however its save ends', async (there) => {
  const { control, page, requests } = there
  const link = entryLink('martin.osei', INJURY_REPORT, findInjury())
  await signInAs(page, 'martin.osei')
  const treatments = await openInjury(page, link)

  const goOn = async (count: number) => {
    await restart(page)
    await press(page, 'Go on')
    await showTreatments(page)
    await treatments.getByText(`${count} records have been linked`).waitFor()
  }

  // The connection goes before it is saved, and the app ends before there is one.
  await fillTreatment(page, 'Taping')
  await loseConnection(page)
  await inFront(page, 'submit-button').click()
  await treatments.getByText('5 records have been linked').waitFor()
  await page.context().setOffline(false)
  await goOn(5)

  // It takes too long, and arrives after all.
  await control('fault', { operation: SAVE, replyDelay: 20_000, times: 1 })
  await addTreatment(page, 'Ice bath')
  await page.getByRole('button', { name: 'Back to the form' }).click()
  await page.getByText('Saved!').waitFor()
  // The message must be gone before the next treatment is saved, or the wait for 'Saved!' further
  // down could be met by this one.
  await page.getByText('Saved!').waitFor({ state: 'detached' })
  await press(page, 'Back')
  await treatments.getByText('6 records have been linked').waitFor()

  // The phone is put away after the green tick, while the server can't be told of the link.
  await control('fault', { operation: 'event/addRelationShips', status: 503 })
  await addTreatment(page, 'Exercises')
  await page.getByText('Saved!').waitFor()
  await goOn(7)
  // The fault was set without a limit and would go on refusing links. It has to end before the
  // injury is saved, since only links answered with 200 are counted below.
  await control('fault', { operation: 'event/addRelationShips', times: 0 })

  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  // The summary has one line for each treatment: the four from the start and the three added here.
  assert.equal((await lastSummary(there)).split('\n').length, 7)
  // Links may reach the site after the message has been shown, so this is repeated. The set counts
  // a record once even if its link was sent again, and leaves the three new treatments.
  await eventually(async () => {
    const links = (await requests()).filter(({ path, status }) => path.endsWith('addRelationShips') && status === 200)
    assert.equal(new Set(links.flatMap(({ body }) => Object(body).consequenceFormDataIds)).size, 3)
  })
  // Nothing is left to save.
  await page.getByText('Saved!').waitFor({ state: 'detached' })
  await openInjury(page, link)
  assert.ok(await page.getByTestId('submit-button').isDisabled())
})

// The page opens the injury before the colleague adds a treatment, and saves it afterwards. Its
// own copy is then out of date, and the summary it sends must have the addition all the same.
journey('what a colleague adds to an injury stays in its summary, also where nobody may read it', async (there) => {
  const { address, control, page } = there
  const link = entryLink('martin.osei', INJURY_REPORT, findInjury())
  // A page opened from the browser gets a context of its own, so the two share no storage and act
  // like two devices. `browser()` may give null, which the assertion catches.
  const colleague = await page.context().browser()?.newPage({ locale: 'en-GB' })
  assert.ok(colleague)
  await colleague.goto(address)
  await Promise.all([page, colleague].map((one) => signInAs(one, 'martin.osei')))
  // Opens the injury anew and changes its description without saving, so that there is something
  // to save. The second call needs another text, or nothing would have changed.
  const describe = async (text: string) => {
    await receiveLink(page, link)
    const description = page.getByTestId('form.field.Description').getByRole('textbox')
    await scrollDown(page.getByTestId('form.field.Injury'), description)
    await description.fill(text)
  }
  const save = async () => {
    await page.getByTestId('submit-button').click()
    await page.getByText('Saved!').waitFor()
    await page.getByText('Saved!').waitFor({ state: 'detached' })
    // By now this page's save is the latest one with a summary, so the colleague's earlier save
    // can't satisfy the check.
    assert.match(await lastSummary(there), /Ice bath/)
  }
  await describe('Slipped')
  const treatments = await openInjury(colleague, link)
  await addTreatment(colleague, 'Ice bath')
  await treatments.getByText('5 records have been linked').waitFor()
  await inFront(colleague, 'submit-button').click()
  await colleague.getByText('Saved!').waitFor()
  await colleague.close()
  await save()

  // From here on the form of the treatments is withdrawn, so the summary can't depend on reading
  // them.
  await control('form', { id: TREATMENT, isWithdrawn: true })
  await describe('Slipped again')
  await save()
})

/**
 * Flattens one level of the schema. Flattening the `children` of the result once more gives the
 * single fields, as the next journey does.
 */
const sectionsOf = ({ schema }: typeof coachAssessment) => schema.children.flatMap(({ children }) => children)

journey('a new entry has its treatments again when the app has ended', async (there) => {
  const { control, page, requests } = there
  const injury = sectionsOf(injuryReport).flatMap(({ children }) => children)
  const children = injury.filter(({ value }) => ['Treatments', 'All Methods'].includes(value.name))
  // Borrows the first section of another form and fills it with just the two fields needed. The
  // spread makes a new object, so the imported data stays as it is for the other journeys.
  const sections = [{ ...sectionsOf(coachAssessment)[0], children }]
  await control('form', { id: coachAssessment.schema.id, sections })
  await signInAs(page, 'martin.osei')
  // The link names a form and no entry, so the treatment is added while the entry it belongs to
  // hasn't been saved.
  await receiveLink(page, formLink('martin.osei', coachAssessment.schema.id))
  await addTreatment(page, 'Ice bath')
  await page.getByText('Saved!').waitFor()
  await restart(page)
  await press(page, 'Go on')
  await page.getByText('1 record has been linked').waitFor()
  await page.getByTestId('form.field.All Methods').getByText('Ice bath').waitFor()
  await inFront(page, 'submit-button').click()
  await press(page, 'Save and Close')
  await page.getByText('Saved!').waitFor()
  assert.match(await lastSummary(there), /Ice bath/)
  // The link is sent once in all, although the app ended between saving the treatment and saving
  // the entry.
  assert.equal((await requests()).filter(({ path }) => path.endsWith('addRelationShips')).length, 1)
})

// Resuming an unfinished treatment links it to the first entry. When the form moves on to the next
// athlete, that link must not come along, so the table has to be empty again.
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
  // `count()` doesn't wait and would also give 0 for a form that isn't drawn yet. The wait for 'No
  // records have been linked' makes the 0 mean something.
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
  // `treatments` dates from the form opened online, but as a locator it finds the field of the
  // form that is open now.
  assert.equal(await treatments.getByRole('button', { name: 'Add new' }).count(), 0)
})
