/*
 * Fills in forms as athletes and coaches do, and follows the answers to the server and back. Each
 * journey signs in, opens a form from a list or by a link, and types into it. savedEntry takes the
 * body of the latest save from the request log and joins it with the id from the request that
 * follows, which can then lead back into the same entry. Two journeys also make a save fail, by a
 * fault or by ending the sessions, and expect the answers to be still there.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { eventually } from './eventually.ts'
import { inFront } from './inFront.ts'
import { journey, type Journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { fillSignIn, signInAs } from './signInAs.ts'

/**
 * Gives the whole field and not its textbox, since answers here are also sliders, radio buttons,
 * checkboxes and lists.
 */
const fieldOf = (page: Page, name: string) => page.getByTestId(`form.field.${name}`)
const typeInto = (page: Page, name: string, text: string) => fieldOf(page, name).getByRole('textbox').fill(text)
/**
 * Without exact, Playwright would take any text that contains the option, in upper or lower case.
 */
const choose = (page: Page, name: string, option: string) =>
  fieldOf(page, name).getByText(option, { exact: true }).click()
const isChosen = (page: Page, name: string, option: string) =>
  fieldOf(page, name).getByRole('radio', { name: option, exact: true }).isChecked()

/** The entry that was saved last, as the app sent it and with the id that the site gave it. */
const savedEntry = async ({ requests }: Pick<Journey, 'requests'>) => {
  let entry = Object()
  // The request that reads the entry back may not be in the log at the first look, so the log is
  // fetched anew inside the callback and the assertion stands there too.
  await eventually(async () => {
    const log = await requests()
    // The search for the id starts at this index, so the reading of an earlier entry can't be
    // taken for the one just saved.
    const save = log.findLastIndex(({ path }) => path.endsWith('/event/saveIEvent'))
    // Nobody waits for it.
    const readBack = log.slice(save).findLast(({ path }) => /\/event\/\d+$/.test(path))
    assert.ok(readBack)
    // The id goes last, to replace whatever id the body was sent with: a new entry gets its own
    // only from the site.
    entry = { ...Object(log[save]?.body).event.value, id: Number(readBack.path.split('/').at(-1)) }
  })
  return entry
}

journey('an athlete fills in a form, mends what is wrong, and finds everything again', async ({ page, requests }) => {
  await signInAs(page, 'maya.thornton')
  await page.getByRole('tab', { name: 'Add Data' }).click()
  await page.getByRole('button', { name: 'Daily Wellness' }).click()

  // The duration has two boxes. Locators look for their element at each use, so these two also
  // serve after the entry was closed and opened again.
  const [hours, minutes] = [0, 1].map((box) => fieldOf(page, 'Sleep Duration').getByRole('textbox').nth(box))
  await hours?.fill('7')
  await fieldOf(page, 'Sleep Quality').getByRole('slider').press('End')
  await choose(page, 'Fatigue', 'Fresh')
  await choose(page, 'Muscle Soreness', 'None')
  await fieldOf(page, 'Stress').getByRole('combobox').click()
  // An answer to another question lies behind it, and would change the score.
  await page.getByText('Calm', { exact: true }).dblclick()
  // Symptoms is there only while this answer is Yes. Going to No and back must not lose the
  // choices: Fever is not chosen a second time, yet it is checked when the entry is reopened.
  await choose(page, 'Feeling Ill?', 'Yes')
  await choose(page, 'Symptoms', 'Cough')
  await choose(page, 'Symptoms', 'Fever')
  await choose(page, 'Feeling Ill?', 'No')
  await fieldOf(page, 'Symptoms').waitFor({ state: 'detached' })
  await choose(page, 'Feeling Ill?', 'Yes')
  // Above the maximum of 130, so that the first attempt to save is refused.
  await typeInto(page, 'Resting Heart Rate (bpm)', '520')
  await typeInto(page, 'Body Weight (kg)', '71,5')
  await typeInto(page, 'Comments', 'Slept well.')
  await fieldOf(page, 'Wellness Score').getByText('18.0').waitFor()
  await page.getByTestId('submit-button').click()

  await page.getByText('Maximum value is 130').waitFor()
  assert.ok(await fieldOf(page, 'Resting Heart Rate (bpm)').getByText('Maximum value is 130').isVisible())
  await typeInto(page, 'Resting Heart Rate (bpm)', '52')
  // Nobody has to leave the field first.
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()

  const entry = await savedEntry({ requests })
  assert.equal(entry.rows[0]['Resting Heart Rate (bpm)'], '52')
  assert.equal(entry.rows[0]['Wellness Score'], '18.0')
  await page.getByRole('heading', { name: 'Recent Activity' }).waitFor()
  await receiveLink(page, entryLink('maya.thornton', 101, entry.id))

  await hours?.waitFor()
  assert.equal(await hours?.inputValue(), '7')
  // Nobody filled in the minutes; they come back as 0 beside the 7 hours.
  assert.equal(await minutes?.inputValue(), '0')
  assert.equal(await fieldOf(page, 'Sleep Quality').getByRole('slider').getAttribute('aria-valuetext'), '10')
  assert.ok(await isChosen(page, 'Fatigue', 'Fresh'))
  assert.ok(await isChosen(page, 'Feeling Ill?', 'Yes'))
  await fieldOf(page, 'Stress').getByText('Calm').waitFor()
  assert.ok(await fieldOf(page, 'Symptoms').getByRole('checkbox', { name: 'Fever' }).isChecked())
  assert.equal(await fieldOf(page, 'Body Weight (kg)').getByRole('textbox').inputValue(), '71.5')
  assert.equal(await fieldOf(page, 'Comments').getByRole('textbox').inputValue(), 'Slept well.')

  await choose(page, 'Feeling Ill?', 'No')
  // What is typed takes the place of what stood there.
  await hours?.click()
  // Enter leads from the hours to the minutes, so the keyboard alone turns 7:00 into 9:45.
  await page.keyboard.type('9')
  await page.keyboard.press('Enter')
  await page.keyboard.type('45')
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  const corrected = await savedEntry({ requests })
  // The last answer was No, so the choices that were saved before are cleared with an explicit
  // null.
  assert.equal(corrected.rows[0].Symptoms, null)
  // Durations are sent in milliseconds: 9 hours 45 minutes are 585 minutes, or 35,100,000.
  assert.equal(Number(corrected.rows[0]['Sleep Duration']), (9 * 60 + 45) * 60_000)
})

journey('a coach hands in an assessment, which locks it', async ({ page, requests, control }) => {
  await signInAs(page, 'martin.osei')
  await receiveLink(page, formLink('martin.osei', 109))
  const handIn = page.getByRole('button', { name: /Save and hand in/ })
  const submit = page.getByTestId('submit-button')
  await submit.click()
  // The sheet has to stand still before it can be closed.
  await page.getByText('Save and Close').click({ trial: true })
  // Handing in is closed as long as Complete? has no answer; the same button is used below once it
  // says Yes.
  assert.ok(await handIn.isDisabled())
  await page.keyboard.press('Escape')

  await choose(page, 'Complete?', 'Yes')
  await typeInto(page, 'Advice', 'Keep going.')
  // The fault is used up by one save. The first attempt fails and leaves the form open with its
  // text, and the second goes through without typing anything again.
  await control('fault', { operation: 'event/saveIEvent', status: 503, times: 1 })
  await submit.click()
  await handIn.click()
  await page.getByText('The server did not respond as expected.').waitFor()
  await page.getByRole('button', { name: 'OK' }).click()
  assert.equal(await fieldOf(page, 'Advice').getByRole('textbox').inputValue(), 'Keep going.')

  await submit.click()
  await handIn.click()
  await page.getByText('Saved!').waitFor()
  const entry = await savedEntry({ requests })
  assert.equal(entry.locked, true)
  assert.equal(entry.rows[0]['Advice'], 'Keep going.')
  await submit.waitFor({ state: 'detached' })
})

journey(
  'whoever opens an athlete’s entry by a link enters the next one for that athlete',
  async ({ page, requests }) => {
    const saveBy = async (option: string) => {
      await inFront(page, 'submit-button').click()
      await page.getByRole('button', { name: option }).last().click()
      await page.getByText('Saved!').waitFor()
      // The notice has to go before the next save, or its wait would be met by the old one.
      await page.getByText('Saved!').waitFor({ state: 'detached' })
    }
    await signInAs(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Add Data' }).click()
    await page.getByText('Maya', { exact: true }).click()
    await page.getByRole('button', { name: /Enter data for/ }).click()
    await page.getByText('Coach Assessment').click()
    await typeInto(page, 'Advice', 'Keep going.')
    await saveBy('Save and Close')
    const { id, userId } = await savedEntry({ requests })

    await receiveLink(page, entryLink('martin.osei', 109, id))
    await typeInto(page, 'Advice', 'Rest.')
    await saveBy('Save and assess the next athlete')
    // The next form opens over this one.
    await page.getByTestId('submit-button').nth(1).waitFor()
    await saveBy('Save and Close')
    const next = await savedEntry({ requests })
    assert.notEqual(next.id, id)
    // The link brought a single athlete and no list to go on from, so the next entry is a new one,
    // with another id, for the same person.
    assert.equal(next.userId, userId)
  },
)

// Labels and options are translated, but test ids and stored values are not: the field Fatigue
// reads Müdigkeit, and the option Müde is sent as Tired.
journey('a form speaks the language of its user, and stores what its server reads', async ({ page, requests }) => {
  await signInAs(page, 'lena.hoffmann')
  // Tab names depend on the language, so the tab is found by its position.
  await page.getByRole('tab').nth(2).click()
  await page.getByRole('button', { name: 'Befinden' }).click()
  await fieldOf(page, 'Fatigue').getByText('Müdigkeit').waitFor()
  // In German notation this is 1234.5, which is refused as a weight. The later 62,5 is accepted
  // and sent as 62.5.
  await typeInto(page, 'Body Weight (kg)', '1.234,5')
  await page.getByTestId('submit-button').click()
  await fieldOf(page, 'Sleep Duration').getByTestId('field-error').waitFor()
  await fieldOf(page, 'Sleep Duration').getByRole('textbox').first().fill('8')
  await choose(page, 'Fatigue', 'Müde')
  await choose(page, 'Muscle Soreness', 'Leicht')
  await page.getByTestId('submit-button').click()
  await fieldOf(page, 'Body Weight (kg)').getByTestId('field-error').waitFor()
  await typeInto(page, 'Body Weight (kg)', '62,5')
  await page.getByTestId('submit-button').click()
  await page.getByTestId('submit-button').waitFor({ state: 'detached' })
  const { rows } = await savedEntry({ requests })
  assert.equal(rows[0]['Fatigue'], 'Tired')
  assert.equal(rows[0]['Body Weight (kg)'], '62.5')
})

journey('what somebody is writing outlasts links, other forms, and the session', async ({ page, control }) => {
  const press = (name: string) => page.getByRole('button', { name }).click()
  await signInAs(page, 'maya.thornton')
  await receiveLink(page, formLink('maya.thornton', 101))
  await typeInto(page, 'Comments', 'Slept well.')
  await receiveLink(page, 'https://login.example.com/settings')
  await page.getByText('All unsaved data will be lost.').waitFor()
  await press('Cancel')

  // The second form opens over the first, so from here on two unsaved entries are at stake.
  await receiveLink(page, formLink('maya.thornton', 108))
  await typeInto(page, 'Weight (kg)', '70')
  // The app learns of it only by the next request, which is the save below.
  await control('site', { endSessions: true })
  await inFront(page, 'submit-button').click()
  await page.getByText('Your session has expired. Please log in again.').waitFor()
  await press('Sign in')
  // Somebody else takes the device, and leaves it again.
  await page.getByTestId('username-field').fill('ruby.sinclair')
  await page.getByTestId('password-field').fill('Northside7')
  await press('Sign in')
  await page.getByRole('tab', { name: 'Settings' }).click()
  await press('Ruby Sinclair')
  await press('Sign out')
  await fillSignIn(page, { username: 'maya.thornton' })
  // After signing in, each unsaved entry asks in a dialog of its own. They come in the order in
  // which the forms were opened, so Body Measurements ends up in front again.
  const goOnWith = (form: string) =>
    page.getByRole('dialog', { name: form }).getByRole('button', { name: 'Go on' }).click()
  await goOnWith('Daily Wellness')
  await goOnWith('Body Measurements')
  await fieldOf(page, 'Weight (kg)').waitFor()
  await inFront(page, 'submit-button').click()

  // The form below has something to lose, so saving the other one leads there.
  await fieldOf(page, 'Weight (kg)').waitFor({ state: 'detached' })
  assert.equal(await fieldOf(page, 'Comments').getByRole('textbox').inputValue(), 'Slept well.')
  await press('Back')
  await press('Discard entry')
  await page.getByRole('tab').first().waitFor()
})
