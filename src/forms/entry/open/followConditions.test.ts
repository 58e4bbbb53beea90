import { column, entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { FormState } from '../values'
import { followConditions } from './followConditions'
import { fillForm } from './ReadyForm'
import { createRunner, emptySources } from './runnerForTests'

const when = (fieldName: string, value: string, operator = 'Equal To') => ({
  applicableWhen: { formType: 'EVENT', matchAll: true, filters: [{ fieldName, operator, value }] },
})
const text = (name: string, more = {}) => ({ name, formItemType: 'Single Line Text', ...more })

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
  form.keepTyped('How long', 'an hour', () => form.setFieldValue('How long', 'an hour'))
  form.setFieldValue('Pain', 'No')
  expect(form.all).toMatchObject({ Since: '', 'How long': '', Area: ['', ''], Side: ['left', 'right'] })
  form.removeRow({ keys: new Set(['Area', 'Side']), rows: [0] })
  form.setFieldValue('Pain', 'Yes')
  expect(form.all).toMatchObject({ Since: 'today', 'How long': 'an hour', Area: ['hip'] })
  stop()
})

test('what was hidden when the form opened stays as it was stored', () => {
  const { form, stop } = open([text('Pain'), text('Since', when('Pain', 'Yes'))], { Pain: 'No', Since: 'today' })
  form.setFieldValue('Pain', 'A bit')
  expect(form.values['Since']).toBe('today')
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
  expect(ready.form).toMatchObject({ dirty: false, values: { Since: '' } })
  ready.form.setFieldValue('Pain', 'Yes')
  expect(ready.form.values['Since']).toBe('March')
  stop()
})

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
