/*
 * Checks the order of a report's records and what happens to them when the report is run again.
 * The records are read from the form's values, so the form is filled with the report before
 * EmbeddedReports is made.
 */
import { kelvoraAPI } from '@/api'
import { openViewModel } from '@/forms/engine/viewModel/formForTests'
import { fillForm } from '@/forms/entry/open/ReadyForm'
import { createRunner, emptySources } from '@/forms/entry/open/runnerForTests'
import { answerRequests } from '@/platform/http/double'

import { EmbeddedReports } from './EmbeddedReports'

/**
 * The id 2 occurs twice: its two rows make one record. In `Load` its first row is blank, so it
 * sorts by the 90 of its second.
 */
const report = {
  ids: [1, 2, 2, 3, 4],
  indexToName: { 0: 'Date', 1: 'Load', 2: 'Mood' },
  nameToIndex: { Date: 0, Load: 1, Mood: 2 },
  rows: [
    ['03-01-2027', '100', 'good'],
    ['04-01-2027', '', 'Bad'],
    ['04-01-2027', '90', ''],
    ['01-01-2027', '9.5', 'fair'],
    ['02-01-2027', '', ''],
  ],
}

async function open(properties = {}) {
  const viewModel = openViewModel([{ name: 'History', type: { type: 'FormReport' }, formId: 101, properties }])
  const [field] = viewModel.selectedForm.formFields
  field!.setEmbeddedReportData(report)
  const ready = await fillForm(viewModel, createRunner((row) => row).runner, emptySources)
  const reports = new EmbeddedReports(field!, ready)
  return { reports, form: ready.form, order: () => reports.records.map(({ eventId }) => eventId) }
}

test('a press on a header sorts by it, the last first, and once more the other way round', async () => {
  const { reports, order } = await open()
  expect(order()).toEqual([2, 1, 4, 3])
  reports.toggleSortBy('Load')
  // Compared as numbers, 9.5 < 90 < 100. Record 4 has no load and comes last when ascending, so
  // the reversed order starts with it.
  expect(order()).toEqual([4, 1, 2, 3])
  reports.toggleSortBy('Load')
  expect(order()).toEqual([3, 2, 1, 4])
  reports.toggleSortBy('Mood')
  // The first press on another column always sorts descending, so it takes two to get Bad, fair,
  // good and then the record without a mood.
  reports.toggleSortBy('Mood')
  expect(order()).toEqual([2, 3, 1, 4])
})

test('a report that cannot be run again stays as it was, and says so; a new one is no change to save', async () => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  jest.spyOn(console, 'warn').mockReturnValue()
  const { reports, form, order } = await open({ 'report-sort-direction': 'Ascending' })
  answerRequests(() => ({ status: 500 }))
  await reports.runAgain()
  expect(reports.failure).toMatchObject({ type: 'NotOkayResponse' })
  expect(order()).toEqual([3, 4, 1, 2])

  // 5 takes the place of 4, which shows that the new answer has replaced the old records.
  answerRequests(() => ({ body: { value: { ...report, ids: [1, 2, 2, 3, 5] } } }))
  await reports.runAgain()
  expect(reports.failure).toBeNull()
  expect(order()).toEqual([3, 5, 1, 2])
  expect(form.dirty).toBe(false)
})
