/*
 * Takes a `Saving` through whole saves of a small form, from what is still being typed to the
 * outcome that the user is told. `open` fills the form and replaces `handleSave`, so nothing is
 * sent, and each test decides how the sending ends. The clock is a fake one. A save that succeeds
 * shows `saved` for a while before its outcome is there, so those saves are started without
 * waiting and the clock is moved on; a save that ends in a question or a failure can be awaited
 * directly.
 */
import { runInAction } from 'mobx'

import { FormType } from '@/api'
import { type EventRecord, MaybeSaved } from '@/forms/engine'
import { entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'
import { accountStorage } from '@/storage'
import { waitingEntry } from '@/storage/entryForTests'

import { followChanges } from '../followChanges'
import { fillForm } from '../ReadyForm'
import { createRunner, emptySources, sumRule } from '../runnerForTests'
import { Saving } from './Saving'

/**
 * A new form begins with '1' in each number, which is where sums such as 10 + 1 = 11 below come
 * from.
 */
const number = (name: string) => ({ name, formItemType: 'Number', defaultValue: '1' })
/**
 * The runner of these tests works by `sumRule` and doesn't read this equation, so the two have to
 * agree.
 */
const sum = { name: 'Sum', formItemType: 'Calculation', properties: { equation: 'First + Second' } }
const request = { formId: 12, formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: false }

beforeEach(() => {
  // `setImmediate` stays real: what waits for it goes on without the clock being moved.
  jest.useFakeTimers({ doNotFake: ['setImmediate'] })
  jest.spyOn(console, 'warn').mockImplementation()
})

afterEach(() => jest.useRealTimers())

/**
 * Without `savedEvent` the entry is a new one. `handleSave` resolves without touching the view
 * model, so a test that needs a stored entry afterwards has to set it itself.
 */
async function open(properties = {}, savedEvent?: EventRecord) {
  const calculation = createRunner(sumRule)
  const fields = [number('First'), number('Second'), sum, number('Weight')]
  const viewModel = openViewModel(fields, { properties, ...(savedEvent && { savedEvent }) })
  const ready = await fillForm(viewModel, calculation.runner, emptySources)
  followChanges(ready)
  const handleSave = jest.spyOn(viewModel, 'handleSave').mockResolvedValue()
  return { ...ready, calculation, handleSave, saving: new Saving(ready, request, emptySources, async () => ready) }
}

test('a save takes what is still typed or fetched, and the sums that follow; pressed twice, it is one', async () => {
  const { form, records, handleSave, saving } = await open()
  // '10' is only kept as typed here; the form gets it when the save flushes what is pending.
  form.keepTyped('First', '10', () => form.handleChange('First', '10'))
  const record = { id: 7, rows: { 0: { Second: '5' } } }
  const answer = new Promise<typeof record>((resolve) => setTimeout(() => resolve(record), 300))
  // The record brings '5' for `Second` after 300 ms. A save that didn't wait for it would send 10
  // + 1 = 11 instead of 10 + 5 = 15.
  void records.choose({ id: 7, path: 'Weight', value: '7' }, () => answer)
  void saving.save()
  void saving.save()
  // Checked before the clock moves: the phase has to change at once, or the second press would
  // begin a save of its own.
  expect(saving).toMatchObject({ phase: 'saving', isPossible: false })
  await jest.advanceTimersByTimeAsync(1000)
  expect(saving.phase).toBe('saved')
  await jest.advanceTimersByTimeAsync(2000)
  expect(handleSave).toHaveBeenCalledTimes(1)
  const values = expect.objectContaining({ First: '10', Second: '5', Sum: '15', Weight: '7' })
  expect(handleSave.mock.calls[0]?.[0]).toEqual(values)
  expect(saving).toMatchObject({ phase: null, outcome: { name: 'saved', option: 'saveAndClose', values } })
  expect(form.dirty).toBe(false)
})

test('a save that still waits for something when its form closes sends nothing', async () => {
  const { handleSave, records, saving } = await open()
  const answer = new Promise<null>((resolve) => setTimeout(() => resolve(null), 300))
  void records.choose({ id: 7, path: 'Weight', value: '7' }, () => answer)
  void saving.save()
  // Stopped while the record is still on its way. The clock then runs far beyond its 300 ms, so a
  // save that merely came late would be noticed.
  saving.stop()
  await jest.advanceTimersByTimeAsync(3000)
  expect(handleSave).not.toHaveBeenCalled()
})

test('a stored entry that lacks a sum, or has an old one, gets what the form shows', async () => {
  const stored = entryOf({ First: 1, Second: 2, Sum: null, Weight: 70 }, { id: 7 })
  const { form, handleSave, saving, viewModel } = await open({}, stored)
  // The save reads the entry again to take over what others have changed. Nobody has, and the
  // empty sum that comes back must not replace the 1 + 2 = 3 that the form shows.
  jest.spyOn(viewModel.selectedForm, 'readStored').mockResolvedValue(stored)
  form.setFieldValue('Weight', '71')
  await jest.advanceTimersByTimeAsync(1000)
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(handleSave.mock.calls[0]?.[0]).toMatchObject({ Sum: '3', Weight: '71' })
})

test('a choice that somebody else has ruled out meanwhile is told, and what is chosen then is saved', async () => {
  const dropdown = { formItemType: 'Dropdown', options: ['Pool', 'Gym'] }
  // The names with a colon head the options that go with an answer to `Type`: Sprints with Pool,
  // Power with Gym.
  const options = ['Pool:', 'Sprints', 'Gym:', 'Power']
  const savedEvent = entryOf({ Type: 'Pool' }, { id: 7 })
  const viewModel = openViewModel(
    [
      { name: 'Type', ...dropdown },
      { name: 'Focus', ...dropdown, options, properties: { 'conditional-option': 'Type' } },
    ],
    { savedEvent },
  )
  const ready = await fillForm(viewModel, createRunner(sumRule).runner, emptySources)
  followChanges(ready)
  const handleSave = jest.spyOn(viewModel, 'handleSave').mockResolvedValue()
  // Somebody else has changed `Type` to Gym by the time of the save, so Sprints, chosen while it
  // was Pool, is no longer offered.
  jest.spyOn(viewModel.selectedForm, 'readStored').mockResolvedValue(entryOf({ Type: 'Gym' }, { id: 7 }))
  const saving = new Saving(ready, request, emptySources, async () => ready)
  ready.form.handleChange('Focus', 'Sprints')
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(saving.outcome).toMatchObject({ name: 'ruledOut', fields: [{ name: 'Focus' }] })
  ready.form.handleChange('Focus', 'Power')
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  // The list has to hold exactly one call: the save that found the choice ruled out has sent
  // nothing.
  expect(handleSave.mock.calls.map(([values]) => values)).toMatchObject([{ Type: 'Gym', Focus: 'Power' }])
})

test('a sum that could not be brought up to date is tried again, and saved only if the user says so', async () => {
  const { form, calculation, handleSave, saving } = await open()
  const run = jest.spyOn(calculation.runner, 'runCalculations')
  const failure = { type: 'NoResponse' }
  // Only the first run fails. The next one reaches the real runner again, and the save goes out
  // with 10 + 1 = 11.
  run.mockResolvedValueOnce({ failure })
  form.setFieldValue('First', '10')
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(handleSave.mock.calls[0]?.[0]).toMatchObject({ First: '10', Sum: '11' })

  // From here on each run fails, so the sum stays at '11' although `First` is 20 and it should be
  // 21.
  run.mockResolvedValue({ failure })
  form.setFieldValue('First', '20')
  await saving.save()
  expect(saving.outcome).toEqual({ name: 'outdated', option: 'saveAndClose' })
  // Something else is in the way. Nobody is asked about the sum again.
  handleSave.mockRejectedValueOnce(new MaybeSaved({ 1: 7 }))
  await saving.accept({ name: 'outdated', option: 'saveAndClose' })
  expect(saving.outcome).toMatchObject({ name: 'maybeSaved' })
  // The consent to the old sum has to outlast the second question: this save goes through without
  // asking about it again.
  void saving.goOn('saveAndClose')
  await jest.advanceTimersByTimeAsync(3000)
  expect(saving.outcome).toMatchObject({ name: 'saved' })
  // The third call: the first was the save of '10', the second the one that was rejected.
  expect(handleSave.mock.calls[2]?.[0]).toMatchObject({ First: '20', Sum: '11' })
})

test.each([
  ['was deleted on the server', { error: 'gone', goneUserIds: [1] }],
  ['may be there already', { error: 'maybeSaved', similarIds: { 1: 7 } }],
])('whoever saves a waiting entry that %s is asked in its form, too', async (_, held) => {
  const { form, handleSave, saving, viewModel } = await open()
  const { queue } = emptySources
  const entry = { ...waitingEntry, data: JSON.stringify(viewModel.draftEvent), ...held }
  // The queue is observable, so it's changed within an action. All tests here share the one in
  // `emptySources`, and what is put into it stays for those that follow.
  runInAction(() => Object.assign(queue, { account: accountStorage(1), queue: [entry] }))
  viewModel.setQueueId(entry.id)
  form.setFieldValue('First', '10')
  await saving.save()
  // The question that the waiting entry already carries comes before any sending.
  expect(handleSave).not.toHaveBeenCalled()

  const { outcome } = saving
  if (outcome?.name === 'gone') void saving.saveAsNew(outcome)
  if (outcome?.name === 'maybeSaved') void saving.settleSimilar(outcome, true)
  await jest.advanceTimersByTimeAsync(3000)
  // `handleSave` does nothing here, so it's the answer to the question that has to clear the error
  // of the waiting entry.
  expect(queue.find(entry.id)).toMatchObject({ error: null })
  expect(saving.outcome).toMatchObject({ name: 'saved', values: { First: '10' } })
})

test('a correction that was begun before its form locks says so when it is saved', async () => {
  // Months count from 0: this is 4 January, two minutes before the form locks.
  jest.setSystemTime(new Date(2027, 0, 4, 19, 58))
  const stored = entryOf({ First: 1, Second: 2 }, { id: 7, updatedAt: new Date() })
  const { form, handleSave, saving, viewModel } = await open({ save_and_lock_time: '20:00' }, stored)
  form.setFieldValue('First', '10')
  expect(saving.isPossible).toBe(true)
  jest.setSystemTime(new Date(2027, 0, 4, 20, 1))
  await saving.save()
  expect(saving.outcome).toEqual({ name: 'locked' })
  expect(handleSave).not.toHaveBeenCalled()

  // What may have arrived in time can be sent again.
  jest.setSystemTime(new Date(2027, 0, 4, 19, 59))
  jest.spyOn(viewModel.selectedForm, 'readStored').mockResolvedValue(stored)
  // No answer isn't a refusal: what was sent at 19:59 may have arrived, and is remembered as sent.
  // That is why the same save is let through at 20:01, while the one above was stopped.
  handleSave.mockRejectedValueOnce({ type: 'NoResponse' })
  await saving.save()
  jest.setSystemTime(new Date(2027, 0, 4, 20, 1))
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(saving.outcome).toMatchObject({ name: 'saved' })
})

test('a save loses nothing that arrives meanwhile', async () => {
  const { form, handleSave, saving } = await open()
  // Changes the form in the middle of the save. The outcome has to tell what was sent, Weight '1',
  // while the form keeps '71.5' and counts as changed against it.
  handleSave.mockImplementation(async () => form.handleChange('Weight', '71.5'))
  form.setFieldValue('First', '10')
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(saving.outcome).toMatchObject({ name: 'saved', values: { Weight: '1' } })
  expect(form).toMatchObject({ dirty: true, values: { Weight: '71.5' } })
})

test('where there are several ways, the user chooses one, and mends what is wrong first', async () => {
  const { form, handleSave, saving } = await open({ 'save-and-lock': 'Yes' })
  handleSave.mockRejectedValue(new Error('No connection'))
  // With more than one option to choose from, a save without a key only asks which one is meant.
  await saving.save()
  expect(saving.phase).toBe('choosing')
  form.setFieldValue('First', 'ten')
  // 'ten' is found before anything is sent, so the rejection prepared above is first met by the
  // save after it.
  await saving.save('saveAndLock')
  expect(saving.outcome).toEqual({ name: 'invalid', errors: { First: 'First must be a number' } })
  expect(handleSave).not.toHaveBeenCalled()

  form.setFieldValue('First', '10')
  await saving.save('saveAndLock')
  expect(handleSave.mock.calls[0]?.[1]).toMatchObject({ isLocking: true })
  expect(saving).toMatchObject({ phase: null, outcome: { name: 'failed', error: { message: 'No connection' } } })
  expect(form).toMatchObject({ dirty: true, values: { First: '10' } })
})

/**
 * Leaves a save whose sending hasn't ended after 15 seconds. `answer` lets it succeed later; only
 * this one call is held, so a further save resolves at once.
 */
async function leaveSlowSave() {
  const opened = await open()
  const { promise, resolve } = Promise.withResolvers<void>()
  opened.handleSave.mockReturnValueOnce(promise)
  opened.form.setFieldValue('First', '10')
  void opened.saving.save()
  await jest.advanceTimersByTimeAsync(15_000)
  opened.saving.stopWaiting()
  expect(opened.saving).toMatchObject({ phase: null, isPossible: true })
  return { ...opened, answer: resolve }
}

test('a save that takes too long can be left, and says so when it succeeds after all', async () => {
  const { form, links, saving, answer } = await leaveSlowSave()
  const link = jest.spyOn(links, 'save')
  answer()
  await jest.advanceTimersByTimeAsync(100)
  expect(saving.phase).toBe('saved')
  await jest.advanceTimersByTimeAsync(2000)
  // The save began as `saveAndClose`. Once its wait has been left, the form is in use again, and
  // the late success must not close it.
  expect(saving).toMatchObject({ phase: null, outcome: { name: 'saved', option: 'saveAndContinue' } })
  expect(link).toHaveBeenCalledTimes(1)
  expect(form.dirty).toBe(false)
})

test('an entry that is stored without its links is not saved yet, and can be saved again', async () => {
  const { form, links, saving } = await open()
  const error = new Error('No connection')
  // The entry itself is stored and only its links fail, once. The next save has to try them again.
  jest.spyOn(links, 'save').mockRejectedValueOnce(error)
  form.setFieldValue('First', '10')
  await saving.save()
  expect(saving.outcome).toEqual({ name: 'linksMissing', option: 'saveAndClose', error })
  expect(saving.isPossible).toBe(true)
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(saving.outcome).toMatchObject({ name: 'saved' })
  expect(form.dirty).toBe(false)
})

test('a save that was left counts no more once the next one has begun', async () => {
  const { form, handleSave, saving, answer } = await leaveSlowSave()
  form.setFieldValue('First', '20')
  void saving.save()
  await jest.advanceTimersByTimeAsync(1000)
  // The older save succeeds after the newer one. If it still counted, the form would start from
  // '10' and be dirty with its '20'.
  answer()
  await jest.advanceTimersByTimeAsync(2000)
  expect(handleSave.mock.calls.map(([{ First }]) => First)).toEqual(['10', '20'])
  expect(saving.outcome).toMatchObject({ name: 'saved', option: 'saveAndClose', values: { First: '20' } })
  expect(form.dirty).toBe(false)
})

test('whoever links the entry learns the day that it is stored under, which a date field can decide', async () => {
  const { handleSave, saving, viewModel } = await open()
  const startTime = new Date(2027, 0, 2, 12)
  // Stores the entry under a day of its own, as the server might. `__startTime` has to come from
  // that stored entry, while `First` is still what the form has sent.
  handleSave.mockImplementation(async () => viewModel.setEvent(entryOf({}, { id: 7, startTime })))
  void saving.save()
  await jest.advanceTimersByTimeAsync(3000)
  expect(saving.outcome).toMatchObject({ name: 'saved', values: { __startTime: startTime, First: '1' } })
})
