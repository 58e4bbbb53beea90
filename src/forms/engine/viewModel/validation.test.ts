/*
 * Checks validation of form values through openViewModel, with each form built from a few plain
 * field descriptions. validationSchema() gives a validate function that takes values by form key
 * and returns messages by form key, while the failing rows behind them land in the form's
 * multiRowsFieldError. The tests therefore read both: what is returned, and what the form was
 * told.
 */
import { column, openViewModel } from './formForTests'

const properties = (texts: Record<string, string>) => ({ properties: texts })

// Each case lists values that pass, then values that fail with the message given last.
// '1|a.pdf|2|b.pdf' holds three bars, so (3 + 1) / 2 = 2 files, too many for a Document, whose
// limit stays 1 whatever max-files-count says. '1,5' passes a maximum of 1 because it reads as 1.
// The number 0 passes a minimum of 2 because falsy values skip that check.
test.each([
  ['Number', {}, ['1,5', '1|5', '-5.', '.5', 0, ''], ['1e3', '-', ' 5', '5.5.5'], 'Load must be a number'],
  ['Positive Number', {}, ['0', '2.5'], ['-0.5'], 'Load must be a positive number'],
  ['Whole Number', {}, ['-3', 4], ['1.5', '10,000'], 'Load must be a whole number'],
  ['Duration', {}, ['', null, '90000'], ['1.5'], 'must only include characters 0-9'],
  [
    'Document',
    properties({ 'max-files-count': '5' }),
    ['1|a.pdf'],
    ['1|a.pdf|2|b.pdf'],
    'Maximum number of files exceeded (1)',
  ],
  ['Documents', {}, ['1|a.pdf|2|b.pdf|3|c.pdf'], [], ''],
  ['Number', properties({ 'maximum-value': '1' }), ['1,5', ''], ['1.5'], 'Maximum value is 1'],
  ['Number', properties({ 'minimum-value': '2' }), ['2', 0], ['1'], 'Minimum value is 2'],
  [
    'Body Area',
    {},
    ['#!MULTI_ROW!#Knee'],
    ['#!MULTI_ROW!#Knee~~Hip'],
    'You can only select up to 1 area for this question.',
  ],
  ['OSICS Injury Diagram', {}, ['a~~b~~c'], ['a~~b~~c~~d'], 'You can only select up to 3 areas for this question.'],
  ['Dropdown', properties({ 'invalid-if': 'N/A' }), ['A'], ['N/A'], 'cannot be N/A'],
  ['Dropdown', properties({ 'invalid-if': 'N/A', 'invalid-if-message': 'Choose' }), [''], ['N/A'], '- Choose'],
])('a %s with %j', (formItemType, settings, valid, invalid, message) => {
  const schema = openViewModel([{ name: 'Load', formItemType, ...settings }]).validationSchema()
  for (const value of valid) expect(schema.validate({ Load: value })).toEqual({})
  for (const value of invalid) expect(schema.validate({ Load: value })).toEqual({ Load: message })
})

test('a required field has to be answered by whoever sees it and may enter it', () => {
  const required = { formItemType: 'Single Line Text', required: true }
  const form = openViewModel([
    { name: 'Sleep (h)', ...required },
    { name: 'Injury', ...required, formItemType: 'OSIICS version 13 Diagram' },
    { name: 'Hidden', ...required, ...properties({ visibility: 'Hidden' }) },
    { name: 'Review', ...required, ...properties({ 'field-entry-restriction': 'Coaches Only' }) },
    { name: 'Secret', ...required, ...properties({ 'Restriction.Policies': '8' }) },
    // Nobody could answer these, and the server fills in the author when it has the entry.
    { name: 'Last test', ...required, formItemType: 'Linked Value' },
    { name: 'Author', ...required, formItemType: 'Entered By' },
  ])

  // Values come under the escaped key, and so do errors, but the message shows the name unescaped.
  // The bare marker in Injury counts as empty.
  expect(form.validationSchema().validate({ 'Sleep |!lbrack!|h|!rbrack!|': '', Injury: '#!MULTI_ROW!#' })).toEqual({
    'Sleep |!lbrack!|h|!rbrack!|': 'Sleep (h) is required',
    Injury: 'Injury is required',
  })
})

test('a required column is missing in the rows that hold something elsewhere', () => {
  const form = openViewModel([column('Exercise'), column('Weight', { required: true })])
  const { validate } = form.validationSchema()

  // Rows 2 and 4 have no Weight. Row 2 is empty in Exercise too, so it is not in use, and only row
  // 4 is reported.
  expect(validate({ Exercise: ['Squat', '', 'Press', 'Row'], Weight: ['80', '', '40', ''] })).toEqual({
    Weight: 'Weight is required',
  })
  expect([...form.multiRowsFieldError]).toEqual([['Weight', [4]]])

  expect(validate({ Exercise: ['Squat', ''], Weight: ['80', ''] })).toEqual({})
  expect(validate({ Exercise: null, Weight: null })).toEqual({})
  // Every validate call hands the form a new map, so row 4 from the first call is gone.
  expect(form.multiRowsFieldError.size).toBe(0)
})

test('rows keep their error when a later check would pass them', () => {
  const form = openViewModel([column('Reps', { formItemType: 'Positive Whole Number' })])
  // The search ends at the first check that fails, here the one for positive numbers at row 1.
  expect(form.validationSchema().validate({ Reps: ['-1', '2'] })).toEqual({ Reps: 'Reps must be a positive number' })
  expect([...form.multiRowsFieldError]).toEqual([['Reps', [1]]])
})

test('in a group entry nobody has to be filled in, and errors name the athlete', () => {
  const form = openViewModel([
    { name: 'Weight', formItemType: 'Number', required: true },
    column('Reps', { formItemType: 'Number', required: true }),
  ])
  // Outer positions are athletes. The 'y' is in row 2 of the second athlete's table, which gives
  // "Reps[1]" with [2]: athletes count from 0 in the name, rows from 1. The empty values of the
  // third athlete raise nothing.
  const errors = form.validationSchema().validate({ Weight: ['5', 'x', ''], Reps: [['1'], ['2', 'y'], ['']] })
  expect(errors).toEqual({ Weight: 'Weight must be a number', Reps: 'Reps must be a number' })
  expect([...form.multiRowsFieldError]).toEqual([
    ['Weight', [2]],
    ['Reps[1]', [2]],
  ])
})

test('an error names its field as the reader sees it', () => {
  const form = openViewModel([{ name: 'Load', formItemType: 'Number', required: true }])
  form.i18n.addResources('en', { 'form.training.element.load': 'Belastung' })
  const { validate } = form.validationSchema()

  // The label changes only the message; the error still stands under the form key Load.
  expect(validate({ Load: '' })).toEqual({ Load: 'Belastung is required' })
  expect(validate({ Load: 'x' })).toEqual({ Load: 'Belastung must be a number' })
})
