/*
 * Lets two people work on the same entry or report at once, each in a browser page of their own,
 * and checks that neither save wipes out the other's change. The order of steps carries the tests:
 * one side has to load its copy before the other saves, and save its own only afterwards. What
 * counts as kept is read from the last recorded save request, or from the report after a fresh
 * load.
 */
import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { findStored } from './findStored.ts'
import { type Journey, journey } from './journey.ts'
import { entryLink, formLink, receiveLink, reportLink } from './receiveLink.ts'
import { scrollDown } from './scrollDown.ts'
import { signInAs } from './signInAs.ts'

const [BODY_MEASUREMENTS, MAYA] = [108, 11]

/**
 * Both ids are turned into numbers before they are compared, so it makes no difference whether the
 * stored ones are numbers or digits in a text.
 */
const findEntry = () =>
  findStored(({ formId, userId }) => Number(formId) === BODY_MEASUREMENTS && Number(userId) === MAYA)

const fieldOf = (page: Page, name: string) => page.getByTestId(`form.field.${name}`).getByRole('textbox')

const save = async (page: Page) => {
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
}

/** Maya on the page of the journey, and her coach on one of his own. */
const signInBoth = async ({ address, page }: Journey) => {
  // A page made by the browser itself gets a context of its own, with separate storage, so the two
  // sign-ins don't disturb each other. `browser()` can be null, which the assertion below catches.
  const coach = await page.context().browser()?.newPage({ locale: 'en-GB' })
  assert.ok(coach)
  await coach.goto(address)
  await Promise.all([signInAs(page, 'maya.thornton'), signInAs(coach, 'martin.osei')])
  return coach
}

/**
 * Opens the entry, changes the remark alone and saves, all while the athlete's page stays as it
 * is. It closes the coach's page at the end, so it can be called once for each coach.
 */
const remarkOn = async (coach: Page, id: number) => {
  await receiveLink(coach, entryLink('martin.osei', BODY_MEASUREMENTS, id))
  await scrollDown(fieldOf(coach, 'Weight (kg)'), fieldOf(coach, 'Remark'))
  await fieldOf(coach, 'Remark').fill('New scale')
  await save(coach)
  await coach.close()
}

/**
 * Reads what the latest save sent, not what a page displays. The id shows whether that save went
 * to the existing entry or to another one.
 */
const lastSaved = async ({ requests }: Journey) => {
  const saved = (await requests()).findLast(({ path }) => path.endsWith('event/saveIEvent'))
  const { id, rows } = Object(saved?.body).event.value
  return { id: Number(id), weight: rows[0]['Weight (kg)'], remark: rows[0].Remark }
}

journey('who saves an entry keeps what somebody else has saved in it meanwhile', async (walk) => {
  const { page } = walk
  const id = findEntry()
  const coach = await signInBoth(walk)
  await receiveLink(page, entryLink('maya.thornton', BODY_MEASUREMENTS, id))
  await fieldOf(page, 'Weight (kg)').fill('70')
  // The athlete's form was loaded before this remark existed and is saved after it. The remark can
  // therefore reach her save only if the app brings in what has been stored meanwhile.
  await remarkOn(coach, id)
  await save(page)
  assert.deepEqual(await lastSaved(walk), { id, weight: '70.0', remark: 'New scale' })
})

journey('whose save was never answered says whether the entry is there, and corrected since', async (walk) => {
  const { control, page, requests } = walk
  const coach = await signInBoth(walk)
  await receiveLink(coach, formLink('martin.osei', BODY_MEASUREMENTS))
  await fieldOf(coach, 'Weight (kg)').fill('90')
  await save(coach)
  await coach.getByTestId('submit-button').waitFor({ state: 'detached' })
  // The lookbehind leaves just the digits: a path that ends in "/event/512" gives "512". Other
  // paths give an empty list, which `flatMap` drops.
  const [readBack] = (await requests()).flatMap(({ path }) => /(?<=\/event\/)\d+$/.exec(path) ?? [])
  // The site counts them.
  const id = Number(readBack) + 1

  await receiveLink(page, formLink('maya.thornton', BODY_MEASUREMENTS))
  await fieldOf(page, 'Weight (kg)').fill('70')
  // One save reaches the site without its answer coming back. With `times: 1` the later save is
  // answered again.
  await control('fault', { operation: 'event/saveIEvent', drop: 'reply', times: 1 })
  await page.getByTestId('submit-button').click()
  await page.getByRole('button', { name: 'OK' }).click()
  // The coach can open the entry by its id only if the unanswered save did arrive. His remark also
  // makes the stored entry newer than what the athlete's form knows.
  await remarkOn(coach, id)
  await fieldOf(page, 'Weight (kg)').fill('71')
  await page.getByTestId('submit-button').click()
  await page.getByRole('button', { name: 'The same one: update it' }).click()
  await page.getByText('Saved!').waitFor()
  // The same id shows that the second attempt updated the entry instead of adding another, and the
  // remark shows that the coach's correction survived it.
  assert.deepEqual(await lastSaved(walk), { id, weight: '71.0', remark: 'New scale' })
})

const columnOf = (page: Page, name: string) => page.getByRole('columnheader', { name })
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

journey('two coaches who change one report keep what each has changed, and it stays where it was', async (walk) => {
  const { address, page, requests } = walk
  const update = async (where: Page) => {
    await press(where, 'Save report')
    await where.getByRole('dialog').getByRole('button', { name: 'Save report' }).click()
    await where.getByText('Report saved.').waitFor()
  }
  const openReport = async () => {
    await signInAs(page, 'martin.osei')
    await page.getByRole('tab', { name: 'Reports' }).click()
    await press(page, 'Who is sore this week?')
    await columnOf(page, 'Fatigue').waitFor()
  }
  await openReport()
  // Opening the report sent its id to the site. It is taken from that request to build the
  // colleague's link.
  const found = (await requests()).findLast(({ path }) => path.endsWith('report/findSavedReport'))
  const colleague = await page.context().browser()?.newPage({ locale: 'en-GB' })
  assert.ok(colleague)
  await colleague.goto(address)
  await signInAs(colleague, 'greta.lindqvist')
  await receiveLink(colleague, reportLink('greta.lindqvist', Object(found?.body).reportId))
  // The colleague has to have the report with this column on screen before the other coach removes
  // it. Otherwise there would be no outdated copy to save.
  await columnOf(colleague, 'Muscle Soreness').waitFor()

  await press(page, 'View fields')
  await page.getByRole('checkbox', { name: 'Muscle Soreness' }).click()
  await press(page, /^Apply/)
  await columnOf(page, 'Muscle Soreness').waitFor({ state: 'detached' })
  await update(page)

  // The colleague changes the period alone, from 7 days to 8, and doesn't touch the fields.
  await press(colleague, '7 Days')
  await press(colleague, 'One period more')
  await press(colleague, 'Apply changes')
  await colleague.getByRole('button', { name: '8 Days' }).waitFor()
  await update(colleague)
  // The column goes from the colleague's page too, although it was removed on the other one: the
  // save has joined both changes.
  await columnOf(colleague, 'Muscle Soreness').waitFor({ state: 'detached' })
  await colleague.close()

  // A fresh load drops what the page still held, so the 8 days and the missing column have to come
  // from the stored report.
  await page.goto(address)
  await openReport()
  await page.getByRole('button', { name: '8 Days' }).waitFor()
  assert.equal(await columnOf(page, 'Muscle Soreness').count(), 0)
})
