/*
 * Runs the engine from a form's cells to the written result: a field with an equation joins the
 * form, calculate works it out, and the text in its cell is compared. Both tables of cases share
 * FIELDS and ROWS through resultOf, so changing one cell there can shift many expected results.
 * The last two tests bring fields of their own. Numbers come back as texts such as 540.0, and an
 * empty text stands for no result.
 */
import { calculate, column, item } from './formForTests.ts'

/**
 * Options and scores pair up by position: Good counts 5 and Fair 3, so (Sleep * 2 + Mood - today)
 * / 3 is 13 / 3.
 */
const scale = { options: ['Poor', 'Fair', 'Good'], scores: ['1', '3', '5'] }

/**
 * Several names are easy to confuse: Session RPE begins a longer name, Mood - today holds a minus,
 * Load (kg) has brackets, and Sum is also a function.
 */
const FIELDS = [
  item('Minutes', 'Whole Number'),
  item('Session RPE', 'Number'),
  item('Session RPE (1-10)', 'Dropdown', { options: ['5', '6', '7 hard'], scores: [] }),
  item('Effort', 'Dropdown', { options: ['7 - Very hard', '8-10 (Maximum)'] }),
  item('Sleep', 'Slider', scale),
  item('Mood - today', 'Single Selection', scale),
  item('Symptoms', 'Multiple Selection', { options: ['Cough', 'Fever'], scores: ['2', '4'] }),
  item('Injured', 'Yes / No'),
  item('Weight', 'Number'),
  item('Notes', 'Single Line Text'),
  item('Bed time', 'Time'),
  item('Late bed time', 'Time'),
  item('Wake time', 'Time'),
  item('Warm-up', 'Duration'),
  item('Injury date', 'Date'),
  item('Sum', 'Number'),
  column('Reps', 'Whole Number'),
  column('Load (kg)', 'Number'),
]

/**
 * Row 0 holds the single fields as well as the first values of the columns. Reps * Load (kg) is 10
 * * 50 + 8 * 60.5 = 984, and the empty third row adds nothing. Warm-up is in milliseconds, here 15
 * minutes. The day of Injury date stands in its companion cell, day before month.
 */
const ROWS = {
  0: {
    Minutes: '90',
    'Session RPE': '4.0',
    'Session RPE (1-10)': '6',
    Effort: '7 - Very hard',
    Sleep: 'Good',
    'Mood - today': 'Fair',
    Symptoms: 'Cough|Fever',
    Injured: 'Yes',
    Weight: '',
    Notes: 'Left knee',
    'Bed time': '10:30 PM',
    'Late bed time': '12:30 AM',
    'Wake time': '6:45 AM',
    'Warm-up': '900000.0',
    'Injury date': '0',
    'Injury date_dateformatstring_': '01/03/202712:00',
    Sum: '3.0',
    Reps: '10',
    'Load (kg)': '50.0',
  },
  1: { Reps: '8', 'Load (kg)': '60.5' },
  2: { Reps: '', 'Load (kg)': '' },
}

/**
 * Result comes last in the form and is read from the first row. Were it never written, this would
 * give undefined, which differs from the empty text that cases expect for no result.
 */
const resultOf = (type: string, equation: string, properties = {}) =>
  calculate([...FIELDS, item('Result', type, { properties: { equation, ...properties } })], { rows: ROWS })[0]?.[
    'Result'
  ]

// Some sums behind the results: from 10:30 PM to 6:45 AM are 8.25 hours over midnight, and 15
// minutes more make 23.25. Weekday, month and minute are 1 + 3 + 45 = 49. The entry runs from 5:00
// PM to 6:30 PM, so its 90 minutes times 4 are 360. Reps and Load (kg) together have 60.5 as their
// maximum.
it.each([
  // The longest name counts, brackets and all.
  ['Minutes * Session RPE (1-10)', '540.0'],
  ['Minutes * Session RPE', '360.0'],
  ['Minutes*(Session RPE - 1)', '270.0'],
  ['(Sleep * 2 + Mood - today) / 3', '4.33333333333'],
  ['0.1 + 0.2', '0.3'],
  ['2 + 3 * 2 ^ 2', '14.0'],
  ['-2 ^ 2', '-4.0'],
  ['10 - 4 - 3', '3.0'],
  ['Sum + sum(Sum, 1)', '7.0'],
  // What is empty leaves the result empty, unless a total has other values.
  ['Weight + 1', ''],
  ['sum(Weight, Minutes, 1)', '91.0'],
  ['average(Weight, Minutes)', '90.0'],
  ['count(Weight)', '0.0'],
  ['if(Weight = "", 1, 2)', '1.0'],
  ['if(Weight > 50, 1, 2)', ''],
  ['if(Minutes > 60 or Weight > 50, 1, 2)', '1.0'],
  ['if(not Injured, 1, 2)', '2.0'],
  ['if(Sleep = "good" and Sleep >= 5, 1, 0)', '1.0'],
  ['if(Minutes = 90, 1, Minutes / 0)', '1.0'],
  ['if(Minutes = 0 or 1 / 0 > 1, 1, 2)', ''],
  ['Symptoms', '6.0'],
  ['count(Symptoms)', '2.0'],
  ['if(contains(Symptoms, "fever"), 1, 0)', '1.0'],
  // Columns: row by row, then one value.
  ['Reps * Load (kg)', '984.0'],
  ['sum(Reps) * 2', '36.0'],
  ['maximum(Load (kg))', '60.5'],
  ['max(Reps, Load (kg))', '60.5'],
  ['median(1, 2, 4, 10)', '3.0'],
  ['round(stdev(2, 4, 6), 1)', '2.0'],
  ['round(1.005, 2)', '1.01'],
  ['round(minutes(Warm-up) + hours(Wake time - Bed time), 2)', '23.25'],
  ['mod(Minutes, 60)', '30.0'],
  ['Injury date - date(2027, 2, 26)', '3.0'],
  ['start() - Injury date', '14.0'],
  ['days(start() - Injury date) + days(Warm-up * 96)', '15.0'],
  ['weekday(Injury date) + month(Injury date) + minute(Wake time)', '49.0'],
  // The entry's own times are a duration apart, other dates days.
  ['minutes(finish() - start()) * Session RPE', '360.0'],
  ['finish() - Injury date', '14.0'],
  ['if(finish() > start() and start() = date(2027, 3, 15), 1, 0)', '1.0'],
  ['if(Wake time - Bed time > Warm-up and Bed time > "22:00", 1, 0)', '1.0'],
  // Last digits don't count.
  ['if(0.7 + 0.1 >= 0.8, 1, 0)', '1.0'],
  ['0.3 - 0.1 - 0.2', '0.0'],
  ['floor(sum(0.7, 0.1) * 10) + mod(0.3, 0.1) + mod(1, 0 - 0.2)', '8.0'],
  // What people type, and what phones make of it.
  ['(Minutes − 30) × 2 ÷ 3', '40.0'],
  ['if(Minutes != 90; 1; 7,5) + 0,5', '8.0'],
  ["if(Notes = 'knee; left',1,2)", '2.0'],
  ['if(not (Minutes - 60) > 40, 1, 0)', '1.0'],
  ['if(Sleep = “good” and Mood – today ≥ 3, 1, 0)', '1.0'],
  ['Injured + sum(Injured, Session RPE (1-10))', '8.0'],
  ['maximum(Effort) + left(Effort, 1) + 1', '15.0'],
  // What cannot be worked out.
  ['Minutes / 0', ''],
  ['if(7 < Minutes < 9, 1, 0)', ''],
  ['if(Minutes > 7,5, 1, 0)', ''],
  ['if(Notes > 5, 1, 0)', ''],
  ['if(Weight > "", 1, 0)', ''],
  ['if(sqrt(0 - 1) > 0, 1, 2)', ''],
  ['if(Bed time > 22, 1, 0)', ''],
  ['if(Wake time - Bed time < 8, 1, 0)', ''],
  ['weekday(start() + 3600000)', ''],
  ['daily(Minutes, 7)', ''],
  ['Minutes * Unknown', ''],
  ['Minutes *', ''],
  ['(Minutes', ''],
  ['Minutes Minutes', ''],
  ['Notes * 2', ''],
  ['sqrt(0 - 1)', ''],
  ['round()', ''],
  ['constructor("x")', ''],
])('%s is %s', (equation, result) => {
  // Keeps warnings out of the test output. Only the result is compared, so an empty one proves
  // that nothing came out, not for which reason.
  jest.spyOn(console, 'warn').mockImplementation()
  expect(resultOf('Calculation', equation)).toBe(result)
})

// The type of the field decides how a value is written: finish() - start() is 5400000.0 as a
// duration, 90 in minutes and 1:30:00 within a text. In text formulas left(Effort, 1) + 1 still
// adds up to 8, while two such texts join to 77. The average of 10:30 PM and 12:30 AM is 11:30 PM,
// because the second counts as 24:30.
it.each([
  ['Text Calculation', 'Notes + ", " + Minutes + " min"', {}, 'Left knee, 90 min'],
  ['Text Calculation', 'join(Notes, Weight, "!")', {}, 'Left knee!'],
  ['Text Calculation', 'upper(left(Notes, 4))', {}, 'LEFT'],
  ['Text Calculation', 'Sleep', {}, 'Good'],
  ['Text Calculation', 'left(Effort, 1) + left(Effort, 1)', {}, '77'],
  ['Text Calculation', 'left(Effort, 1) + 1', {}, '8'],
  ['Text Calculation', '4 + ":" + if(Sum < 10, "0" + Sum, Sum)', {}, '4:03'],
  ['Text Calculation', '"It took " + (finish() - start())', {}, 'It took 1:30:00'],
  ['Text Calculation', '"Load: " + sqrt(0 - 1)', {}, ''],
  ['Text Calculation', 'Injury date', {}, '01/03/2027'],
  ['Text Calculation', 'Reps', { 'equation-aggregate': 'whitespacetextsummarise' }, '10 8'],
  ['Calculation', 'Reps', { 'equation-aggregate': 'average' }, '9.0'],
  ['Calculation', 'Reps', { 'equation-aggregate': 'lastvalue' }, '8.0'],
  ['Calculation', 'Reps', { 'equation-aggregate': 'count' }, '2.0'],
  ['Sum', 'Reps', {}, '18.0'],
  ['Average', 'Sleep, Mood - today, Weight', {}, '4.0'],
  ['Minimum', 'Load (kg)', {}, '50.0'],
  ['Time Calculation', 'Wake time + Warm-up', {}, '7:00 AM'],
  ['Time Calculation', 'finish()', {}, '6:30 PM'],
  ['Time Calculation', 'start() + Warm-up', {}, '5:15 PM'],
  ['Time Calculation', 'average(Bed time, Late bed time)', {}, '11:30 PM'],
  ['Time Calculation', 'hour(Bed time)', {}, ''],
  ['Duration Calculation', 'Warm-up * 2', {}, '1800000.0'],
  ['Duration Calculation', 'finish() - start()', {}, '5400000.0'],
  ['Time Difference Calculation', 'finish() - start()', { 'time-display-units': 'minute' }, '90'],
  ['Time Difference Calculation', 'Minutes / 60', {}, '2'],
])('%s of %s with %j is %s', (type, equation, properties, result) => {
  expect(resultOf(type, equation, properties)).toBe(result)
})

it('gives the option that is meant', () => {
  // A text names the option itself, while a number picks it by its score: 30 minutes give 1, and
  // so Poor.
  const options = { ...scale, properties: { equation: 'if(Minutes > 60, "Good", 1)' } }
  const fields = [item('Minutes', 'Number'), item('Result', 'Option Calculation', options)]
  expect(calculate(fields, { rows: { 0: { Minutes: '90.0' } } })[0]?.['Result']).toBe('Good')
  expect(calculate(fields, { rows: { 0: { Minutes: '30.0' } } })[0]?.['Result']).toBe('Poor')

  // These options have no scores, and a comparison that holds picks Yes.
  const isLong = { options: ['No', 'Yes'], properties: { equation: 'Minutes > 60' } }
  const asked = [item('Minutes', 'Number'), item('Result', 'Option Calculation', isLong)]
  expect(calculate(asked, { rows: { 0: { Minutes: '90.0' } } })[0]?.['Result']).toBe('Yes')
})

it('counts an option by its score in the group that another field has chosen', () => {
  // Hard stands twice among the options. Swim: and Run: head the groups, and Session tells which
  // one counts: 7 * 10 for Swim, 14 * 10 for Run.
  const fields = [
    item('Session', 'Dropdown', { options: ['Swim', 'Run'] }),
    item('Effort', 'Dropdown', {
      options: ['Swim:', 'Easy', 'Hard', 'Run:', 'Easy', 'Hard'],
      scores: ['', '4', '7', '', '9', '14'],
      properties: { 'conditional-option': 'Session' },
    }),
    item('Energy', 'Calculation', { properties: { equation: 'Effort * 10' } }),
  ]
  const energyOf = (session: string) =>
    calculate(fields, { rows: { 0: { Session: session, Effort: 'Hard' } } })[0]?.['Energy']
  expect(['Swim', 'Run'].map(energyOf)).toEqual(['70.0', '140.0'])
})
