import assert from 'node:assert/strict'

import type { Page } from 'playwright-core'

import { sites } from '../../site/data/sites.ts'
import { journey } from './journey.ts'
import { entryLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

const [BODY_MEASUREMENTS, MAYA] = [108, 11]

const findEntry = () => {
  const [northside] = sites
  assert.ok(northside)
  const { entries } = northside.history(northside.people(), northside.forms, new Date())
  const isMeant = ({ formId, userId }: (typeof entries)[number]) =>
    Number(formId) === BODY_MEASUREMENTS && Number(userId) === MAYA
  return Number(entries.find(isMeant)?.id)
}

const fieldOf = (page: Page, name: string) => page.getByTestId(`form.field.${name}`).getByRole('textbox')

const save = async (page: Page) => {
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
}

journey(
  'who saves an entry keeps what somebody else has saved in it meanwhile',
  async ({ address, page, requests }) => {
    const browser = page.context().browser()
    const coach = await browser?.newPage({ locale: 'en-GB' })
    assert.ok(coach)
    await coach.goto(address)
    const id = findEntry()
    await Promise.all([signInAs(page, 'maya.thornton'), signInAs(coach, 'martin.osei')])
    await receiveLink(page, entryLink('maya.thornton', BODY_MEASUREMENTS, id))
    await receiveLink(coach, entryLink('martin.osei', BODY_MEASUREMENTS, id))

    await fieldOf(page, 'Weight (kg)').fill('70')
    await fieldOf(coach, 'Remark').scrollIntoViewIfNeeded()
    await fieldOf(coach, 'Remark').fill('New scale')
    await save(coach)
    await coach.close()
    await save(page)

    const saved = (await requests()).findLast(({ path }) => path.endsWith('event/saveIEvent'))
    const [row] = Object.values<Record<string, string>>(Object(saved?.body).event.value.rows)
    assert.deepEqual([row?.['Weight (kg)'], row?.['Remark']], ['70.0', 'New scale'])
  },
)
