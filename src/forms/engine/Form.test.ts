/*
 * Checks how a form definition in the server's nested shape becomes a `Form` with fields, tables,
 * roles, policies, translation keys and default values. Most tests go through `createForm`, which
 * runs the real conversion and constructor, so a failure may stem from either step. Only the
 * policy test opens its form, because the other values asked for here don't need an owner.
 */
import { conditionalOptionsParser } from './Field'
import { Form, type FormUse } from './Form'
import { getDefaultFieldValue } from './getDefaultFieldValue'
import { klFormToSimpleJSON } from './klFormToSimpleJSON'

type Item = { name: string; [member: string]: unknown }

/**
 * Puts all items in a single section. An item is a Number field unless it names a `formItemType`
 * itself, and `form` can replace the id, name or properties.
 */
const createForm = (items: Item[], settings?: FormUse, form = {}) =>
  new Form(
    klFormToSimpleJSON({
      id: 1,
      name: 'Strength',
      ...form,
      children: [{ children: [{ children: items.map((item) => ({ value: { formItemType: 'Number', ...item } })) }] }],
    }),
    settings,
  )

// "Note" ends the run of table fields, so "Split" starts a second table.
test('table fields that follow each other share a table', () => {
  const form = createForm([
    { name: 'Date' },
    { name: 'Exercise', multipleRecords: true },
    { name: 'Weight', multipleRecords: true },
    { name: 'Note' },
    { name: 'Split', multipleRecords: true },
  ])
  expect(form.tables.map(({ fields }) => fields.map(({ name }) => name))).toEqual([['Exercise', 'Weight'], ['Split']])
})

// "x" comes before any header and is dropped. The second "A:" opens a list that is never stored,
// so "mid" goes with it, while "B:" keeps its empty group.
test('options under a header form a group; the first group of a name counts', () => {
  expect(conditionalOptionsParser(['x', 'A:', 'low', 'high', 'B:', 'A:', 'mid'])).toEqual({ A: ['low', 'high'], B: [] })
})

// Roles left out take the defaults of `Form`: no coach, but an athlete. The "Athlete Only" row
// therefore has to turn the athlete off.
test.each([
  ['Coaches Only', { userACoach: true }, true],
  ['Coaches Only', {}, false],
  ['Athlete Only', { userACoach: true, userAnAthlete: false }, false],
  ['Nobody', { userACoach: true }, false],
  ['Everybody', {}, true],
])('a field for %j can be entered with the roles %j: %j', (restriction, roles, expected) => {
  const form = createForm([{ name: 'Load', properties: { 'field-entry-restriction': restriction } }], roles)
  expect(form.formFields[0]?.canBeEntered).toBe(expected)
})

// `openIn` has to come before `entryIsRestricted`, which reads the user's policies from the owner
// and would throw without one.
test.each([
  ['7', [7], false],
  ['7', [8], true],
  ['7,8', [7, 8], true],
  ['', [], false],
])('a field with the policy %j is restricted for a user with %j: %j', (policy, restrictionPolicyIds, expected) => {
  const form = createForm([{ name: 'Load', properties: { 'Restriction.Policies': policy } }])
  form.openIn({ restrictionPolicyIds, getPerformanceStandardRules: () => undefined })
  expect(form.formFields[0]?.entryIsRestricted).toBe(expected)
})

test('health forms go by their plural where they have one', () => {
  const properties = { 'form-plural': 'Activities' }
  expect(createForm([], {}, { name: 'HealthKit Activity', properties }).translationKeys.name).toEqual({
    key: 'form.healthkit-activity',
    default: 'Activities',
  })
  expect(createForm([], {}, { properties }).translationKeys.name.default).toBe('Strength')
})

// "Pain +" and "Pain -" would share one key, as would "< 7 h" and "> 7 h", so each gets an empty
// key and only its default text. "None" is unique and keeps its key.
test('names and options whose translations would read the same keep the words of the form', () => {
  const [plus, , sleep] = createForm([
    { name: 'Pain +' },
    { name: 'Pain -' },
    { name: 'Sleep', options: ['< 7 h', '> 7 h', 'None'] },
  ]).formFields
  expect(plus?.translationKeys.name.key).toBe('')
  expect(sleep?.translationKeys.name.key).toBe('form.strength.element.sleep')
  const keys = sleep?.options?.map((option) => sleep.convertOptionToTranslationKey(option).key)
  expect(keys).toEqual(['', '', 'form.strength.sleep.none'])
})

const slider = { formItemType: 'Slider', options: ['Low', 'High'] }

// The last row expects noon today, local time, in milliseconds as text, so the hour of the run
// doesn't matter.
test.each([
  [{ properties: { 'choice-default': 'No Default Value', 'default-value': '5' } }, '5'],
  [{ properties: { 'choice-default': 'B', 'default-value': '5' } }, 'B'],
  [{ defaultValue: 'A', properties: { 'default-value': 'No Default Value' } }, 'A'],
  [{ ...slider, defaultValue: '' }, 'Low'],
  [slider, ''],
  [{ ...slider, defaultValue: '', multipleRecords: true }, ''],
  [{ properties: { 'date-default': 'Today' } }, String(new Date().setHours(12, 0, 0, 0))],
])('a field with %j starts as %j', (item, value) => {
  const [field] = createForm([{ name: 'Field', ...item }]).formFields
  expect(getDefaultFieldValue(field!)).toBe(value)
})
