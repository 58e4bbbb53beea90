/*
 * Checks when answers leave a form together with their questions, and when they come back. Tests
 * about stored values follow the form straight from `open`. Those about defaults, last known
 * values or saves by others go through `fillForm` first, after which a new entry's unasked
 * defaults are already out of its values. MobX runs the reaction as soon as a change is complete,
 * so the values can be read right after it without waiting.
 */
import { column, entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { FormState } from '../values'
import { followConditions } from './followConditions'
import { fillForm } from './ReadyForm'
import { createRunner, emptySources } from './runnerForTests'

/**
 * Spread into a field's definition, it has the field asked for while one other field compares with
 * `value`. With a single filter, `matchAll` makes no difference.
 */
const when = (fieldName: string, value: string, operator = 'Equal To') => ({
  applicableWhen: { formType: 'EVENT', matchAll: true, filters: [{ fieldName, operator, value }] },
})
const text = (name: string, more = {}) => ({ name, formItemType: 'Single Line Text', ...more })

/**
 * Skips `fillForm`, so nothing is set aside before the first change: what the entry holds is what
 * the form starts with.
 */
function open(fields: Parameters<typeof openViewModel>[0], values = {}) {
  const viewModel = openViewModel(fields, { savedEvent: entryOf(values) })
  const form = new FormState(viewModel.getInitialValues())
  return { form, stop: followConditions({ viewModel, form }) }
}

test('answers go with their questions, and with those that depend on them, and come back', () => {
  const { form, stop } = open(
    [
      text('Pain'),
      text('Since', when('Pain', 'Yes')),
      text('How long', when('Since', 'today')),
      column('Area', when('Pain', 'Yes')),
      column('Side'),
    ],
    { Pain: 'Yes', Since: 'today', Area: ['knee', 'hip'], Side: ['left', 'right'] },
  )
  // Still being typed when the question goes. The follower flushes first, so 'an hour' is set
  // aside with its question instead of being lost or landing in the form afterwards.
  form.keepTyped('How long', 'an hour', () => form.setFieldValue('How long', 'an hour'))
  form.setFieldValue('Pain', 'No')
  // It takes two turns: Pain 'No' empties Since and Area, and only the empty Since ends the
  // question How long. Side has no condition and keeps both rows.
  expect(form.all).toMatchObject({ Since: '', 'How long': '', Area: ['', ''], Side: ['left', 'right'] })
  // Area is waiting outside the form here, yet it has to lose the same row as Side. Otherwise
  // 'knee' would come back beside 'right'.
  form.removeRow({ keys: new Set(['Area', 'Side']), rows: [0] })
  form.setFieldValue('Pain', 'Yes')
  expect(form.all).toMatchObject({ Since: 'today', 'How long': 'an hour', Area: ['hip'] })
  stop()
})

// Since is unasked both before and after the change, so no question turns and nothing is set
// aside. Only a condition that ends while the form is open takes an answer out.
test('what was hidden when the form opened stays as it was stored', () => {
  const { form, stop } = open([text('Pain'), text('Since', when('Pain', 'Yes'))], { Pain: 'No', Since: 'today' })
  form.setFieldValue('Pain', 'A bit')
  expect(form.values['Since']).toBe('today')
  stop()
})

// In both cases the merged form ends with Pain 'No' and Since 'today', whichever side gave which.
// Doctor, which neither side has newly answered, shows that the condition still clears the rest.
test.each([
  ['here', { Pain: 'Yes', Since: 'today' }, { Pain: 'No' }],
  ['by somebody else', { Pain: 'No' }, { Pain: 'Yes', Since: 'today' }],
])('an answer given %s stays where another save has ended its question', async (_, here, there) => {
  const savedEvent = entryOf({ Pain: 'Yes', Doctor: 'Weber' }, { id: 42 })
  const viewModel = openViewModel(
    [text('Pain'), text('Since', when('Pain', 'Yes')), text('Doctor', when('Pain', 'Yes'))],
    {
      savedEvent,
    },
  )
  const ready = await fillForm(viewModel, createRunner(() => ({})).runner, emptySources)
  const stop = followConditions(ready)
  ready.form.setValues(here)
  // The other save holds Doctor only while its own Pain is 'Yes', as an entry would whose form had
  // cleared the answer.
  ready.others.take(entryOf({ Doctor: there.Pain === 'Yes' ? 'Weber' : '', ...there }, { id: 42 }), {})
  expect(ready.form.all).toMatchObject({ Pain: 'No', Since: 'today', Doctor: '' })
  stop()
})

test('what a new entry takes over from the last one counts once it is asked for', async () => {
  const viewModel = openViewModel([
    text('Pain'),
    text('Since', { ...when('Pain', 'Yes'), defaultsToLastKnownValue: true }),
  ])
  viewModel.setInitialLastEvent(entryOf({ Pain: 'Yes', Since: 'March' }))
  const ready = await fillForm(viewModel, createRunner(() => ({})).runner, emptySources)
  const stop = followConditions(ready)
  // Pain doesn't take over its last value, so Since isn't asked for and 'March' waits. Setting it
  // aside must not make an untouched form dirty.
  expect(ready.form).toMatchObject({ dirty: false, values: { Since: '' } })
  ready.form.setFieldValue('Pain', 'Yes')
  expect(ready.form.values['Since']).toBe('March')
  stop()
})

/**
 * Ill decides on How bad, which decides on Days off, so one change has to travel two steps.
 * Cleared is for coaches only, and Weight is hidden.
 */
const ILLNESS: Parameters<typeof openViewModel>[0] = [
  { name: 'Ill', formItemType: 'Yes / No', defaultValue: 'No' },
  { name: 'Since', formItemType: 'Date', properties: { 'date-default': 'Today' }, ...when('Ill', 'Yes') },
  { name: 'How bad', formItemType: 'Slider', options: ['mild', 'severe'], defaultValue: '', ...when('Ill', 'Yes') },
  text('Days off', { defaultValue: '1', ...when('How bad', 'mild') }),
  text('Cleared', {
    defaultValue: 'No',
    properties: { 'field-entry-restriction': 'Coaches Only' },
    ...when('Ill', 'Yes'),
  }),
  text('Weight', { defaultValue: '2', properties: { visibility: 'Hidden' }, ...when('Ill', 'Yes') }),
]
/**
 * Weight keeps its default of '2' although its condition isn't met: nobody sees a hidden field, so
 * it isn't treated as a question.
 */
const NOT_ILL = { Ill: 'No', Since: '', 'How bad': '', 'Days off': '', Cleared: '', Weight: '2' }

test('a new entry holds no answer to what was never asked, as after "Yes" and then "No"', async () => {
  const ready = await fillForm(openViewModel(ILLNESS), createRunner(() => ({})).runner, emptySources)
  const stop = followConditions(ready)
  expect(ready.form.all).toMatchObject(NOT_ILL)
  ready.form.setFieldValue('Ill', 'Yes')
  expect(ready.form.all).toMatchObject({ Since: expect.anything(), 'How bad': 'mild', 'Days off': '1', Cleared: 'No' })
  // Cleared goes too, although it is restricted to coaches: the entry isn't stored yet, so nobody
  // else can have answered it.
  ready.form.setFieldValue('Ill', 'No')
  expect(ready.form.all).toMatchObject(NOT_ILL)
  stop()
})

// The unasked 'mild' must be out of the form when Score is worked out. If it still counted, Score
// would be '1' and would ask for Doctor instead of Trains.
test('what follows from a default that nobody was asked for asks for nothing', async () => {
  const fields = [
    text('Ill', { defaultValue: 'No' }),
    text('How bad', { defaultValue: 'mild', ...when('Ill', 'Yes') }),
    { name: 'Score', formItemType: 'Calculation' },
    text('Doctor', { defaultValue: 'today', ...when('Score', '1') }),
    text('Trains', { defaultValue: 'all', ...when('Score', '0') }),
  ]
  const { runner } = createRunner((row) => ({ Score: row['How bad'] === 'mild' ? '1' : '0' }))
  const { form } = await fillForm(openViewModel(fields), runner, emptySources)
  expect(form.values).toMatchObject({ 'How bad': '', Score: '0', Doctor: '', Trains: 'all' })
})

// Paths such as `Ill[1]` count athletes by their place in `userIds`, so that is user 4. Each
// athlete has a sheet of their own, and a touched cell is neither set aside nor taken back.
test('in a group entry, what the form asks of each athlete has its default, and what the coach has entered stays', async () => {
  const params = { isGroupEntry: true, userIds: [3, 4, 5] }
  const fields = [{ name: 'Mood', formItemType: 'Slider', options: ['1', '2'], defaultValue: '' }, ...ILLNESS]
  const ready = await fillForm(openViewModel(fields, { params }), createRunner(() => ({})).runner, emptySources)
  const stop = followConditions(ready)
  const { form } = ready
  form.handleChange('Cleared[2]', 'Yes')
  form.handleChange('Ill[1]', 'Yes')
  expect(form.all).toMatchObject({ Mood: ['', '', ''], 'How bad': ['', '', ''], Cleared: ['', 'No', 'Yes'] })
  form.handleChange('How bad[1]', 'mild')
  expect(form.values['Days off']).toEqual(['', '1', ''])
  form.handleChange('Ill[1]', 'No')
  form.handleChange('Ill[2]', 'Yes')
  form.handleChange('Ill[2]', 'No')
  // Athlete 1 keeps the entered 'mild' but loses the untouched default 'No'. Athlete 2 keeps
  // 'Yes', which was entered before Ill ever asked for it.
  expect(form.all).toMatchObject({ 'How bad': ['', 'mild', ''], Cleared: ['', '', 'Yes'] })

  form.handleChange('Ill[1]', 'Yes')
  // After a reset no cell counts as touched any more, so Cleared[2] follows its condition again
  // and comes back with the default 'No', not with the earlier 'Yes'.
  form.handleReset()
  expect(form.all).toMatchObject({ 'How bad': ['', '', ''], Cleared: ['', '', ''] })
  form.handleChange('Ill[1]', 'Yes')
  form.handleChange('Ill[2]', 'Yes')
  expect(form.all).toMatchObject({ 'How bad': ['', '', ''], Cleared: ['', 'No', 'No'] })
  stop()
})

// Outside a group entry a column has one path for all its rows. It goes or stays as a whole, so a
// second row without '3' doesn't cost the first its '8'.
test('what somebody has typed into a column stays, whatever the rows of its table say', () => {
  const { form, stop } = open([column('Sets'), column('Reps', when('Sets', '3'))], { Sets: ['3'], Reps: ['8'] })
  form.setValues({ Sets: ['3', ''], Reps: ['8', ''] })
  expect(form.values['Reps']).toEqual(['8', ''])
  stop()
})

// Setting Done to 'Yes' ends its own question; once it is empty it is asked again, and 'Yes' would
// return. Left and Right chase each other the same way. `settle` turns a question at most three
// times per run, without which these changes would never return.
test('questions that rule themselves or each other out come to rest', () => {
  const { form, stop } = open([
    text('Done', when('Done', 'Yes', 'Not Equal To')),
    text('Left', when('Right', 'x', 'Not Equal To')),
    text('Right', when('Left', '', 'Not Equal To')),
  ])
  form.setFieldValue('Done', 'Yes')
  form.setFieldValue('Left', 'a')
  form.setFieldValue('Right', 'x')
  form.setFieldValue('Done', 'No')
  expect(form.values['Done']).toBe('No')
  stop()
})
