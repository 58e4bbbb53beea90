/*
 * Pins down how an entry is merged when two sides have changed it: from the state before, the
 * versions from here in their order, the state found there and a count of newer versions. The
 * result holds just the fields to take over, so several tests lay it over the last version from
 * here and compare the whole. The cases go from single values through notes and lists to the rows
 * of tables, which short texts describe and helpers turn into columns. More than one version here
 * stands for a save whose answer was lost, so its values may or may not have arrived.
 */
import { mergeChanges } from './mergeChanges'
import { column, openViewModel } from './viewModel/formForTests'

/**
 * Volume and Set are calculated. The other fields are typed, and the columns at the end form one
 * table.
 */
const { selectedForm } = openViewModel([
  { name: 'Pain', formItemType: 'Number' },
  { name: 'Note', formItemType: 'Single Line Text' },
  { name: 'Symptoms', formItemType: 'Multiple Selection' },
  { name: 'Volume', formItemType: 'Calculation' },
  column('Set', { formItemType: 'Table Calculation' }),
  column('Exercise'),
  column('Reps', { formItemType: 'Number' }),
  column('Load', { formItemType: 'Number' }),
])

type Values = Record<string, string | number>

// With a newerCount of 1 the value from here wins a conflict, with 0 the one from there, unless
// that is just what an earlier version here had sent. For a lost answer, Symptoms shows the
// reasoning: 'Cough|Fever' was sent and Cough then removed here, so of 'Cough|Fever|Rash' there,
// only Rash is new and 'Fever|Rash' results. Pain was 3 and 5 was sent: a 4 there is somebody's
// change and is taken, but a 3 may just mean that the 5 never arrived, so nothing is taken.
test.each<[string, Values[], Values, Values, number?]>([
  ['nothing that only this person changed', [{ Pain: '5' }], {}, {}],
  ['what somebody else has added', [{ Pain: '5' }], { Note: 'No stairs' }, { Note: 'No stairs' }],
  ['no older value of a field that both changed', [{ Note: 'Better' }], { Note: 'No stairs' }, {}],
  ['the newer value of a field that both changed', [{ Note: 'Better' }], { Note: 'Rest' }, { Note: 'Rest' }, 0],
  ['no late arrival of what was sent from here', [{ Note: 'Bad' }, { Note: 'Better' }], { Note: 'Bad' }, {}, 0],
  ['nothing that is changed back after a lost answer', [{ Pain: '5' }, { Pain: '3' }], { Pain: 5 }, {}],
  [
    'what has come after a text whose answer was lost',
    [
      { Pain: 5, Note: 'Bad' },
      { Pain: 5, Note: 'Better' },
    ],
    { Pain: 4, Note: 'Bad' },
    { Pain: 4 },
  ],
  [
    'what others have ticked beside a text whose answer was lost',
    [{ Symptoms: 'Cough|Fever' }, { Symptoms: 'Fever' }],
    { Symptoms: 'Cough|Fever|Rash' },
    { Symptoms: 'Fever|Rash' },
  ],
  [
    'what others have entered in place of a value whose answer was lost',
    [{ Pain: 5 }, { Pain: 5, Note: 'Bad' }],
    { Pain: 4 },
    { Pain: 4 },
  ],
  ['nothing for a value that may not have arrived', [{ Pain: 5 }, { Pain: 5, Note: 'Bad' }], { Volume: 900 }, {}],
  ['no sum that was calculated elsewhere', [{ Pain: 5 }], { Volume: 900 }, {}],
])('a save takes over %s', (_, here, there, taken, newerCount = 1) => {
  // Laid under all versions and the state there, so a case lists only what differs from it.
  // Numbers and texts are mixed on purpose of comparison: a sent '5' and a 5 there are the same
  // value.
  const before = { Pain: 3, Note: '', Volume: 600 }
  const versions = here.map((values) => ({ ...before, ...values }))
  // Compares the bare result, where an empty object means that the last version from here stays as
  // it is.
  expect(mergeChanges(selectedForm, { before, here: versions, there: { ...before, ...there }, newerCount })).toEqual(
    taken,
  )
})

// Notes are merged line by line. Lines added on both sides are all kept, those from there first.
// Where both rewrite the same line, only the one from here stays, 'Runs' and not 'Walks' beside
// it. Equal lines count one by one: taking away the last 'Rest' must leave the first. After a lost
// answer, 'Rest' there is recognised as the line sent earlier and becomes 'Rested', instead of
// standing beside it.
test.each([
  ['writes a further line', 'Swollen', ['Swollen\nRested'], 'Swollen\nScan booked', 'Swollen\nScan booked\nRested'],
  ['writes the first note', '', ['Rested'], 'Scan booked', 'Scan booked\nRested'],
  ['corrects another line', 'Knee\nRests', ['Left knee\nRests'], 'Knee\nRuns', 'Left knee\nRuns'],
  [
    'has the same line twice, and one removes it',
    'Rest\n\nIce\n\nRest',
    ['Rest\n\nIce\n\nRest'],
    'Rest\n\nIce',
    'Rest\n\nIce',
  ],
  ['rewrites the same line', 'Rests', ['Runs'], 'Walks', 'Runs'],
  ['goes on after a lost answer', '', ['Rest', 'Rested'], 'Rest\nScan booked', 'Rested\nScan booked'],
])('notes hold what both have written when each %s', (_, before, here, there, merged) => {
  const form = openViewModel([{ name: 'Notes', formItemType: 'Paragraph Text' }]).selectedForm
  const versions = { before: { Notes: before }, here: here.map((Notes) => ({ Notes })), there: { Notes: there } }
  // Where the merged text is what the last version here already holds, there is nothing to take
  // over.
  expect(mergeChanges(form, { ...versions, newerCount: 1 })).toEqual(merged === here.at(-1) ? {} : { Notes: merged })
})

/**
 * Stands in front of a text that holds rows; the rows themselves are separated by "~~".
 */
const AREAS = '#!MULTI_ROW!#'

/** In a field, and in a cell of a table. */
const versionOf = (text: string) => ({ List: text, Day: ['Monday'], Cell: [text] })

// Items are added and removed one by one, with those from there in front: 'Cough|Fever' here and
// 'Cough|Sore throat' there give 'Cough|Sore throat|Fever'. A file moves as a pair of id and name.
// Without a setting a body area takes one item, so it has no list format and the value from here
// replaces the other as a whole; with a limit of 5 both areas stay. The "|" in a dropdown's text
// is no separator, so 'A|B|C' isn't merged into 'A'.
test.each<[string, Parameters<typeof column>[1], { before: string; here: string[]; there: string; merged: string }]>([
  [
    'ticks another symptom',
    { formItemType: 'Multiple Selection' },
    { before: 'Cough', here: ['Cough|Fever'], there: 'Cough|Sore throat', merged: 'Cough|Sore throat|Fever' },
  ],
  [
    'adds a file, and removes another one',
    { formItemType: 'Documents' },
    {
      before: '1|a.pdf|2|b.pdf',
      here: ['1|a.pdf'],
      there: '1|a.pdf|2|b.pdf|3|office.pdf',
      merged: '1|a.pdf|3|office.pdf',
    },
  ],
  [
    'marks another area',
    { formItemType: 'Body Area', properties: { 'maxiumumn-number-items': '5' } },
    {
      before: '',
      here: [`${AREAS}Neck`],
      there: `${AREAS}Left Knee`,
      merged: `${AREAS}Left Knee~~Neck`,
    },
  ],
  [
    'marks another area where there can be only one',
    { formItemType: 'Body Area' },
    { before: '', here: [`${AREAS}Head`], there: `${AREAS}Neck`, merged: `${AREAS}Head` },
  ],
  [
    'chooses another answer where there can be only one',
    { formItemType: 'Dropdown' },
    { before: 'A|B', here: ['A'], there: 'A|B|C', merged: 'A' },
  ],
])('a field holds the changes of both when each %s', (_, settings, { before, here, there, merged }) => {
  // The same settings are used for a plain field and for a column, so each case is checked in both
  // places. The day is equal in all versions, which gives the row of the cell something to be
  // recognised by.
  const fields = [
    { name: 'List', ...settings },
    { name: 'Visit', formItemType: 'Single Line Text' },
    column('Day'),
    column('Cell', settings),
  ]
  const versions = { before: versionOf(before), here: here.map(versionOf), there: versionOf(there), newerCount: 1 }
  const taken = mergeChanges(openViewModel(fields).selectedForm, versions)
  expect({ ...versions.here.at(-1), ...taken }).toEqual(versionOf(merged))
})

/** 'Squat 8 80' is a row with its repetitions and load; it is calculated in which set that is. */
function tableOf(text: string) {
  // An empty text has to give no rows, since splitting it would give one blank row.
  const rows = text ? text.split(', ').map((row) => row.split(' ')) : []
  // A lone '-' stands for an empty cell, and a cell left off at the end is empty too. Just the
  // first hyphen goes, so 'Side-lunge' becomes 'Sidelunge', in the versions and the expected table
  // alike.
  const cells = (at: number) => rows.map((row) => row[at]?.replace('-', '') ?? '')
  // Made from the exercise of the row, so a calculated cell that ends up beside another exercise
  // makes the comparison fail.
  return { Set: rows.map((row) => `${row[0]}'s`), Exercise: cells(0), Reps: cells(1), Load: cells(2) }
}

// These rows carry no id, so they can only be told apart by their cells and their order. Whether a
// missing row was deleted there or never arrived depends on the evidence. Starting from nothing,
// 'Lunge 6 40' there can only come from the save here, so that save arrived, and the Squat and
// Plank sent with it were deleted. If Lunge was there before, it proves nothing, and Plank is
// kept. A row that one side deletes and the other corrects stays. A row added here keeps its place
// behind its neighbour: Step goes between Squat and Lunge, while Plank from there stays last.
test.each<[string, { before: string; here: string[]; there: string; merged: string; newerCount?: number }]>([
  [
    'each corrects another cell of a row',
    { before: 'Squat 8 80', here: ['Squat 9 80'], there: 'Squat 8 85', merged: 'Squat 9 85' },
  ],
  [
    'both correct the same cell',
    { before: 'Squat 8 80', here: ['Squat 8 85'], there: 'Squat 8 90', merged: 'Squat 8 90', newerCount: 0 },
  ],
  [
    'each adds a row behind another one',
    {
      before: 'Squat 8 80, Lunge 6 40',
      here: ['Squat 8 80, Step 9 20, Lunge 6 40'],
      there: 'Squat 8 80, Lunge 6 40, Plank 1 60',
      merged: 'Squat 8 80, Step 9 20, Lunge 6 40, Plank 1 60',
    },
  ],
  [
    'a row that was added here is corrected after a lost answer',
    {
      before: '',
      here: ['Lunge 6 40', 'Lunge 6 45'],
      there: 'Squat 8 80, Lunge 6 40',
      merged: 'Squat 8 80, Lunge 6 45',
    },
  ],
  [
    'both add a set of one exercise, and nothing tells whether the one from here has arrived',
    { before: '', here: ['Squat 8 80', 'Squat 7 80'], there: 'Squat 5 99', merged: 'Squat 5 99, Squat 7 80' },
  ],
  [
    'rows are deleted that had arrived without an answer',
    {
      before: '',
      here: ['Squat 8 80, Lunge 6 40, Plank 1 60', 'Squat 8 80, Lunge 6 45, Plank 1 60'],
      there: 'Lunge 6 40',
      merged: 'Lunge 6 45',
    },
  ],
  [
    'a row that was deleted here stays for what was changed in it, and the one in its place had arrived without an answer',
    {
      before: 'Squat - 80',
      here: ['Lunge - 40', 'Lunge - 40'],
      there: 'Squat 8 80, Lunge - 40',
      merged: 'Squat 8 80, Lunge - 40',
    },
  ],
  [
    'a row is deleted, and nothing tells whether one that was sent from here has arrived',
    {
      before: 'Squat 8 80, Lunge 6 40',
      here: ['Lunge 6 40, Plank 1 60', 'Lunge 6 40, Plank 1 60'],
      there: 'Lunge 6 40',
      merged: 'Lunge 6 40, Plank 1 60',
    },
  ],
  [
    'a row takes the place of one that is corrected here',
    { before: 'Squat 8 80', here: ['Squat 8 85'], there: 'Plank 1 60', merged: 'Plank 1 60, Squat 8 85' },
  ],
  [
    'a row above the one that is corrected here is deleted',
    {
      before: 'Squat 8 80, Squat 6 90, Lunge 6 40',
      here: ['Squat 8 80, Squat 6 90, Lunge 6 45'],
      there: 'Squat 6 90, Lunge 6 40, Plank 1 60',
      merged: 'Squat 6 90, Lunge 6 45, Plank 1 60',
    },
  ],
  [
    'the first of several sets is deleted, and another one added below',
    {
      before: 'Squat 8 80, Squat 8 90, Squat 8 95',
      here: ['Squat 8 80, Squat 7 90, Squat 8 95'],
      there: 'Squat 8 90, Squat 8 95, Squat 8 99',
      merged: 'Squat 7 90, Squat 8 95, Squat 8 99',
    },
  ],
  [
    'each deletes a row',
    {
      before: 'Squat 8 80, Lunge 6 40, Plank 1 60',
      here: ['Squat 8 80, Plank 1 60'],
      there: 'Squat 8 80, Lunge 6 40',
      merged: 'Squat 8 80',
    },
  ],
  [
    'each corrects another cell of a row of two',
    {
      before: 'Lunge 6, Plank 1',
      here: ['Side-lunge 6, Plank 1'],
      there: 'Lunge 7, Plank 1',
      merged: 'Side-lunge 7, Plank 1',
    },
  ],
  [
    'the only cell of a row is corrected here, and another one filled in there',
    { before: 'Lunge', here: ['Side-lunge'], there: 'Lunge 6', merged: 'Side-lunge 6' },
  ],
  [
    'the name of a row was corrected here without an answer, and then its number there',
    { before: 'Lunge 6', here: ['Side-lunge 6', 'Side-lunge 6'], there: 'Side-lunge 7', merged: 'Side-lunge 7' },
  ],
  [
    'a row of two was added here without an answer, and then corrected there',
    {
      before: 'Squat 8',
      here: ['Squat 8, Lunge 6', 'Squat 9, Lunge 6'],
      there: 'Squat 8, Lunge 7',
      merged: 'Squat 9, Lunge 7',
    },
  ],
  [
    'a number that stands alone is corrected there after one of here that was never answered',
    { before: '- 180', here: ['- 185', '- 185'], there: '- 200', merged: '- 200' },
  ],
  [
    'each adds a row, and neither a lost answer nor the save itself tells what has arrived',
    {
      before: 'Squat - 9',
      here: ['Squat - 9, Press - 15', 'Squat - 9, Press - 15'],
      there: 'Squat - 10, Lunge 13 -',
      merged: 'Squat - 10, Lunge 13 -, Press - 15',
    },
  ],
  [
    'a row between others is still empty',
    {
      before: 'Squat 8 80, - - -, Lunge 6 40',
      here: ['Squat 8 80, - - -, Lunge 6 45'],
      there: 'Squat 9 80, - - -, Lunge 6 40',
      merged: 'Squat 9 80, - - -, Lunge 6 45',
    },
  ],
])('a table holds the changes of both when %s', (_, { before, here, there, merged, newerCount = 1 }) => {
  const versions = { before: tableOf(before), here: here.map(tableOf), there: tableOf(there), newerCount }
  const taken = mergeChanges(selectedForm, versions)
  // The expected table is written in the same notation, and its number of rows sets how many are
  // compared.
  const expected = tableOf(merged)
  // Below its rows a table may have blank ones.
  const rows = Object.entries({ ...versions.here.at(-1), ...taken }).map(([key, cells]) => [
    key,
    [cells].flat().slice(0, expected.Set.length),
  ])
  expect(Object.fromEntries(rows)).toEqual(expected)
})

/**
 * The plain fields between the columns split them into three tables: Exercise with Reps, Load, and
 * Drill. They still belong together by position, as the load in the second row is that of the
 * second exercise.
 */
const { selectedForm: strengthForm } = openViewModel([
  column('Exercise'),
  column('Reps'),
  { name: 'Note', formItemType: 'Single Line Text' },
  column('Load'),
  { name: 'Mood', formItemType: 'Single Line Text' },
  column('Drill'),
])

/** 'Squat 8 | 80 | Bike' is a row of all three tables. */
function strengthOf(text: string) {
  // The part before the first "|" gives two cells and each further one a single cell, so the
  // positions 0 to 3 are Exercise, Reps, Load and Drill. 'Pull-up 5 | ' becomes 'Pull-up', '5' and
  // an empty load.
  const rows = text.split(', ').map((row) =>
    row.split('|').flatMap((cells, table) => {
      const [first = '', second = ''] = cells.trim().split(' ')
      return table === 0 ? [first, second] : [first]
    }),
  )
  const cells = (at: number) => {
    const own = rows.map((row) => row[at] ?? '')
    // Blanks at the end are cut for each column by itself, so columns can differ in length, and
    // one without any text becomes an empty list. Blanks in between stay, since they keep later
    // rows beside those of the other tables: loads of 80, none and 40 give '80', '' and '40'.
    return own.slice(0, own.findLastIndex(Boolean) + 1)
  }
  return { Exercise: cells(0), Reps: cells(1), Load: cells(2), Drill: cells(3) }
}

// A row must not slide up in one table alone. When Plank without a load comes in above Press, the
// loads have to become '80', '' and '40', or the 40 would belong to Plank. Where both sides add to
// Drill, the second row takes Row from there, and Rope from here moves to a third row that is
// blank in the other tables. A table can still lose a row of its own: without Bike, Rope moves up
// beside Squat, and Ski from there replaces Row, while the 7 repetitions stay with Press.
test.each<[string, { before: string; own: string; others: string; merged: string }]>([
  [
    'both correct the load of an exercise',
    {
      before: 'Squat 8 | 80, Pull-up 5 | , Press 6 | 40',
      own: 'Squat 8 | 85, Pull-up 5 | , Press 6 | 40',
      others: 'Squat 8 | 90, Pull-up 5 | , Press 6 | 40',
      merged: 'Squat 8 | 85, Pull-up 5 | , Press 6 | 40',
    },
  ],
  [
    'each adds an exercise, and one of them has no load',
    {
      before: 'Squat 8 | 80',
      own: 'Squat 8 | 80, Press 6 | 40',
      others: 'Squat 8 | 80, Plank 1 | ',
      merged: 'Squat 8 | 80, Plank 1 | , Press 6 | 40',
    },
  ],
  [
    'one deletes an exercise, and the other corrects its load',
    {
      before: 'Squat 8 | 80, Pull-up 5 | , Press 6 | 40',
      own: 'Squat 8 | 85, Pull-up 5 | , Press 6 | 40',
      others: 'Pull-up 5 | , Press 6 | 40',
      merged: 'Squat 8 | 85, Pull-up 5 | , Press 6 | 40',
    },
  ],
  [
    'each adds to another table',
    {
      before: 'Squat 8 | 80 | Bike',
      own: 'Squat 8 | 80 | Bike, Press 6 | 40',
      others: 'Squat 8 | 80 | Bike, | | Rope',
      merged: 'Squat 8 | 80 | Bike, Press 6 | 40 | Rope',
    },
  ],
  [
    'both add to the shorter table',
    {
      before: 'Squat 8 | 80 | Bike, Press 6 | 40',
      own: 'Squat 8 | 80 | Bike, Press 6 | 40 | Rope',
      others: 'Squat 8 | 80 | Bike, Press 6 | 40 | Row',
      merged: 'Squat 8 | 80 | Bike, Press 6 | 40 | Row, | | Rope',
    },
  ],
  [
    'one deletes a row of one table alone, and the other replaces what follows there',
    {
      before: 'Squat 8 | 80 | Bike, Press 6 | 40 | Rope, Lunge 5 | 30 | Row',
      own: 'Squat 8 | 80 | Rope, Press 6 | 40 | Row, Lunge 5 | 30',
      others: 'Squat 8 | 80 | Bike, Press 7 | 40 | Rope, Lunge 5 | 30 | Ski',
      merged: 'Squat 8 | 80 | Rope, Press 7 | 40 | Ski, Lunge 5 | 30',
    },
  ],
])('the tables of an entry keep their rows beside each other when %s', (_, { before, own, others, merged }) => {
  // One version from here means that no earlier save is in doubt, and the count of 1 lets its
  // values win.
  const versions = { before: strengthOf(before), here: [strengthOf(own)], there: strengthOf(others), newerCount: 1 }
  const taken = mergeChanges(strengthForm, versions)
  // Compares whole columns without cutting them, so a blank row left at the end of a merged column
  // would fail.
  expect({ ...strengthOf(own), ...taken }).toEqual(strengthOf(merged))
})

/**
 * The exercise is the same in all versions, so they differ only in the JSON text that the row
 * carries beside it.
 */
const unreadRowOf = (cells: object) => ({ Exercise: ['Squat'], Exercise_unreadrow_: [JSON.stringify(cells)] })

// The cells in that text are merged one by one. Pace was removed here and Grade added there, so
// Grade alone remains. Merged as one value, the text would be either the empty object from here or
// the one from there with Pace still in it.
test('under names that the form no longer has, each keeps what they have entered in a row', () => {
  const versions = {
    before: unreadRowOf({ Pace: 'slow' }),
    here: [unreadRowOf({})],
    there: unreadRowOf({ Pace: 'slow', Grade: 'B' }),
  }
  expect(mergeChanges(strengthForm, versions)).toMatchObject({
    Exercise_unreadrow_: [JSON.stringify({ Grade: 'B' })],
  })
})
