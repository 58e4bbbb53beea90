/*
 * Checks the list of forms that a user can pick from: which summaries are kept, how they are
 * grouped and named, and what becomes of the list when a request fails or its answer comes too
 * late. Each test makes its own catalogue and hands it the request to run, so no server is needed.
 * Translations, however, go into the shared i18n object and outlast the test that adds them.
 */
import { autorun } from 'mobx'

import type { FormSummary } from '@/api'
import type { FormCategoryGroup } from '@/forms/engine'
import { i18n } from '@/i18n'

import { FormCatalogue } from './FormCatalogue'
import { offeredGroups } from './offeredGroups'

const summary = (id: number, name: string, more: Partial<FormSummary> = {}): FormSummary => ({ id, name, ...more })

/**
 * The summaries with id 0, with an empty name and with the access token never get into the
 * catalogue. The read-only one and the activity one do, but are not offered for entry.
 */
const FORMS = [
  summary(3, 'Wellness', { mainCategory: 'Monitoring' }),
  summary(1, 'Body Measurements', { mainCategory: 'Monitoring', groupEntryEnabled: false }),
  summary(2, 'Archive', { isReadOnly: true }),
  summary(4, 'HealthKit Activity'),
  summary(5, 'Travel'),
  summary(0, 'No id'),
  summary(6, ''),
  summary(7, 'Polar Access Token'),
]

const fetched = async (forms: FormSummary[] | undefined) => {
  const catalogue = new FormCatalogue()
  await catalogue.refresh(() => Promise.resolve(forms))
  return catalogue
}

/**
 * Takes the names that are shown, which may differ from the forms' own; null groups give
 * undefined.
 */
const outline = (groups: readonly FormCategoryGroup[] | null) =>
  groups?.map(({ name, forms }) => [name, forms.map((form) => form.displayName)])

test('forms for entry are listed by category, under the names that the user reads', async () => {
  i18n.addResources('en', { 'form.travel': 'Travelling', 'form.body-measurements.category': 'Body' })
  const { groups, all } = await fetched(FORMS)
  expect(all.map(({ name }) => name)).toEqual([
    'Archive',
    'Body Measurements',
    'HealthKit Activity',
    'Travel',
    'Wellness',
  ])
  // The category's translation is found under one form's key, yet it renames the group for both
  // forms in it. A form without a category lands in a group without a name.
  expect(outline(groups)).toEqual([
    ['Body', ['Body Measurements', 'Wellness']],
    [undefined, ['Travelling']],
  ])
  const offered = (offer: object) =>
    outline(offeredGroups(groups ?? [], { search: '', isGroupEntry: false, kioskFormIds: null, ...offer }))
  expect(offered({ search: 'TRAVELLING' })).toEqual([[undefined, ['Travelling']]])
  // "bod" occurs only in the category's name, so a match there keeps the forms below it. Body
  // Measurements still drops out because it allows no group entry.
  expect(offered({ search: 'bod', isGroupEntry: true })).toEqual([['Body', ['Wellness']]])
  // The kiosk gives its ids as text, while the summaries have numbers.
  expect(offered({ kioskFormIds: ['5'] })).toEqual([[undefined, ['Travelling']]])
})

test('the names follow the language, and what the site says of it later', async () => {
  i18n.addResources('en', { 'form.travel': 'Travelling' })
  const catalogue = await fetched([summary(5, 'Travel')])
  const shown: unknown[] = []
  // Runs once immediately, which records the English name, and again whenever something it read
  // changes.
  const stop = autorun(() => shown.push(catalogue.visible[0]?.displayName))
  i18n.addResources('fr', { 'form.travel': 'Voyage' })
  i18n.changeLanguage('fr')
  i18n.addResources('fr', { 'form.travel': 'Déplacement' })
  stop()
  // Stands before the expectation, since a failing one would skip whatever follows it.
  i18n.startAnew()
  // Compared as sets, so it doesn't matter how often the autorun repeats a name.
  expect(new Set(shown)).toEqual(new Set(['Travelling', 'Voyage', 'Déplacement']))
})

test('one form without a name that can be shown takes no other from the list', async () => {
  // Spread last below, this replaces the valid name with an object and the category with an array.
  const odd: object = { name: { de: 'Schlaf' }, mainCategory: ['Monitoring'] }
  const { all } = await fetched([{ ...summary(7, ''), ...odd }, summary(8, 'Sleep', { mainCategory: 'Monitoring' })])
  expect(all.map(({ name }) => name)).toEqual(['Sleep'])
})

test('a failure is told apart from an empty list, and leaves what was there', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const failure = new Error('No connection')
  const catalogue = await fetched([])
  expect(catalogue).toMatchObject({ groups: [], failure: null })
  await catalogue.refresh(() => Promise.resolve(FORMS))
  // The refresh itself must not reject, or this await would end the test; the error is kept on the
  // catalogue instead.
  await catalogue.refresh(() => Promise.reject(failure))
  expect(catalogue).toMatchObject({ failure, isRefreshing: false })
  expect(catalogue.groups).toHaveLength(2)

  // A String object passes for an array only in its type: it is truthy and has a length, but lacks
  // the array methods, hence the TypeError expected below.
  const maintenancePage: never[] = Object('<html></html>')
  await catalogue.refresh(() => Promise.resolve(maintenancePage))
  expect(catalogue).toMatchObject({ failure: expect.any(TypeError), isRefreshing: false })
})

test('an answer for a user who has left reaches nobody', async () => {
  const catalogue = new FormCatalogue()
  const answer = Promise.withResolvers<FormSummary[]>()
  const request = jest.fn(() => answer.promise)
  const refreshing = catalogue.refresh(request)
  // Not awaited, as the answer is still open. A second refresh during the first sends no request
  // of its own.
  void catalogue.refresh(request)
  expect(request).toHaveBeenCalledTimes(1)
  catalogue.clear()
  // The answer arrives only after the clearing, so groups must stay null, which differs from the
  // empty list of a site without forms.
  answer.resolve(FORMS)
  await refreshing
  expect(catalogue).toMatchObject({ groups: null, isRefreshing: false })
})
