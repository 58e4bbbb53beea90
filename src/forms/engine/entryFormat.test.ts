/*
 * Pins down how entries travel between the app and the server: `toKLJSON` turns an `Event` into
 * numbered rows of texts, and `toValues` turns such rows back into values with the help of the
 * same field list. Some tests make the whole round trip, others alter the JSON or the event in
 * between to imitate other devices or odd data. The fields, the table and the filled entry are
 * shared by several tests, so a change to one of them shifts expectations further down.
 */
import { toKLJSON, toValues } from './entryFormat'
import { defaultBlankEvent, Event, type EventRecord, type EventValues } from './Event'

/**
 * Made from local parts, and the texts are formatted in local time too, so '01/03/202409:30' is
 * right in whichever time zone the tests run.
 */
const morning = new Date(2024, 2, 1, 9, 30).getTime()

const formFields = [
  { name: 'Effort', formItemType: 'Number' },
  { name: 'Weight (kg)', formItemType: 'Number' },
  { name: 'Height', formItemType: 'Number' },
  { name: 'Share', formItemType: 'Calculation' },
  { name: 'Sets', formItemType: 'Whole Number' },
  { name: 'Mood', formItemType: 'Dropdown', options: ['Good', 'Bad'] },
  { name: 'Ready', formItemType: 'Yes / No', options: ['Ja', 'Nein'] },
  { name: 'Since', formItemType: 'Date' },
  { name: 'Note', formItemType: 'Single Line Text' },
  { name: 'Exercise', formItemType: 'Single Line Text', isTable: true },
  { name: 'Repeats', formItemType: 'Whole Number', isTable: true },
  { name: 'On', formItemType: 'Date', isTable: true },
]
/**
 * Empty rows are only removed when tables are passed, so tests that leave this out keep every row.
 */
const tables = [{ fields: formFields.filter(({ isTable }) => isTable) }]

const entry = (values: EventValues, record: Partial<EventRecord> = {}) =>
  new Event({ ...defaultBlankEvent(7, 7, 1), ...record, values })

/**
 * Rows 1 and 3 of the table are the empty ones. The blank in Repeats has to count as not filled:
 * taken as a number it would be written as '0' and keep row 1 alive.
 */
const filled = entry({
  Effort: 5,
  'Weight (kg)': '61,25',
  Height: null,
  Share: '5e-7',
  Sets: '2.5',
  Mood: 'Good',
  Ready: 'Yes',
  Since: String(morning),
  Note: null,
  Exercise: ['Squat', '', 'Row', ''],
  Repeats: ['0', ' ', '12', ''],
  On: ['', '', morning, ''],
})

test('an entry comes back from the server as it was sent, with its empty rows between others', () => {
  const json = toKLJSON({ event: filled, formFields, tables })

  // Row 0 also carries the entry's own members, hence the loose match. Row 2 keeps its index
  // although row 1 is gone, which is what lets the reader restore the gap.
  expect(json.value.rows).toEqual({
    0: expect.objectContaining({
      Effort: '5.0',
      'Weight (kg)': '61.25',
      Height: '',
      Share: '5e-7',
      Sets: '3',
      Since: String(morning),
      Since_dateformatstring_: '01/03/202409:30',
      Note: null,
      Repeats: '0',
      On: '',
    }),
    2: { Exercise: 'Row', Repeats: '12', On: String(morning), On_dateformatstring_: '01/03/202409:30' },
  })
  // The highest index left is 2, so three rows are read: row 1 comes back as empty texts, while
  // the trailing fourth is lost. A zero in a table cell stays the text '0', but 12 becomes a
  // number.
  expect(toValues({ json, formFields })?.values).toEqual({
    Effort: 5,
    'Weight (kg)': 61.25,
    Height: null,
    Share: 5e-7,
    Sets: 3,
    Mood: 'Good',
    Ready: 'Yes',
    Since: morning,
    Note: null,
    Exercise: ['Squat', '', 'Row'],
    Repeats: ['0', '', 12],
    On: ['', '', morning],
  })
})

test('a calculation gets the empty rows too', () => {
  const json = toKLJSON({ event: filled, formFields, tables }, { purgeEmptyRows: false })
  expect(json.value.rows[3]).toEqual({ Exercise: '', Repeats: '', On: '' })
})

test('values that a field no longer offers, or that are no number, read as missing', () => {
  // 'Ja' is among the field's options, yet it reads as missing because a Yes / No field is held to
  // the fixed 'Yes' and 'No'. A date that can't be parsed keeps its text instead.
  const row = { Mood: 'Tired', Ready: 'Ja', Effort: 'a lot', Sets: '12 or so', Since: 'yesterday' }
  const value = { ...toKLJSON({ event: filled, formFields }).value, rows: { 0: row } }
  expect(toValues({ json: { type: 'event', value }, formFields })?.values).toMatchObject({
    Mood: null,
    Ready: null,
    Effort: null,
    Sets: 12,
    Since: 'yesterday',
  })
})

// Columns are type, value, written and read. 1e21 is written out in digits and, being beyond the
// safe integers, read as text. -2.5 gives -2 because `Math.round` takes halves upwards.
// '0.0000001' stays a text since JavaScript would print that number as 1e-7.
test.each([
  ['Whole Number', 1e21, '1000000000000000000000', '1000000000000000000000'],
  ['Whole Number', '12345678901234567890', '12345678901234567890', '12345678901234567890'],
  ['Whole Number', '007', '7', 7],
  ['Whole Number', -2.5, '-2', -2],
  ['Number', '0.0000001', '0.0000001', '0.0000001'],
  ['Number', '1.5e30', '1.5e30', 1.5e30],
])('a %s %j is written as %j and read as %j', (formItemType, value, written, read) => {
  const fields = [{ name: 'Field', formItemType }]
  const json = toKLJSON({ event: entry({ Field: value }), formFields: fields })
  expect(json.value.rows[0]).toMatchObject({ Field: written })
  expect(toValues({ json, formFields: fields })?.values).toEqual({ Field: read })
})

test('a field may have the name of something that every record has', () => {
  const fields = [{ name: 'constructor', formItemType: 'Single Line Text' }]
  const json = toKLJSON({ event: entry({}), formFields: fields })
  expect(json.value.rows[0]?.['constructor']).toBeNull()
  // These rows were written without such a field, so a plain lookup would find the inherited
  // `constructor` function instead of nothing.
  expect(toValues({ json: toKLJSON({ event: filled, formFields }), formFields: fields })?.values).toEqual(
    Object.fromEntries([['constructor', null]]),
  )
})

test('a date keeps its day and clock time when it was written in another time zone', () => {
  const json = toKLJSON({ event: filled, formFields })
  // Only the milliseconds move by 11 hours. The date's text still says 09:30 and counts first, so
  // `morning` is read.
  Object.assign(json.value.rows[0]!, { Since: String(morning + 11 * 3_600_000) })
  expect(toValues({ json, formFields })?.values['Since']).toBe(morning)
})

test('an entry from another time zone goes back with its own times, until somebody changes them', () => {
  const { value } = toKLJSON({ event: entry({}), formFields: [] })
  const startTime = new Date(2024, 2, 1, 3).getTime()
  // The row's clock texts remain those of the blank event and no longer match these milliseconds.
  // Both must come back untouched.
  const elsewhere = { ...value, startTime: String(startTime), finishTime: String(startTime + 3_600_000) }
  const read = new Event(toValues({ json: { type: 'event', value: elsewhere }, formFields: [] })!)
  expect(toKLJSON({ event: read, formFields: [] }).value).toEqual(elsewhere)
  // It waited here, and has flown on since.
  expect(toKLJSON({ event: read.with({ minutesBehindUTC: -540 }), formFields: [] }).value).toEqual(elsewhere)
  const changed = read.with({ startTime: new Date(2024, 2, 1, 8) })
  expect(toKLJSON({ event: changed, formFields: [] }).value.rows[0]).toMatchObject({
    _datetimestring_: '01/03/2024',
    _starttimestring_: '08:00',
  })
})

test('an entry ends on the day on which it starts, at the end of a month too', () => {
  // The finish takes over the day of the start and keeps its clock time. Setting day 31 while the
  // month is still February would spill over to 2 March.
  const { value } = toKLJSON({
    event: entry({}, { startTime: new Date(2024, 2, 31, 23, 30), finishTime: new Date(2024, 1, 29, 0, 15) }),
    formFields: [],
  })
  expect(value.finishTime).toBe(String(new Date(2024, 2, 31, 0, 15).getTime()))
  expect(value.rows[0]).toMatchObject({
    _datetimestring_: '31/03/2024',
    _starttimestring_: '23:30',
    _finishdatetimestring_: '31/03/2024',
    _finishtimestring_: '00:15',
  })
})

test("an entry's own members come back, whether the server sends texts or numbers", () => {
  const event = entry(
    {},
    { id: 42, entryMode: 'LINKED', plannedFlag: 'CANCELLED', timeInterpretation: 'ALLDAY', locked: true },
  )
  const { value } = toKLJSON({ event, formFields: [] })
  const { values, ...members } = event.toJSON()
  // The codes 6 and 5 must read as the same LINKED and CANCELLED that the texts give.
  const asNumbers = { ...value, id: 42, entryMode: 6, plannedFlag: 5, startTime: Number(value.startTime) }

  for (const sent of [value, asNumbers]) {
    const read = toValues({ json: { type: 'event', value: sent }, formFields: [] })!
    expect(new Event(read).toJSON()).toMatchObject({ ...members, values })
  }
})

test('only saving renews the time at which an entry was made', () => {
  const enteredOnTime = new Date(2024, 0, 1, 8)
  const event = entry({}, { enteredOnTime })
  expect(toKLJSON({ event, formFields: [] }).value.rows[0]).toMatchObject({ _enteredontimestring_: '01/01/202408:00' })
  const saved = toKLJSON({ event, formFields: [] }, { updateEnteredOnTime: true })
  expect(Number(saved.value.enteredOnTime)).toBeGreaterThan(enteredOnTime.getTime())
  // Without a time the member is left out altogether, not sent as null.
  expect(toKLJSON({ event: entry({}, { enteredOnTime: null }), formFields: [] }).value).not.toHaveProperty(
    'enteredOnTime',
  )
})
