/*
 * Checks whole entries from the outside: a form's fields and an entry's rows go in, and the filled
 * rows are compared. `calculate` fills the entry at hand, while `save` adds it to the earlier ones
 * and fills the fields about the past. Expected numbers are texts such as 300.0, because that is
 * how cells hold them. Where a test names no day, the entry is on 15 March 2027, and the expected
 * ages and day counts rest on that.
 */
import type { AggregateData } from './aggregateData.ts'
import type { Rows } from './cells.ts'
import { calculate, column, entryOf, item, save } from './formForTests.ts'

const calculated = (name: string, equation: string, type = 'Calculation') =>
  item(name, type, { properties: { equation } })

const warn = jest.spyOn(console, 'warn').mockImplementation()
// One test compares the complete list of warnings, so those of earlier tests must not stay in it.
beforeEach(() => warn.mockClear())

it('works fields out after those that they need, wherever they stand', () => {
  const fields = [
    calculated('Weekly load', 'Load * 7'),
    calculated('Load', 'Minutes * Effort'),
    item('Minutes', 'Number'),
    item('Effort', 'Number'),
  ]
  // The old Load of 1.0 would make the weekly load 7.0. Only with Load worked out first, as 60 * 5
  // = 300, does it become 2100.
  const rows = calculate(fields, { rows: { 0: { Minutes: '60.0', Effort: '5.0', Load: '1.0', 'Weekly load': null } } })
  expect(rows[0]).toMatchObject({ Load: '300.0', 'Weekly load': '2100.0' })
})

it('leaves a field empty that cannot be worked out, says why, and gets the others right', () => {
  const fields = [
    calculated('Hen', 'Egg + 1'),
    calculated('Egg', 'Hen + 1'),
    calculated('Chick', 'Egg'),
    calculated('Share', 'Minutes / 0'),
    calculated('Typo', '2 * Minuts today'),
    calculated('Hours', 'Minutes / 60'),
    item('Minutes', 'Number'),
  ]
  // Hen and Share hold old results. A field that fails must lose them, or an outdated number would
  // look like a current one.
  const given = { rows: { 0: { Minutes: '90.0', Hen: '7.0', Share: '7.0' } } }
  const empty = { Hen: '', Egg: '', Chick: '', Share: '', Typo: '' }
  expect(calculate(fields, given)[0]).toEqual({ Minutes: '90.0', ...empty, Hours: '1.5' })
  // The second run must add no warning: the same form text gives the same plan again, and the plan
  // remembers what it has reported.
  calculate(fields, given)
  // Egg comes before Hen because the search goes from Hen to Egg, meets Hen again, and finishes
  // Egg first. Chick has no warning: it reads an empty Egg, which gives an empty result and is no
  // failure.
  expect(warn.mock.calls).toEqual([
    ['"Egg" in "Training" stays empty: it depends on itself: "Hen", "Egg", "Hen"'],
    ['"Hen" in "Training" stays empty: it depends on itself: "Hen", "Egg", "Hen"'],
    ['"Share" in "Training" stays empty: it divides by zero'],
    ['"Typo" in "Training" stays empty: "Minuts today" is neither a field nor a function'],
  ])
})

it('gives back what it does not calculate exactly as it came', () => {
  // None of these texts may be tidied up: Old isn't in the form, Text has spaces around it, and
  // Number has a decimal comma. The comma still counts when read, so Twice is 1.5 * 2 = 3.0.
  const row = { _datetimestring_: '15/03/2027', Old: null, Text: ' a ', Later: '3.0', Load: '2.0', Number: '1,5' }
  // Load has no equation and Later is switched off by its property, so both keep what they hold.
  // If Later were calculated, it would turn from 3.0 into 1.0.
  const fields = [
    item('Text', 'Single Line Text'),
    item('Load', 'Calculation'),
    item('Later', 'Calculation', { properties: { equation: '1', 'deferred-calculation': 'No' } }),
    calculated('Twice', 'Number * 2'),
    item('Number', 'Number'),
  ]
  expect(calculate(fields, { rows: { 0: row, 2: { Cell: '' } } })).toEqual({
    0: { ...row, Twice: '3.0' },
    2: { Cell: '' },
  })
})

it('reads what came as a number like its text, and calculates the rest of a form with odd parts', () => {
  const odd: object[] = [
    { name: 7, formItemType: 'Number' },
    { name: 'Sleep', formItemType: 'Dropdown', options: ['Poor', 'Good'], scores: [1, 5] },
    { name: 'Bonus', formItemType: 'Calculation', properties: { equation: 2 } },
  ]
  const fields = [...odd, calculated('Readiness', 'Sleep + Mood + Bonus'), item('Mood', 'Number')]
  // Parsed from JSON because the type of a row allows no number. Good scores 5, Mood adds 3 and
  // Bonus 2, which makes 10.
  const row = JSON.parse('{ "Sleep": "Good", "Mood": 3 }')
  expect(calculate(fields, { rows: { 0: row } })[0]).toMatchObject({ Readiness: '10.0' })
})

it('calculates tables row by row', () => {
  const fields = [
    column('Reps', 'Whole Number'),
    column('Load', 'Number'),
    column('Volume', 'Table Calculation', 'Reps * Load * Factor'),
    column('Share', 'Table Calculation', 'round(100 * Volume / sum(Volume))'),
    column('Verdict', 'Table Text Calculation', 'if(max(Reps, Load) > 20, "heavy", "light")'),
    item('Factor', 'Number'),
    column('Other table', 'Number'),
    calculated('Total', 'Volume', 'Sum'),
  ]
  // Factor stands in row 0 only and yet counts in every row of the table: 5 * 30 * 2 = 300 and 10
  // * 10 * 2 = 200. Of their sum, 500, the shares are 60 and 40. Row 2 has nothing to multiply and
  // must stay empty instead of showing 0. Row 3 belongs to the longer, other table.
  const rows: Rows = {
    0: { Factor: '2.0', Reps: '5', Load: '30.0', Volume: '', 'Other table': '1.0' },
    1: { Reps: '10', Load: '10.0', Volume: '', 'Other table': '2.0' },
    2: { Reps: '', Load: '', Volume: '', 'Other table': '3.0' },
    3: { 'Other table': '4.0' },
  }
  expect(calculate(fields, { rows })).toMatchObject({
    0: { Volume: '300.0', Share: '60.0', Verdict: 'heavy', Total: '500.0' },
    1: { Volume: '200.0', Share: '40.0', Verdict: 'light' },
    2: { Volume: '', Share: '', Verdict: '' },
    3: { 'Other table': '4.0' },
  })
})

it('works a total out once, and not again in every row', () => {
  // Three averages stand inside each other. Worked out anew for each of 1000 rows, they would take
  // about 1000 ^ 4 steps, and the test would not end in any useful time.
  const fields = [
    column('Load', 'Number'),
    column('Apart', 'Table Calculation', 'Load - average((Load - average(Load - average(Load))) ^ 2)'),
  ]
  const rows = Object.fromEntries(
    Array.from({ length: 1000 }, (_, index) => [index, { Load: `${index % 2}.0`, Apart: '' }]),
  )
  // Half of the loads are 0 and half are 1. The inner averages come to 0.5 and then 0, the squares
  // average 0.5, and so the rows end at 0 - 0.5 and 1 - 0.5.
  expect(calculate(fields, { rows })).toMatchObject({ 0: { Apart: '-0.5' }, 999: { Apart: '0.5' } })
})

const history = (name: string, equation: string, aggregate?: string) =>
  item(name, 'History Calculation', { properties: { equation, 'equation-aggregate': aggregate } })

/**
 * The weight is ten times the day, so a result tells which entries went into it. The two rows give
 * a volume of 2 * 10 + 3 * 20 = 80 per entry.
 */
const weighed = (day: number) => ({
  ...entryOf(new Date(2027, 2, day), { Weight: `${day * 10}.0`, Reps: '2.0', Load: '10.0' }),
  1: { Reps: '3.0', Load: '20.0' },
})

it('adds an entry that is saved to what the fields about the past tell', () => {
  const fields = [
    history('Share of the best', 'Weight / Best'),
    history('Best', 'maximum(Weight)'),
    history('Average', 'Weight', 'average'),
    history('Volume', 'sum(Reps * Load)'),
    history('Entries of a week', 'sum(if(today() - start() < 7, 1, 0))'),
    history('Yesterday', 'last(if(start() < today(), Weight))'),
    calculated('Untouched', '1'),
    item('Weight', 'Number'),
    column('Reps', 'Number'),
    column('Load', 'Number'),
  ]
  // The weights are 10, 90 and, from the entry being saved, 100. Their average is 66.67, and three
  // volumes of 80 make 240. Today is the day of that entry, the 10th: the 1st lies 9 days back and
  // is outside the week, and the last entry before today is that of the 9th.
  const row = save(fields, [weighed(1), weighed(9)], weighed(10))
  expect(row).toMatchObject({
    Best: '100.0',
    'Share of the best': '1.0',
    Average: '66.6666666667',
    Volume: '240.0',
    'Entries of a week': '2.0',
    Yesterday: '90.0',
  })
  // Saving works out only the fields about the past, so an ordinary calculation isn't even written
  // as empty.
  expect(row).not.toHaveProperty('Untouched')
})

it('takes an entry that finishes before it starts for one over midnight', () => {
  const rows = calculate([calculated('Hours', 'hours(finish() - start())')], {
    rows: { 0: {} },
    finish: new Date(2027, 2, 15, 1),
  })
  // The finish at 1:00 is moved to the next day, which makes 8 hours from 17:00. Without that the
  // result would be negative.
  expect(rows[0]?.['Hours']).toBe('8.0')
})

const linked = (type: string, fieldName: string, formId = 20) =>
  item(type, type, { formId, properties: { 'linkedvalue-fieldname': fieldName } })

const LINKS = [
  linked('Linked Value', 'Weight'),
  linked('Linked Text', 'Notes'),
  linked('Linked Date', 'Tested on'),
  linked('Profile Linked Value', 'Best', 30),
  item('Average load', 'History Calculation', {
    properties: { equation: 'Minutes * Effort', 'equation-aggregate': 'average' },
  }),
  item('Last notes', 'History Text Calculation', { properties: { equation: 'Notes' } }),
  calculated('Relative', 'Linked Value / Profile Linked Value'),
  item('Minutes', 'Number'),
  item('Effort', 'Number'),
  item('Notes', 'Single Line Text'),
]

it('takes the last values of other forms and of earlier entries', () => {
  // The newest entries have gaps on purpose. An empty Weight sends the search back to 80.5, and
  // the entry without Effort doesn't count in the average: (300 + 100) / 2 = 200. The entries of
  // person 8 must not be used.
  const earlier: AggregateData = {
    7: {
      events: {
        12: [
          { 0: { Minutes: '60.0', Effort: '5.0', Notes: 'tired' } },
          { 0: { Minutes: '90.0', Effort: '', Notes: '' } },
          { 0: { Minutes: '20.0', Effort: '5.0', Notes: 'fresh' } },
        ],
        20: [
          { 0: { Weight: '80.5', Notes: 'old', 'Tested on': '0', 'Tested on_dateformatstring_': '01/02/202712:00' } },
          { 0: { Weight: '', Notes: 'new' }, 1: { Weight: '' } },
        ],
      },
      profiles: { 30: [{ 0: { Best: '161.0' } }] },
    },
    8: { events: { 20: [{ 0: { Weight: '1.0' } }] } },
  }
  // The date comes from its second text, although its milliseconds are 0, and both are written
  // again. Relative is 80.5 / 161 = 0.5, so the linked values must be filled before it.
  expect(calculate(LINKS, { rows: { 0: {} }, earlier })[0]).toEqual({
    'Linked Value': '80.5',
    'Linked Text': 'new',
    'Linked Date': String(new Date(2027, 1, 1, 12).getTime()),
    'Linked Date_dateformatstring_': '01/02/202712:00',
    'Profile Linked Value': '161.0',
    'Average load': '200.0',
    'Last notes': 'fresh',
    Relative: '0.5',
  })
})

it('keeps linked values while the earlier entries are unknown', () => {
  const row = { 'Linked Value': '80.0', 'Profile Linked Value': '160.0', 'Average load': '3.0', 'Last notes': 'ok' }
  // An unknown past gives no value at all, which leaves the cell alone, whereas an empty result
  // would wipe it. Relative is still worked out from the values that were kept: 80 / 160.
  expect(calculate(LINKS, { rows: { 0: row } })[0]).toEqual({ ...row, Relative: '0.5' })
})

// Months count from 0, so 2 is March. Whoever was born on the 16th turns 27 only the day after the
// entry. Without a birthday the age is empty.
it.each([
  [[2000, 2, 15], '27'],
  [[2000, 2, 16], '26'],
  [undefined, ''],
])('knows the age on the day of the entry: born %j', (birthday, age) => {
  const [year = 0, month = 0, day = 0] = birthday ?? []
  const person = { dateOfBirth: birthday ? new Date(year, month, day).getTime() : null, firstName: 'Ida', sex: 1 }
  const fields = [
    item('Age', 'Age Calculation'),
    item('Name', 'Personal Details', { properties: { 'personal-details-field': 'First Name' } }),
    item('Sex', 'Personal Details', { properties: { 'personal-details-field': 'Sex' } }),
    item('Other', 'Personal Details', { properties: { 'personal-details-field': 'Shoe size' } }),
  ]
  // A detail that the engine doesn't know, here the shoe size, keeps what was entered.
  const rows = calculate(fields, { rows: { 0: { Other: '42' } }, person })
  expect(rows[0]).toEqual({ Age: age, Name: 'Ida', Sex: 'Female', Other: '42' })
})

it('tells the age in a profile as of today', () => {
  const now = new Date()
  const dateOfBirth = new Date(now.getFullYear() - 30, now.getMonth(), now.getDate()).getTime()
  const given = { rows: { 0: {} }, person: { dateOfBirth }, isProfile: true }
  expect(calculate([item('Age', 'Age Calculation')], given)[0]).toEqual({ Age: '30' })
})

// From 10:30 PM to 6:45 AM it is 8 hours and a quarter, over midnight, and only whole units count.
// A missing end of the span means the entry's own time, but one that is named and empty gives no
// result. With neither named, the entry's length counts.
it.each([
  [{ 'time-from': 'Bed', 'time-to': 'Up', 'time-display-units': 'hour' }, '8'],
  [{ 'date-from': 'Injury', 'time-display-units': 'day' }, '14'],
  [{ 'date-from': 'Injury', 'date-to': 'Missing day', 'time-display-units': 'week' }, ''],
  [{ 'time-display-units': 'minute' }, '90'],
])('counts the time between %j', (properties, count) => {
  const fields = [
    item('Apart', 'Time Difference Calculation', { properties }),
    item('Bed', 'Time'),
    item('Up', 'Time'),
    item('Injury', 'Date'),
    item('Missing day', 'Date'),
  ]
  // The 1 only keeps the cell from being empty, since an empty one is no date whatever its second
  // text says. The day comes from that second text.
  const row = { Bed: '10:30 PM', Up: '6:45 AM', Injury: '1', Injury_dateformatstring_: '01/03/202712:00' }
  expect(calculate(fields, { rows: { 0: row } })[0]?.['Apart']).toBe(count)
})

it('counts from the day on which an entry was made, also where that moment is on another one', () => {
  const fields = [
    item('Days Since', 'Time Difference Calculation', { properties: { 'date-from': 'Injury' } }),
    item('Injury', 'Date'),
  ]
  const injury = { Injury: '1', Injury_dateformatstring_: '14/03/202712:00' }
  // The rows are written for the 14th, while the start that goes with them stays on the 15th. The
  // result 0 shows that the written day decides; by the start it would be 1.
  const rows = entryOf(new Date(2027, 2, 14), injury)
  expect(calculate(fields, { rows })[0]).toMatchObject({ 'Days Since': '0' })
})

it('notes when a row was entered, once', () => {
  const fields = [column('Comment', 'Single Line Text'), column('Noted', 'Entered On')]
  // Row 0 has its time already and keeps it, row 1 has a comment and no time yet, and row 2 has
  // nothing that was entered.
  const rows = { 0: { Comment: 'a', Noted: '5' }, 1: { Comment: 'b' }, 2: { Comment: '' } }
  const filled = calculate(fields, { rows })
  expect(filled).toMatchObject({ 0: { Noted: '5' }, 2: { Noted: '' } })
  expect(Date.now() - Number(filled[1]?.['Noted'])).toBeLessThan(60_000)
})

it.each([
  ['True', 'Knee\n3\nHip'],
  [undefined, 'Hip'],
])('summarises linked entries, concatenated: %s', (concatenate, summary) => {
  const properties = { 'relatedevent-fieldname': 'Area', concatenate }
  const fields = [item('Injuries', 'Related Event Summary', { properties })]
  const area = 'Embedded.Event.Area'
  // The keys are those of the linked entries' fields, one entry per row. A number loses its empty
  // decimals in the summary, so 3.0 reads 3. Unless they are concatenated, the last entry stands
  // for all.
  const rows = { 0: { [area]: 'Knee' }, 1: { [area]: '3.0' }, 2: { [area]: 'Hip' } }
  expect(calculate(fields, { rows })[0]?.['Injuries']).toBe(summary)
})
