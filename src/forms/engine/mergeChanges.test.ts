import { mergeChanges } from './mergeChanges'
import { column, openViewModel } from './viewModel/formForTests'

const { selectedForm } = openViewModel([
  { name: 'Pain', formItemType: 'Number' },
  { name: 'Note', formItemType: 'Single Line Text' },
  column('Exercise'),
  column('Reps', { formItemType: 'Number' }),
])

const before = { Pain: 3, Note: '', Exercise: ['Squat', 'Lunge'], Reps: [8, 6] }
type Values = Partial<typeof before> | { Pain: string }

test.each<[string, Values[], Values, object, boolean?]>([
  ['nothing that only this person changed', [{ Pain: '5' }], {}, {}],
  ['what somebody else has added', [{ Pain: '5' }], { Note: 'No stairs' }, { Note: 'No stairs' }],
  ['no older value of a field that both changed', [{ Note: 'Better' }], { Note: 'No stairs' }, {}],
  ['the newer value of a field that both changed', [{ Note: 'Better' }], { Note: 'Rest' }, { Note: 'Rest' }, false],
  ['no late arrival of what was sent from here', [{ Note: 'Bad' }, { Note: 'Better' }], { Note: 'Bad' }, {}, false],
  ['nothing that is changed back after a lost answer', [{ Pain: '5' }, { Pain: '3' }], { Pain: 5 }, {}],
  [
    'another cell of the same row',
    [{ Reps: [8, 7] }],
    { Exercise: ['Squat', 'Step'] },
    { Exercise: ['Squat', 'Step'], Reps: [8, 7] },
  ],
  [
    'the rows that somebody else has added, beside those added here',
    [{ Exercise: ['Squat', 'Lunge', 'Plank'], Reps: [8, 6, 1] }],
    { Exercise: ['Squat', 'Lunge', 'Bridge'], Reps: [8, 6, 9] },
    { Exercise: ['Squat', 'Lunge', 'Bridge', 'Plank'], Reps: [8, 6, 9, 1] },
  ],
  [
    'no row of its own a second time',
    [
      { Exercise: ['Squat', 'Lunge', 'Plank'], Reps: [8, 6, 1] },
      { Exercise: ['Squat', 'Lunge', 'Plank'], Reps: [8, 6, 2] },
    ],
    { Exercise: ['Squat', 'Lunge', 'Plank'], Reps: [8, 6, 1] },
    {},
  ],
  [
    'a row that is gone there',
    [{ Pain: '5' }],
    { Exercise: ['Lunge'], Reps: [6] },
    { Exercise: ['Lunge', ''], Reps: [6, ''] },
  ],
  ['no row that is gone here', [{ Exercise: ['Lunge'], Reps: [6] }], { Note: 'Rest' }, { Note: 'Rest' }],
])('a save takes over %s', (_, here, there, taken, isNewer = true) => {
  const [versions, theirs] = [here.map((values) => ({ ...before, ...values })), { ...before, ...there }]
  expect(mergeChanges(selectedForm, { before, here: versions, there: theirs, isNewer })).toEqual(taken)
})
