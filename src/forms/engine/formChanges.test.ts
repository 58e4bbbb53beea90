/*
 * Changes one thing about a form at a time and checks two answers about an entry made with the
 * earlier form: whether it can be sent as typed, and which answers lose their place. Both forms
 * come from the same list of fields, so the named change is the only difference between them.
 */
import type { EventValues } from './Event'
import { carryOver, isStillFor } from './formChanges'
import { column, openViewModel } from './viewModel/formForTests'

const pain = { name: 'Pain', formItemType: 'Dropdown', options: ['None', 'Some', 'A lot'] }
const signs = { name: 'Signs', formItemType: 'Multiple Selection', options: ['Cough', 'Fever', 'Rash'] }
const [note, sum, reps] = [{ name: 'Note' }, { name: 'Sum', formItemType: 'Calculation' }, column('Reps')]
const fields = [
  pain,
  signs,
  { name: 'Minutes', formItemType: 'Number' },
  { ...note, formItemType: 'Single Line Text' },
  sum,
  reps,
]
type Fields = Parameters<typeof openViewModel>[0]

const formOf = (given: Fields) => openViewModel(given).selectedForm
/**
 * Each field has an answer, so a lost one shows up. Sum is a calculation and wouldn't be listed
 * among the former answers.
 */
const typed = { Pain: 'Some', Signs: 'Cough|Fever', Minutes: 60, Note: 'Stairs', Sum: 3, Reps: ['8', ''] }
const replaced = (name: string, changes: object): Fields =>
  fields.map((field) => (field.name === name ? { ...field, ...changes } : field))

// Each row holds the change, the new fields, whether the entry can still be sent, and the lost
// answers. The last two can differ: when Note becomes a paragraph its text is carried over, yet
// the entry waits because an answered field has a new type.
test.each<[string, Fields, boolean, [string, unknown][]]>([
  ['texts and the order of fields', replaced('Pain', { instructions: 'Since when?' }).toReversed(), true, []],
  ['another option', replaced('Pain', { options: ['None', 'Little', 'Some', 'A lot'] }), true, []],
  ['an option that nobody chose', replaced('Signs', { options: ['Cough', 'Fever'] }), true, []],
  ['one of the choices', replaced('Signs', { options: ['Fever', 'Rash'] }), false, [['Signs', 'Cough']]],
  ['a further field', [...fields, { name: 'Since', formItemType: 'Date' }], true, []],
  ['a further question', [...fields, { name: 'Since', formItemType: 'Date', required: true }], false, []],
  ['a further sum', [...fields, { name: 'Load', formItemType: 'Calculation' }], false, []],
  ['a field less', fields.filter(({ name }) => name !== 'Reps'), false, [['Reps', ['8', '']]]],
  ['a name', replaced('Note', { name: 'Notes' }), false, [['Note', 'Stairs']]],
  ['a type of the same kind', replaced('Note', { formItemType: 'Paragraph Text' }), false, []],
  ['another type', replaced('Note', { formItemType: 'Number' }), false, [['Note', 'Stairs']]],
])('an entry waits while its form changes %s', (_, changed, isSendable, former) => {
  const [before, now] = [formOf(fields), formOf(changed)]
  expect(isStillFor(typed, before, now)).toBe(isSendable)
  const { carried, formerAnswers } = carryOver(typed, before, now)
  expect(formerAnswers.map(({ field, value }) => [field.name, value])).toEqual(former)
  // Lost answers become null and the rest stays as typed. Signs is the exception, since only Cough
  // is gone: the answer is split, and Fever stays in the entry.
  const kept: EventValues = { ...typed, ...Object.fromEntries(former.map(([name]) => [name, null])) }
  expect(carried).toEqual({ ...kept, ...(former[0]?.[0] === 'Signs' && { Signs: 'Fever' }) })
})
