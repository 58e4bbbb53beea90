/*
 * Checks which values a new entry takes over when its start moves to another time. Each test mocks
 * the request for the earlier entry, calls `lastValuesAt` and compares the pairs of path and value
 * it gives. These are proposals: the function reads the form but doesn't write to it, so a field
 * missing from the result keeps what it holds.
 */
import { column, entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'
import { FormState } from '../values'
import { lastValuesAt } from './lastValuesAt'

const fromLast = { defaultsToLastKnownValue: true }
const start = new Date(2024, 2, 5, 10)

test('a new entry that starts at another time takes over the values as of then, but for those touched by now', async () => {
  const viewModel = openViewModel([
    { name: 'Weight (kg)', formItemType: 'Number', ...fromLast, properties: { 'numeric-format': '0.0' } },
    { name: 'Squat', formItemType: 'Number', ...fromLast },
    { name: 'Advice', formItemType: 'Single Line Text', ...fromLast },
    { name: 'Mood', formItemType: 'Single Line Text' },
    column('Reps', { ...fromLast, properties: { 'table-rows': '2' } }),
  ])
  const form = new FormState(viewModel.getInitialValues())
  // Squat is typed while the request is under way. Touched fields are therefore looked up after
  // the answer has come, and the 150 doesn't replace the 180.
  const getPrevious = jest.spyOn(viewModel.selectedForm, 'getPreviousEvent').mockImplementation(async () => {
    form.handleChange('Squat', '180')
    return entryOf({ 'Weight (kg)': 70, Squat: 150, Mood: 'bad' })
  })
  const changes = await lastValuesAt(start, { viewModel, form }, 50)
  expect(getPrevious).toHaveBeenCalledWith({ unixTime: start.getTime(), userId: viewModel.userId, offset: 50 })
  // The key is the escaped name, and 70 becomes '70.0' by the field's number format. Advice and
  // Reps are emptied because the earlier entry lacks them; Mood is left out because it doesn't
  // take over last values.
  expect(Object.fromEntries(changes)).toEqual({ 'Weight |!lbrack!|kg|!rbrack!|': '70.0', Advice: '', Reps: ['', ''] })
})

/**
 * One row of Exercise and five of Notes, so one column is shorter and the other longer than a
 * table of three rows.
 */
const trainedBy = (userId: number) => entryOf({ Exercise: ['Row'], Notes: ['a', 'b', 'c', 'd', 'e'] }, { userId })

test('a table keeps its rows, however many the earlier entry has', async () => {
  const exercise = column('Exercise', { ...fromLast, defaultValue: 'Run', properties: { 'table-rows': '3' } })
  const fields = [exercise, column('Load'), column('Notes', fromLast)]

  const viewModel = openViewModel(fields)
  jest.spyOn(viewModel.selectedForm, 'getPreviousEvent').mockResolvedValue(trainedBy(1))
  const changes = await lastValuesAt(start, { viewModel, form: new FormState(viewModel.getInitialValues()) })
  // Rows past the end of the earlier entry get the column's default, and surplus ones are cut off:
  // 'd' and 'e' have no row here.
  expect(Object.fromEntries(changes)).toEqual({ Exercise: ['Row', 'Run', 'Run'], Notes: ['a', 'b', 'c'] })

  const group = openViewModel(fields, { params: { isGroupEntry: true, userIds: [3, 4] } })
  jest.spyOn(group.selectedForm, 'getPreviousMultipleEvents').mockResolvedValue([trainedBy(4)])
  const form = new FormState(group.getInitialValues())
  // Athlete 1 has two rows on the screen and one in the earlier entry. The larger count wins, so
  // the second row stays and is filled with the default.
  form.setFieldValue('Exercise', [['Run'], ['Run', 'Run']])
  expect(Object.fromEntries(await lastValuesAt(start, { viewModel: group, form }))).toMatchObject({
    'Exercise[1]': ['Row', 'Run'],
  })
})

// 0 is an answer and not an empty value, so it has to replace the earlier 5 rather than clear the
// field.
test('a value of 0 is taken over, whatever a calculation has read from the form before', async () => {
  const viewModel = openViewModel([{ name: 'Pain', formItemType: 'Number', ...fromLast }])
  viewModel.setInitialLastEvent(entryOf({ Pain: 5 }))
  const form = new FormState(viewModel.getInitialValues())
  viewModel.writeForCalculation(form.values)
  jest.spyOn(viewModel.selectedForm, 'getPreviousEvent').mockResolvedValue(entryOf({ Pain: 0 }))
  expect(await lastValuesAt(start, { viewModel, form })).toEqual([['Pain', 0]])
})

const weighed = (userId: number) => entryOf({ Weight: 70 + userId }, { userId })

test('athletes of a group entry who have no earlier entry by then start with the defaults', async () => {
  const viewModel = openViewModel([{ name: 'Weight', formItemType: 'Number', ...fromLast, defaultValue: '60' }], {
    params: { isGroupEntry: true, userIds: [3, 4, 5] },
  })
  viewModel.setInitialLastMultipleEvents([3, 4, 5].map(weighed))
  const form = new FormState(viewModel.getInitialValues())
  // The answer lacks user 4 and isn't in the order of `userIds`, so entries have to be matched by
  // user and not by position.
  jest.spyOn(viewModel.selectedForm, 'getPreviousMultipleEvents').mockResolvedValue([5, 3].map(weighed))
  form.handleChange('Weight[0]', '80')
  // Athlete 0 has typed '80' and is left out. User 4 falls back from 74 to the default '60', and
  // user 5 gets 70 + 5 = 75.
  expect(await lastValuesAt(start, { viewModel, form })).toEqual([
    ['Weight[1]', '60'],
    ['Weight[2]', 75],
  ])
})
