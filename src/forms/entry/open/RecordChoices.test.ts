/*
 * Holds the choosing of a database record to its rules while answers arrive late, out of order or
 * not at all. A choice waits under its field's path until its record is there, and only the one
 * that still waits under that path may change the form. Conditions, row removals and what is typed
 * in the meantime all work on the same form, so the tests hold answers back and change the form in
 * between.
 */
import type { DatabaseRecord } from '@/api'
import { column, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { FormState } from '../values'
import { followConditions } from './followConditions'
import { RecordChoices } from './RecordChoices'

const chosen = (id: number) => ({ id, path: 'Venue', value: `${id}|Hall ${id}|` })
const recordOf = (id: number) => ({ id, rows: { 0: { City: `City ${id}` } } })

test('the record that was chosen last fills the form, whichever answer comes first, and a save waits for it', async () => {
  const viewModel = openViewModel(['Venue', 'City'].map((name) => ({ name, formItemType: 'Single Line Text' })))
  const form = new FormState(viewModel.getInitialValues())
  const records = new RecordChoices(viewModel, form)
  const answers: ((record: DatabaseRecord) => void)[] = []
  const ask = () => new Promise<DatabaseRecord>((answer) => answers.push(answer))

  // Text that is still being typed isn't among the values yet. Choosing flushes it first, so "Ci"
  // counts as entered before the choice, and the record may replace it.
  form.keepTyped('City', 'Ci', () => form.setFieldValue('City', 'Ci'))
  void records.choose(chosen(1), ask)
  // Takes the place of the first choice, as both have the path "Venue". From here on the first
  // answer belongs to nobody.
  void records.choose(chosen(2), ask)
  expect(records.chosenAt('Venue')).toBe(chosen(2).value)
  const settled = records.settle()
  answers[1]?.(recordOf(2))
  await settled
  form.flush()
  expect(form.values).toMatchObject({ City: 'City 2', Venue: '2|Hall 2|' })
  // The first record comes last and finds another choice, or none, under its path, so it is
  // dropped. The wait below lets its callbacks run; without it the check would pass before
  // anything could go wrong.
  answers[0]?.(recordOf(1))
  await new Promise(setImmediate)
  expect(form.values['City']).toBe('City 2')

  const failing = records.choose(chosen(3), () => Promise.reject(new Error('No connection')))
  // Asked while the failing choice is still under way. Once it has ended it is no longer in the
  // map, which is why the last settle resolves at once.
  await expect(records.settle()).rejects.toThrow('No connection')
  await expect(failing).rejects.toThrow('No connection')
  expect(form.values['City']).toBe('City 2')
  expect(records.chosenAt('Venue')).toBeUndefined()
  await records.settle()
})

test('a date that a record brings is the day that was entered there, in whatever time zone', async () => {
  const viewModel = openViewModel([
    { name: 'Venue', formItemType: 'Database' },
    { name: 'Opened', formItemType: 'Date' },
  ])
  const form = new FormState(viewModel.getInitialValues())
  // The number says 4 March, 01:00 UTC, and the text beside it 5 March, 12:00. The text wins, read
  // with the day first and in local time.
  const elsewhere = { Opened: String(Date.UTC(2024, 2, 4, 1)), Opened_dateformatstring_: '05/03/202412:00' }
  await new RecordChoices(viewModel, form).choose(chosen(1), async () => ({ id: 1, rows: { 0: elsewhere } }))
  expect(form.values['Opened']).toBe(String(new Date(2024, 2, 5, 12).getTime()))
})

test('what a record says to a question that is not asked waits for it', async () => {
  const filters = [{ fieldName: 'Away', operator: 'Equal To', value: 'Yes' }]
  const viewModel = openViewModel([
    { name: 'Venue', formItemType: 'Database' },
    { name: 'Away', formItemType: 'Yes / No' },
    { name: 'City', formItemType: 'Single Line Text', applicableWhen: { matchAll: true, filters } },
  ])
  const form = new FormState(viewModel.getInitialValues())
  const stop = followConditions({ form, viewModel })
  await new RecordChoices(viewModel, form).choose(chosen(1), async () => recordOf(1))
  // The record has an answer for City, but Away isn't "Yes" yet. The answer is kept aside and
  // comes in with the condition, without asking for the record again.
  expect(form.values['City']).toBe('')
  form.handleChange('Away', 'Yes')
  expect(form.values['City']).toBe('City 1')
  stop()
})

test('what is entered while a record is on its way stays', async () => {
  const names = ['Venue', 'City', 'Course', 'Notes']
  const form = new FormState(
    openViewModel(names.map((name) => ({ name, formItemType: 'Single Line Text' }))).getInitialValues(),
  )
  const records = new RecordChoices(openViewModel([]), form)
  form.setFieldValue('Course', '25 m')
  const answer = Promise.withResolvers<DatabaseRecord>()
  const choice = records.choose(chosen(1), () => answer.promise)
  // Differs from what the form held when the choice was made, so "Merrin" stays. Course was filled
  // before the choice and gives way to "50 m"; Notes is as empty as it was, so the record fills
  // it.
  form.setFieldValue('City', 'Merrin')
  // Visited, and left empty.
  form.setFieldValue('Notes', '')
  answer.resolve({ id: 1, rows: { 0: { City: 'Northport', Course: '50 m', Notes: 'Indoors' } } })
  await choice
  expect(form.values).toMatchObject({ Venue: chosen(1).value, City: 'Merrin', Course: '50 m', Notes: 'Indoors' })
})

test('a record follows its row when another one is deleted, and is dropped with its own', async () => {
  const viewModel = openViewModel([column('Venue'), column('City')])
  const rows = { Venue: ['', '', '', ''], City: ['a', 'b', 'c', 'd'] }
  const form = new FormState({ __startTime: 0, __finishTime: 0, ...rows })
  const records = new RecordChoices(viewModel, form)
  const answer = Promise.withResolvers<DatabaseRecord>()
  const choices = [1, 2].map((row) => records.choose({ ...chosen(row), path: `Venue[${row}]` }, () => answer.promise))
  // Row 1 goes first and takes its choice with it, and the choice of row 2 moves to row 1. Then
  // row 0 goes, and that choice ends at row 0. The cities are "c" and "d" by then, and the record
  // replaces "c".
  for (const row of [1, 0]) form.removeRow({ keys: new Set(['Venue', 'City']), rows: [row] })
  expect(records.chosenAt('Venue[0]')).toBe(chosen(2).value)
  answer.resolve(recordOf(2))
  await Promise.all(choices)
  expect(form.values).toMatchObject({ Venue: [chosen(2).value, ''], City: ['City 2', 'd'] })
})
