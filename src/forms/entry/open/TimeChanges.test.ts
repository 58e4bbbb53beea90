/*
 * Follows an entry that is moved to another time, which asks for the last values as of the new
 * start. The question to the server is replaced by one that the test answers itself, so that two
 * changes can overlap. Only the latest change may touch the form, and settling waits for that one.
 */
import { entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { FormState } from '../values'
import { followChanges } from './followChanges'
import { fillForm } from './ReadyForm'
import { createRunner, emptySources } from './runnerForTests'
import { TimeChanges } from './TimeChanges'

const situation = { offset: 0, isOfflineMode: false }
const on = (day: number) => ({ start: new Date(2024, 2, day, 9), finish: new Date(2024, 2, day, 10) })

test('an entry has the time that was chosen last, whichever answer comes first, and a save waits for it', async () => {
  const viewModel = openViewModel([{ name: 'Weight', formItemType: 'Number', defaultsToLastKnownValue: true }])
  const form = new FormState(viewModel.getInitialValues())
  const times = new TimeChanges(viewModel, form)
  const answers: ((weight: number) => void)[] = []
  const ask = jest.spyOn(viewModel.selectedForm, 'getPreviousEvent')
  // Each question stays open until its function in the list is called with a weight, in whatever
  // order the test likes.
  ask.mockImplementation(() => new Promise((answer) => answers.push((Weight) => answer(entryOf({ Weight })))))

  const changes = [times.change(on(5), situation), times.change(on(6), situation)]
  let isSettled = false
  const settled = times.settle().then(() => (isSettled = true))
  answers[0]?.(70)
  await changes[0]
  // The first answer is in, but a later time was chosen. So 70 is not taken over, and the save
  // goes on waiting.
  expect({ isSettled, isUnderWay: times.isUnderWay, weight: form.values['Weight'] }).toEqual({
    isSettled: false,
    isUnderWay: true,
    weight: '',
  })
  answers[1]?.(71)
  await settled
  expect(form.values).toMatchObject({ __startTime: on(6).start, Weight: 71 })

  ask.mockRejectedValue({ type: 'NoResponse' })
  const failing = times.change(on(7), situation)
  // The failure reaches both the save and whoever chose the time. The entry keeps the time of day
  // 6, and with nothing under way any more the next settle resolves.
  await expect(times.settle()).rejects.toEqual({ type: 'NoResponse' })
  await expect(failing).rejects.toEqual({ type: 'NoResponse' })
  expect(form.values).toMatchObject({ __startTime: on(6).start })
  await times.settle()

  // The question for day 8 fails, and the one for day 9 finds no earlier entry. The failure is
  // outdated, so neither change rejects; otherwise this line would throw.
  ask.mockRejectedValueOnce({ type: 'NoResponse' }).mockResolvedValueOnce(null)
  await Promise.all([times.change(on(8), situation), times.change(on(9), situation)])
  expect(form.values).toMatchObject({ __startTime: on(9).start })
})

test('an answer that waits for its question is that of the new time, also when there is none', async () => {
  const pain = {
    formType: 'EVENT',
    matchAll: true,
    filters: [{ fieldName: 'Pain', operator: 'Equal To', value: 'Yes' }],
  }
  const viewModel = openViewModel([
    { name: 'Pain', formItemType: 'Yes / No' },
    { name: 'Since', formItemType: 'Single Line Text', defaultsToLastKnownValue: true, applicableWhen: pain },
  ])
  // "March" is the last value as of the first time. Since isn't asked until Pain is "Yes", so the
  // value is set aside when the form is filled.
  viewModel.setInitialLastEvent(entryOf({ Since: 'March' }))
  const ready = await fillForm(viewModel, createRunner(() => ({})).runner, emptySources)
  const stop = followChanges(ready)
  jest.spyOn(viewModel.selectedForm, 'getPreviousEvent').mockResolvedValue(null)
  await ready.times.change(on(5), situation)
  // Now the question is asked. The new time has no earlier entry, so "March" must have been
  // forgotten while it waited.
  ready.form.setFieldValue('Pain', 'Yes')
  expect(ready.form.values['Since']).toBe('')
  stop()
})
