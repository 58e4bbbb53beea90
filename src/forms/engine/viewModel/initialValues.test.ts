/*
 * Opens forms through the shared test helper and compares the values they start with, field by
 * field. A new entry takes its values from defaults, from the person's previous entry, or in a
 * group from each athlete's own; a stored entry keeps what it holds, apart from empty table rows.
 * Previous entries must be set before the values are read, because they are worked out from them.
 * The last test calls the embedded report's conversion directly.
 */
import { unreadColumn } from '../entryFormat'
import { getEmbeddedReportValue } from './embeddedReportValue'
import { column, entryOf, openViewModel } from './formForTests'

const withProperties = (properties: Record<string, string>) => ({ properties })
const fromLast = { defaultsToLastKnownValue: true }

/**
 * Leaves out the two times, which come from the opened entry and not from a field, so that the
 * tests can compare whole objects.
 */
function startOf(form: ReturnType<typeof openViewModel>) {
  const { __startTime, __finishTime, ...values } = form.getInitialValues()
  return values
}

test('a new entry starts with defaults, and with a row for each that a table asks for', () => {
  // The clock stands still because "Entered On" starts as the current millisecond, which the
  // expectation reads a second time.
  jest.useFakeTimers({ now: new Date(2024, 2, 4, 9, 30) })
  const form = openViewModel([
    { name: 'Load', formItemType: 'Number', defaultValue: '5', ...withProperties({ 'numeric-format': '0.00' }) },
    { name: 'Day (start)', formItemType: 'Date', ...withProperties({ 'date-default': 'Today' }) },
    { name: 'Entered', formItemType: 'Entered On' },
    column('Set', withProperties({ 'table-rows': '3' })),
    column('Reps', { defaultValue: '8' }),
    { name: 'Note', formItemType: 'Single Line Text' },
    column('Drill', withProperties({ 'table-rows': '1' })),
  ])
  // Reps has no row count of its own: it takes three rows from Set, the first column of its table,
  // and fills each with its own default. Today's date is stored as midday, in milliseconds as
  // text.
  expect(startOf(form)).toEqual({
    Load: '5.00',
    'Day |!lbrack!|start|!rbrack!|': String(new Date(2024, 2, 4, 12).getTime()),
    Entered: Date.now(),
    Set: ['', '', ''],
    Reps: ['8', '8', '8'],
    Note: '',
    Drill: [''],
  })
  jest.useRealTimers()
})

test('a new entry takes over what the previous one held', () => {
  const form = openViewModel([
    { name: 'Weight', formItemType: 'Number', defaultValue: '70', ...fromLast },
    { name: 'Note', formItemType: 'Single Line Text', defaultValue: 'none', ...fromLast },
    { name: 'Best', formItemType: 'History Calculation' },
    { name: 'Mood', formItemType: 'Single Line Text', defaultValue: 'good' },
    column('Reps', { defaultValue: '8', ...fromLast, ...withProperties({ 'table-rows': '3' }) }),
  ])
  // Note stays null in spite of its default, since a plain field copies even an empty last value.
  // Table cells behave differently: 10 becomes the text "10", while the empty second row and the
  // absent third one fall back to "8".
  form.setInitialLastEvent(entryOf({ Weight: 71.5, Note: null, Best: 120, Mood: 'bad', Reps: [10, ''] }))
  expect(startOf(form)).toEqual({ Weight: 71.5, Note: null, Best: 120, Mood: 'good', Reps: ['10', '8', '8'] })
})

test('a row of a stored entry stays while any table holds something in it, and empty ones follow as in a new entry', () => {
  const fields = [
    column('Exercise', withProperties({ 'table-rows': '3' })),
    column('Reps'),
    { name: 'Weight', formItemType: 'Number', ...withProperties({ 'numeric-format': '0.0' }) },
    { name: 'Day', formItemType: 'Date', ...withProperties({ 'date-default': 'Today' }) },
    column('Load', withProperties({ 'table-rows': '3' })),
    { name: 'Note', formItemType: 'Single Line Text' },
    column('Drill', withProperties({ 'table-rows': '1' })),
    { name: 'Mood', formItemType: 'Single Line Text' },
    column('Phone', { formItemType: 'Phone' }),
  ]
  const values = {
    Exercise: ['Squat', '', 'Pull-up', '', 'Deadlift', ''],
    Reps: ['8', '', '', '', '5', ''],
    Load: ['80', '', '', '', '105', ''],
    Drill: ['Bike', '', '', '', '', ''],
    [unreadColumn('Phone')]: ['', '', '', '0123', '', ''],
  }
  const savedEvent = entryOf({ ...values, Weight: 71.456, Day: null, Note: '', Mood: '' }, { id: 40 })
  // Rows 1 and 5, counted from 0, are empty everywhere and go; row 3 stays for the phone number
  // alone. Drill is then cut to one row, the larger of its last filled row and its starting count.
  // Weight isn't rounded and Day isn't set to today, as the entry is stored.
  expect(startOf(openViewModel(fields, { savedEvent }))).toEqual({
    Exercise: ['Squat', 'Pull-up', '', 'Deadlift'],
    Reps: ['8', '', '', '5'],
    Weight: 71.456,
    Day: null,
    Load: ['80', '', '', '105'],
    Note: '',
    Drill: ['Bike'],
    Mood: '',
    [unreadColumn('Phone')]: ['', '', '0123', ''],
  })

  // A value outside the tables is tied to row 2, so rows 0 to 2 must keep their places, the empty
  // row 1 included. Only row 5 goes.
  const ofNoTable = savedEvent.with({ unreadRows: { 2: { Coach: 'Ann' } } })
  expect(startOf(openViewModel(fields, { savedEvent: ofNoTable }))).toMatchObject({
    Exercise: ['Squat', '', 'Pull-up', '', 'Deadlift'],
  })
})

test('in a group entry every athlete starts from their own previous entry', () => {
  const form = openViewModel(
    [
      { name: 'Weight', formItemType: 'Whole Number', defaultValue: '70', ...fromLast },
      { name: 'Mood', formItemType: 'Single Line Text' },
      column('Reps', { defaultValue: '8', ...fromLast }),
      column('Set'),
    ],
    { params: { isGroupEntry: true, userIds: [3, 4] } },
  )
  // Athlete 3 has no previous entry and gets the defaults. Athlete 4 takes over Weight and the
  // whole list of Reps, but not Mood, which isn't marked for it.
  form.setInitialLastMultipleEvents([null, entryOf({ Weight: 81, Mood: 'bad', Reps: ['9', '7'] }, { userId: 4 })])
  expect(startOf(form)).toEqual({ Weight: ['70', 81], Mood: ['', ''], Reps: [['8'], ['9', '7']], Set: [[''], ['']] })
})

test("an embedded report's rows are put together by record, read in the account's date format", () => {
  const rows = [
    ['05/03/2024', 'a'],
    ['05/03/2024', 'b'],
    ['04/03/2024', 'c'],
    ['soon', 'd'],
  ]
  // Both rows of record 7 end up in one item. Items are expected by ascending date, and the one
  // whose date can't be read comes last with a null date.
  expect(getEmbeddedReportValue({ ids: [7, 7, 9, 8], rows }, 'DD/MM/YYYY')).toEqual([
    { eventId: 9, eventDate: new Date(2024, 2, 4).getTime(), eventDateString: '04/03/2024', values: [rows[2]] },
    {
      eventId: 7,
      eventDate: new Date(2024, 2, 5).getTime(),
      eventDateString: '05/03/2024',
      values: [rows[0], rows[1]],
    },
    { eventId: 8, eventDate: null, eventDateString: 'soon', values: [rows[3]] },
  ])
  expect(getEmbeddedReportValue({ rows }, undefined)).toBeUndefined()
})
