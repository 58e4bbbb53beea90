/*
 * Checks which ways of saving a form offers, and when its answers enable them. The table runs
 * `saveOptionsFor` on view models built from form properties, while the last test hands filters
 * and answers straight to the criteria check.
 */
import { openViewModel } from '@/forms/engine/viewModel/formForTests'

import { hasSatisfiedLockingCriteria, saveOptionsFor } from './saveOptions'

/**
 * `situation` is spread last, so a case can override the connection or add the opener. Icons and
 * subtitles are left out of the comparison.
 */
const optionsOf = (properties: Record<string, string>, situation: object = {}) =>
  saveOptionsFor({
    viewModel: openViewModel([], { properties }),
    values: { __startTime: 0, __finishTime: 0 },
    isOfflineMode: false,
    ...situation,
  }).map(({ key, title, disabled }) => [key, title, disabled])

// With every way closed, an enabled `saveAndClose` is the fallback. Offline, a redirect to
// anywhere but Home stays listed but disabled.
test.each<[string, Record<string, string>, object, ReturnType<typeof optionsOf>]>([
  ['without settings', {}, {}, [['saveAndClose', 'Save and Close', false]]],
  [
    'for users with the policy 7',
    {
      'save-and-close': 'No',
      'save-and-lock': 'Yes',
      'save-and-lock-restriction-policies': '7',
      'save-and-continue': 'Yes',
      'save-and-continue-restriction-policies': '8',
    },
    {},
    [['saveAndLock', 'Save and Lock', false]],
  ],
  ['with every way closed', { 'save-and-close': 'No' }, {}, [['saveAndClose', 'Submit', false]]],
  [
    'without a connection',
    { 'save-and-redirect': 'Yes', 'save-and-redirect-location': 'Dashboard', 'save-and-close-text': 'Send' },
    { isOfflineMode: true },
    [
      ['saveAndClose', 'Send', false],
      ['saveAndRedirect', 'Save and Redirect', true],
    ],
  ],
  [
    'opened from a report',
    { 'save-and-lock': 'Yes' },
    { clickedThroughFrom: 'report' },
    [['saveAndGoBackTo', 'Save', false]],
  ],
])('a form %s offers %j', (_, properties, situation, expected) => {
  expect(optionsOf(properties, situation)).toEqual(expected)
})

test('a way to save can depend on the answers', () => {
  const isYes = { operator: 'Equal To', value: 'Yes' }
  const filters = [
    { fieldName: 'Complete?', ...isYes },
    { fieldName: 'Checked', ...isYes },
  ]
  const either = { matchAll: false, filters }
  expect(hasSatisfiedLockingCriteria(undefined, {})).toBe(true)
  // With one athlete, index 0 of the list counts: 'Yes' meets the second filter, which is enough
  // without `matchAll`.
  expect(hasSatisfiedLockingCriteria(either, { 'Complete?': 'No', Checked: ['Yes', 'No'] })).toBe(true)
  expect(hasSatisfiedLockingCriteria({ ...either, matchAll: true }, { 'Complete?': 'No', Checked: 'Yes' })).toBe(false)
  // Of a group, everybody's entry is handed in.
  const ofTwo = (own: string[], other: string[]) =>
    hasSatisfiedLockingCriteria(either, { 'Complete?': own, Checked: other }, 2)
  // Athlete 0 passes by the first field, but athlete 1 holds 'No' in both, and one failure blocks
  // the group.
  expect(ofTwo(['Yes', 'No'], ['No', 'No'])).toBe(false)
  expect(ofTwo(['Yes', 'No'], ['No', 'Yes'])).toBe(true)
  // The form has lost the other field, so nobody can tell.
  expect(hasSatisfiedLockingCriteria(either, { 'Complete?': 'Yes' })).toBe(false)
})
