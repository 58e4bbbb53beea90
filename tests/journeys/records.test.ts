/*
 * Fills in a form whose venue comes from a database and whose relay partners come from the group,
 * saves it, and opens the saved entry again. Both ends are checked: what the page shows, and what
 * the request log says was sent. The second half depends on the first, because the id of the entry
 * is taken from a request that follows the save.
 */
import assert from 'node:assert/strict'

import { journey } from './journey.ts'
import { entryLink, formLink, receiveLink } from './receiveLink.ts'
import { signInAs } from './signInAs.ts'

const COMPETITION = 107

journey('a venue fills its fields, and the relay is chosen among the group', async ({ page, requests }) => {
  const field = (name: string) => page.getByTestId(`form.field.${name}`)
  await signInAs(page, 'martin.osei')
  await receiveLink(page, formLink('martin.osei', COMPETITION))

  await field('Venue').getByTestId('database-field-button').click()
  await page.getByTestId('database.search-bar').fill('merr')
  // The disappearance of the other venue shows that the search has been applied; going on earlier
  // could act on the unfiltered list.
  await page.getByRole('radio', { name: 'Harbour Baths, Northport' }).waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Expand: Lake Merrin, Merrin' }).click()
  await page.getByText('Altitude (m)').waitFor()
  await page.getByTestId('database.search-bar').fill('harb')
  await page.getByRole('button', { name: 'Expand: Harbour Baths, Northport' }).click()
  await page.getByText('Altitude (m)').waitFor()
  await page.getByRole('radio', { name: 'Harbour Baths, Northport' }).last().click()
  await field('Venue').getByText('Harbour Baths, Northport').waitFor()
  // Course and City are never typed here. They have to follow from the chosen venue.
  await field('Course').getByText('25 m').waitFor()
  assert.equal(await field('City').getByRole('textbox').inputValue(), 'Northport')

  await field('Relay Partners').getByRole('combobox').click()
  for (const name of ['Nora Haugen', 'Liam Castro']) await page.getByRole('checkbox', { name }).click()
  await page.keyboard.press('Escape')
  await field('Relay Partners').getByText('Haugen Nora, Castro Liam').waitFor()

  await field('Event').getByRole('combobox').click()
  await page.getByText('200 m Medley', { exact: true }).click()
  await page.getByTestId('submit-button').click()
  await page.getByText('Saved!').waitFor()
  const saved = (await requests()).findLast(({ path }) => path.endsWith('/event/saveIEvent'))
  const [row] = Object.values(Object(saved?.body).event.value.rows)
  // A person is sent as id and name with &sep; between them, and people are parted by |, in the
  // order in which they were ticked: 14 before 13.
  assert.equal(Object(row)['Relay Partners'], '14&sep;Haugen Nora|13&sep;Castro Liam')
  assert.equal(Object(row)['Venue'], '30002|Harbour Baths, Northport|')

  await page.getByTestId('submit-button').waitFor({ state: 'detached' })
  // A path that ends in /event/ and digits is the entry being read; its last part, 57 in
  // /event/57, is the id.
  const readBack = (await requests()).findLast(({ path }) => /\/event\/\d+$/.test(path))
  await receiveLink(page, entryLink('martin.osei', COMPETITION, Number(readBack?.path.split('/').at(-1))))
  await field('Venue').getByTestId('database-field-button').click()
  assert.equal(await page.getByTestId('database.search-bar').inputValue(), 'Harbour Baths, Northport')
  await page.getByRole('radio', { name: 'Harbour Baths, Northport', checked: true }).waitFor()
})
