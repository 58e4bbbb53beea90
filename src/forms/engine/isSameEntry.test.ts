/*
 * Checks which differences between an entry made here and a stored one still leave them the same
 * entry.
 */
import type { EventValues } from './Event'
import { isSameEntry } from './isSameEntry'
import { column, openViewModel } from './viewModel/formForTests'

/**
 * Load and Plan stay empty in the local entry, so a stored one may have them filled in.
 */
const { selectedForm } = openViewModel([
  { name: 'Minutes', formItemType: 'Number' },
  { name: 'Load', formItemType: 'Calculation' },
  { name: 'Plan', formItemType: 'Document' },
  column('Reps'),
])
const start = new Date(2024, 2, 4, 9)

/**
 * Given values replace the usual answers, so each case names only its difference. The finish
 * equals the start, so another start moves both.
 */
const jsonOf = (values: EventValues, startTime = start) => {
  const event = selectedForm.getDefaultEvent(7, 1, 5, { startTime, finishTime: startTime })
  event.setValues({ values: { Minutes: '60', Reps: ['8', '6'], ...values } })
  return selectedForm.getEventAsKLJSON({ event })
}

test.each<[string, ReturnType<typeof jsonOf>, boolean]>([
  ['that the server has completed', jsonOf({ Load: 120, Plan: '12|plan.pdf' }), true],
  ['whose table has an empty row more', jsonOf({ Reps: ['8', '6', ''] }), true],
  ['with another answer', jsonOf({ Minutes: '90' }), false],
  ['with a row more', jsonOf({ Reps: ['8', '6', '4'] }), false],
  ['of another time', jsonOf({}, new Date(2024, 2, 4, 10)), false],
])('an entry %s', (_, stored, expected) => {
  expect(isSameEntry(jsonOf({}), stored, selectedForm.formFields)).toBe(expected)
})
