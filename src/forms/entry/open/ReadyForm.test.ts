import { escapedName } from '@/forms/engine'
import { column, entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { FormState } from '../values'
import { fillFromRecord } from './fillFromRecord'
import { followChanges } from './followChanges'
import { fillForm } from './ReadyForm'
import { createRunner, emptySources, sumRule } from './runnerForTests'

/**
 * The default is text, like the other values in a form, so two such fields open with the sum '2'.
 */
const number = (name: string) => ({ name, formItemType: 'Number', defaultValue: '1' })
const sum = { name: 'Sum', formItemType: 'Calculation', properties: { equation: 'First + Second' } }
const ill = { formType: 'EVENT', matchAll: true, filters: [{ fieldName: 'Ill', operator: 'Equal To', value: 'Yes' }] }

/**
 * Follows the order of real use: the form is filled first and followed afterwards. Tests that need
 * a saved entry or several athletes call fillForm themselves, because this helper passes on
 * nothing but form properties.
 */
async function open(fields: Parameters<typeof openViewModel>[0], properties?: Record<string, string>) {
  const calculation = createRunner(sumRule)
  const viewModel = openViewModel(fields, properties && { properties })
  const ready = await fillForm(viewModel, calculation.runner, emptySources)
  const stop = followChanges(ready)
  return { ...ready, ready, calculation, stop }
}

test('a form opens with its sums, and nobody has changed it', async () => {
  const { form } = await open([number('First'), number('Second'), sum])
  expect(form.values['Sum']).toBe('2')
  expect(form.dirty).toBe(false)
})

test('a late answer leaves what was typed since, and one that was overtaken changes nothing', async () => {
  const { form, calculator, calculation } = await open([number('First'), number('Second'), sum])
  // From here on a calculation stays under way until answer() is called, which leaves room to type
  // in between.
  const answer = calculation.hold()
  form.setFieldValue('First', '10')
  void calculator.calculateFields()
  form.setFieldValue('Second', '20')
  await answer()
  // The calculation began with First 10 and Second still 1, so it brings 11. It writes its own
  // field and leaves the 20 that was typed meanwhile.
  expect(form.values).toMatchObject({ First: '10', Second: '20', Sum: '11' })

  // Two calculations are now under way, for 10 + 20 and for 10 + 30. The first answer, 30, is
  // already overtaken and must be dropped, so Sum stays 11 until the second brings 40.
  void calculator.calculateFields()
  form.setFieldValue('Second', '30')
  void calculator.calculateFields()
  await answer()
  expect(form.values['Sum']).toBe('11')
  await answer()
  expect(form.values['Sum']).toBe('40')
})

test('a change has the form checked and calculated, and what a calculation writes starts no other', async () => {
  // Only setImmediate stays real, so work that waits on it goes on while the test moves the clock
  // by hand.
  jest.useFakeTimers({ doNotFake: ['setImmediate'] })
  const { form, calculation, stop } = await open([number('First'), number('Second'), sum])
  // Spied on after opening, so the calculation that filled the form is not counted.
  const run = jest.spyOn(calculation.runner, 'runCalculations')
  form.setFieldValue('First', 'ten')
  expect(form.errors.get('First')).toBe('First must be a number')
  form.setFieldValue('First', '10')
  expect(form.errors.size).toBe(0)
  // The engine works during the pause.
  await jest.advanceTimersByTimeAsync(199)
  expect(form.values['Sum']).toBe('2')
  await jest.advanceTimersByTimeAsync(1)
  expect(form.values['Sum']).toBe('11')
  await jest.advanceTimersByTimeAsync(1000)
  // Two edits within one pause lead to one run. The 11 written to Sum is itself a change of the
  // form, and if it counted as an edit, another run would have followed within this second.
  expect(run).toHaveBeenCalledTimes(1)
  stop()
  jest.useRealTimers()
})

test('what is changed for several athletes at once is calculated for each of them', async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate'] })
  const params = { isGroupEntry: true, userIds: [3, 4, 5] }
  const viewModel = openViewModel([number('First'), number('Second'), sum], { params })
  const { runner } = createRunner(sumRule)
  const run = jest.spyOn(runner, 'runCalculations')
  const ready = await fillForm(viewModel, runner, emptySources)
  const stop = followChanges(ready)
  // In a group entry a value is a list with one place for each athlete, in the order of userIds.
  ready.form.setFieldValue('First', ['1', '7', '7'])
  await jest.advanceTimersByTimeAsync(1000)
  expect(ready.form.values['Sum']).toEqual(['2', '8', '8'])
  // The first athlete's value equals the default, yet an entry for that athlete is passed along
  // too.
  expect(run.mock.lastCall?.[3]?.map(({ value }) => value.userId)).toEqual(['3', '4', '5'])
  stop()
  jest.useRealTimers()
})

test('every field that shows is checked, and none that is hidden, also in a table', async () => {
  const symptoms = { name: 'Symptoms', formItemType: 'Single Line Text', required: true, applicableWhen: ill }
  const hidden = column('Code', { required: true, properties: { visibility: 'Hidden' } })
  const sets = column('Sets', { defaultValue: '3', properties: { 'table-rows': '1' } })
  const { form } = await open([{ name: 'Ill', formItemType: 'Yes / No' }, symptoms, sets, hidden])
  expect(form.validateForm()).toEqual({})
  form.setFieldValue('Ill', 'Yes')
  expect(form.validateForm()).toEqual({ Symptoms: 'Symptoms is required' })
})

test('choices go when another answer no longer offers them, and only those', async () => {
  // An option that ends in a colon is a heading, and the options below it are offered when the
  // other field has that answer. Sprints stands under both headings, so it outlives a change from
  // Pool to Gym.
  const options = ['Pool:', 'Technique', 'Sprints', 'Gym:', 'Power', 'Sprints']
  const properties = { 'conditional-option': 'Type' }
  const { form } = await open([
    { name: 'Type', formItemType: 'Dropdown', options: ['Pool', 'Gym'], defaultValue: 'Pool' },
    { name: 'Focus', formItemType: 'Dropdown', options, properties, defaultValue: 'Technique' },
    { name: 'Goals', formItemType: 'Multiple Selection', options, properties, defaultValue: 'Sprints|Technique' },
    { name: 'Notes', formItemType: 'Single Line Text', properties, defaultValue: 'Slept well.' },
  ])
  expect(form.values).toMatchObject({ Focus: 'Technique', Goals: 'Sprints|Technique' })
  form.setFieldValue('Type', 'Gym')
  // Technique belongs to Pool alone, so Focus is emptied, while Goals loses just that part of its
  // list. Notes carries the same property but has no options to compare with, so its text stays.
  expect(form.values).toMatchObject({ Focus: '', Goals: 'Sprints', Notes: 'Slept well.' })
})

test('a choice stays that depends on a field which the app does not show', async () => {
  const { form } = await open([
    { name: 'Type', formItemType: 'Editable Dropdown', options: ['Pool', 'Gym'] },
    {
      name: 'Focus',
      formItemType: 'Dropdown',
      options: ['Pool:', 'Technique', 'Gym:', 'Power'],
      properties: { 'conditional-option': 'Type' },
      defaultValue: 'Power',
    },
  ])
  expect(form.values['Focus']).toBe('Power')
})

test('a choice stays that depends on an answer which is no option any more, until there is another', async () => {
  const options = ['Pool:', 'Technique', 'Gym:', 'Power']
  // The saved answer is kept apart as unread because Weights is not among the options. Type
  // therefore looks empty, which must not be taken as a reason to clear Focus.
  const savedEvent = entryOf({ Type: null, Focus: 'Power' }, { id: 5, unread: { Type: 'Weights' } })
  const viewModel = openViewModel(
    [
      { name: 'Type', formItemType: 'Dropdown', options: ['Pool', 'Gym'] },
      { name: 'Focus', formItemType: 'Dropdown', options, properties: { 'conditional-option': 'Type' } },
    ],
    { savedEvent },
  )
  const ready = await fillForm(viewModel, createRunner(sumRule).runner, emptySources)
  const stop = followChanges(ready)
  expect(ready.form.values['Focus']).toBe('Power')
  ready.form.setFieldValue('Type', 'Pool')
  expect(ready.form.values['Focus']).toBe('')
  stop()
})

test('in a table a choice stays whose answer to the question before is no option any more, and formulas get that answer', async () => {
  const options = ['Pool:', 'Technique', 'Gym:', 'Power']
  const fields = [
    column('Type', { formItemType: 'Dropdown', options: ['Pool', 'Gym'] }),
    column('Focus', { formItemType: 'Dropdown', options, properties: { 'conditional-option': 'Type' } }),
    { name: 'First type', formItemType: 'Text Calculation', properties: { equation: 'Type' } },
  ]
  const rows = { 0: { Type: 'Weights', Focus: 'Power' }, 1: { Type: 'Gym', Focus: 'Power' } }
  // The first view model serves to read the raw rows into an entry, which the second one then
  // opens.
  const savedEvent = openViewModel(fields).selectedForm.read({
    type: 'event',
    value: { id: 5, userId: 1, formId: 12, rows },
  })!
  const { runner } = createRunner(({ Type = '' }) => ({ 'First type': Type }))
  const ready = await fillForm(openViewModel(fields, { savedEvent }), runner, emptySources)
  const stop = followChanges(ready)
  expect(ready.form.values).toMatchObject({ Type: ['', 'Gym'], Focus: ['Power', 'Power'], 'First type': 'Weights' })
  ready.form.setFieldValue('Type', ['', 'Pool'])
  // Each row is judged by its own answer. Row 0 still has none, so Power stays there, while row 1
  // went from Gym to Pool, which does not offer it.
  expect(ready.form.values['Focus']).toEqual(['Power', ''])
  ready.form.setFieldValue('Type', ['Pool', 'Pool'])
  expect(ready.form.values['Focus']).toEqual(['', ''])
  stop()
})

test('a choice that depends on a calculated answer is kept when the form opens, and goes when it is no longer offered', async () => {
  const viewModel = openViewModel([
    { name: 'Type', formItemType: 'Option Calculation', options: ['Pool', 'Gym'], properties: { equation: '"Gym"' } },
    ...['Power', 'Sprints'].map((defaultValue) => ({
      name: defaultValue,
      formItemType: 'Dropdown',
      options: ['Pool:', 'Sprints', 'Gym:', 'Power'],
      properties: { 'conditional-option': 'Type' },
      defaultValue,
    })),
    { name: 'Text', formItemType: 'Text Calculation', properties: { equation: 'Sprints' } },
  ])
  const { runner } = createRunner(({ Sprints = '' }) => ({ Type: 'Gym', Text: Sprints }))
  const { form } = await fillForm(viewModel, runner, emptySources)
  // Type is empty until the first calculation, so choices can be judged only after it. Gym then
  // keeps Power and removes Sprints. Text is null because it was worked out again without the
  // removed choice, all before the form counts as open.
  expect(form.values).toMatchObject({ Type: 'Gym', Power: 'Power', Sprints: '', Text: null })
  expect(form.dirty).toBe(false)
})

test('a chosen record fills the fields that are named like its columns, from a cell those of its row', () => {
  const record = { id: 7, rows: { 0: { 'Height (m)': '12', City: 'Northport', Course: '50 m' } } }
  const form = new FormState({ __startTime: 0, __finishTime: 0, [escapedName('Height (m)')]: '', City: ['a', 'b'] })
  // The path [1] means row 1: City is a list and changes there, while the height is a single value
  // and is filled as a whole. It is found under its escaped name.
  fillFromRecord(form, record, [1])
  const filled = { City: ['a', 'Northport'], [escapedName('Height (m)')]: '12' }
  expect(form.values).toEqual({ ...form.values, ...filled })
  expect(form.values).not.toHaveProperty('Course')
  // Without a path no row is known, so the list in City is left alone instead of being replaced by
  // one text.
  fillFromRecord(form, { id: 8, rows: { 0: { City: 'Merrin' } } })
  expect(form.values).toMatchObject(filled)
})

test('in a group entry, a chosen record fills the fields of its athlete, and no table turns into a text', async () => {
  const params = { isGroupEntry: true, userIds: [3, 4] }
  const viewModel = openViewModel(
    [{ name: 'City', formItemType: 'Single Line Text' }, column('Course', { defaultValue: '25 m' })],
    { params },
  )
  const { form } = await fillForm(viewModel, createRunner(sumRule).runner, emptySources)
  const record = { id: 7, rows: { 0: { City: 'Northport', Course: '50 m' } } }
  fillFromRecord(form, record, [1])
  // Course is a list of rows within a list of athletes. The path [1] reaches an athlete but no
  // row, so City can be filled and Course cannot.
  expect(form.values).toMatchObject({ City: ['', 'Northport'], Course: [['25 m'], ['25 m']] })
  // With athlete 0 and row 0 both given, the path reaches a single cell of Course, and City uses
  // just the athlete's index.
  fillFromRecord(form, record, [0, 0])
  expect(form.values).toMatchObject({ City: ['Northport', 'Northport'], Course: [['50 m'], ['25 m']] })
})
