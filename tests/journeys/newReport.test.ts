import assert from 'node:assert/strict'

import { journey } from './journey.ts'
import { signInAs } from './signInAs.ts'

journey('a coach builds a report of some athletes in three steps', async ({ page, control, requests }) => {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Reports' }).click()
  await press('New report')

  // Nobody waits for athletes that a group doesn't have.
  const switchTo = async (group: string) => {
    await press('Switch')
    await page.getByPlaceholder('Search all groups and athletes').fill(group)
    await page.getByText(group, { exact: true }).last().click()
    await press(`Load ${group}`)
  }
  const addFilterOn = async (field: string) => {
    await page.getByRole('combobox').last().click()
    await page.getByRole('radio', { name: 'Daily Wellness', exact: true }).click()
    await press('Add filter')
    await page.getByRole('combobox', { name: 'Select field' }).click()
    await page.getByRole('radio', { name: field, exact: true }).click()
  }
  await switchTo('Camp 2019')
  await page.getByText('No options found.').waitFor()
  await switchTo('Swimming')

  await page.getByRole('combobox', { name: 'Select people' }).click()
  await page.getByRole('checkbox', { name: 'Liam Castro' }).click()
  await page.getByRole('button', { name: /^Apply \(13/ }).click()
  await page.getByText('(13) Selected').waitFor()
  await press('Next')

  await addFilterOn('Fatigue')
  // A filter without a value narrows nothing.
  await press('Next')
  await page
    .getByRole('button', { name: 'Period of time' })
    .or(page.getByRole('radio', { name: 'Period of time' }))
    .click()

  // Whoever goes back to the people keeps the dates.
  await press('Back')
  await press('Back')
  await press('Next')
  await addFilterOn('Wellness Score')
  await page.getByRole('combobox', { name: 'Filter', exact: true }).click()
  await page.getByRole('radio', { name: 'Greater than', exact: true }).click()
  // Many keyboards have a comma alone.
  await page.getByPlaceholder('Enter value').fill('7,5')
  // It is still there after a moment without a connection.
  await page.context().setOffline(true)
  await page.getByRole('button', { name: 'Add filter' }).waitFor({ state: 'detached' })
  await page.context().setOffline(false)
  await page.getByRole('button', { name: 'Add filter' }).waitFor()
  await press('Next')
  await page.getByText('All History', { exact: true }).waitFor()

  // A session that ends here takes nothing of it away.
  await control('site', { endSessions: true })
  await press('Generate report')
  await press('Sign in')
  await page.getByTestId('password-field').fill('Northside7')
  await press('Sign in')

  await page.getByRole('heading', { name: 'Daily Wellness' }).waitFor()
  await page.getByText('Maya Thornton').first().waitFor()
  assert.equal(await page.getByText('Liam Castro').count(), 0)
  const sent = (await requests()).findLast(({ path }) => path.endsWith('/report/save'))
  const { filters, formIDToFieldName } = Object(Object.values(Object(sent?.body))[0])
  assert.deepEqual(
    filters.filters.map(({ fieldName, value }: Record<string, unknown>) => [fieldName, value]),
    [['Wellness Score', '7.5']],
  )
  assert.ok(formIDToFieldName['101'].includes('Wellness Score'))
})

journey('a report of everybody is also about who joins later', async ({ page, address, control }) => {
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click()
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Reports' }).click()
  await press('New report')
  // Whoever only looks at the people chooses nobody by name.
  await page.getByRole('combobox', { name: 'Select people' }).click()
  await press(/^Apply \(14/)
  await press('Next')

  // The forms in which the server keeps the tokens of connected apps are nobody's to read.
  await page.getByRole('radio', { name: 'Profile' }).click()
  await page.getByRole('combobox').last().click()
  await page.getByRole('radio', { name: 'Athlete Profile' }).waitFor()
  assert.equal(await page.getByRole('radio', { name: 'Token' }).count(), 0)
  await page.keyboard.press('Escape')

  await page.getByRole('radio', { name: 'Event' }).click()
  await page.getByRole('combobox').last().click()
  await page.getByRole('radio', { name: 'Daily Wellness', exact: true }).click()
  await press('Next')
  await press('Generate report')
  await page.getByText('Maya Thornton').first().waitFor()
  await press('Select people')
  await press(/^Apply \(14/)
  await press('Save report')
  await page.getByText('Update current report').click()
  await page.getByText('Save report (selected athletes)').click()
  await page.getByPlaceholder('Enter report name').fill('The whole squad')
  await press('Save report')
  await page.getByText('Report saved.').waitFor()

  await control('group', { id: 501, athletes: 1 })
  await page.goto(address)
  await signInAs(page, 'martin.osei')
  await page.getByRole('tab', { name: 'Reports' }).click()
  await press('The whole squad')
  await press('Select people')
  await page.getByRole('button', { name: 'Apply (15 selected)' }).waitFor()
})
