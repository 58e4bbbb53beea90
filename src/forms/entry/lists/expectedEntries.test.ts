/*
 * Checks how many athletes meet a form's quantity, and when there is no count.
 */
import { expectedEntriesOf } from './expectedEntries'

const team = {
  rules: [{ formId: 1, frequency: 'day' as const, quantity: 2 }],
  progress: [{ formId: 1, users: [2, 3, 1].map((completed, id) => ({ id, completed })) }],
  athleteCount: 4,
}

// Of 2, 3 and 1 entries, two reach the quantity of 2. Progress for other forms alone counts as 0
// of 4.
test.each([
  [{ formId: 1 }, { completed: 2, total: 4 }],
  [{ formId: 2 }, undefined],
  [{ formId: 1, athleteCount: 0 }, undefined],
  [{ formId: 1, progress: [] }, undefined],
  [
    { formId: 1, progress: [{ formId: 3, users: [] }] },
    { completed: 0, total: 4 },
  ],
])('%j', (changes, expected) => {
  expect(expectedEntriesOf({ ...team, ...changes })).toEqual(expected)
})
