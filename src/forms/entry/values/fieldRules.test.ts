/*
 * Checks three rules of the form's fields on plain objects, without drawing a form: when an error
 * shows, which options a question offers, and which colour a value earns. The error and option
 * tests each go through a helper that fills in what stays the same, and both use cell() to add a
 * place in a table.
 */
import type { FormValues } from '@/forms/engine'
import { i18n } from '@/i18n'

import { getConditionalOptions } from './getConditionalOptions'
import { getError } from './getError'
import { getPerformanceStandardColor } from './getPerformanceStandardColor'

/**
 * Keyed by the escaped name, as getError looks them up, while the tests pass the plain one. The
 * second error is no text, so the generic message stands in for it.
 */
const errors = new Map<string, unknown>([
  ['Load |!lbrack!|kg|!rbrack!|', 'must be a number'],
  ['Load |!lbrack!|lb|!rbrack!|', {}],
])
/**
 * Keyed by the plain name, with rows counted from 1: the 2 is the row at index 1. The second key
 * is the path of row 0, and its 1 is the subrow at index 0.
 */
const multiRowsFieldError = new Map([
  ['Load (kg)', [2]],
  ['Load (kg)[0]', [1]],
])
const errorOf = (name: string, mark: true | number[] | undefined, cell: object = {}) =>
  getError({ form: { touched: { get: () => mark }, errors }, name, multiRowsFieldError, t: i18n.t, ...cell })

const cell = (row: number, subrow?: number) => ({
  isTable: true,
  coords: { row, column: 0, subrow },
})

test('an error shows where the user has been, in a table on the rows that are wrong', () => {
  expect(errorOf('Load (kg)', undefined)).toBeUndefined()
  expect(errorOf('Load (kg)', true)).toBe('must be a number')
  expect(errorOf('Load (lb)', true)).toBe('There was an error with the input for field: Load (lb)')
  expect(errorOf('Load (kg)', true, cell(0))).toBeUndefined()
  expect(errorOf('Load (kg)', [0], cell(1))).toBeUndefined()
  expect(errorOf('Load (kg)', [1], cell(1))).toBe('must be a number')
  expect(errorOf('Load (kg)', true, cell(0, 0))).toBe('must be a number')
  expect(errorOf('Load (kg)', true, cell(0, 1))).toBeUndefined()
})

test('a question offers the options of the value that another field holds, or of its score', () => {
  const targetField = { name: 'Type', options: ['Pool', 'Gym'], scores: null }
  const conditionals = { Pool: ['Sprints'], '2': ['Power'] }
  const offered = (values: Partial<FormValues>, question: object = {}) =>
    getConditionalOptions({ targetField, conditionals, values, ...question })
  expect(offered({ Type: 'Pool' })).toEqual(['Sprints'])
  expect(offered({ Type: 'Gym' })).toBeUndefined()
  expect(offered({ Type: '' })).toBeUndefined()
  // Gym stands at index 1, the score there is '2', and that is the key that finds Power.
  expect(offered({ Type: 'Gym' }, { targetField: { ...targetField, scores: ['1', '2'] } })).toEqual(['Power'])

  expect(offered({ Type: ['Gym', 'Pool'] }, cell(1))).toEqual(['Sprints'])
  // What is no list passes through the row steps unchanged, so a plain field decides for each row
  // alike.
  expect(offered({ Type: 'Pool' }, cell(1))).toEqual(['Sprints'])
  expect(offered({ Type: [[], ['Gym', 'Pool']] }, cell(1, 1))).toEqual(['Sprints'])
})

const numeric = {
  key: 'numeric' as const,
  value: {
    defaultResult: 'red',
    upperLimResultPairs: [
      { upperLimit: '5', result: 'green' },
      { upperLimit: '10', result: 'yellow' },
    ],
  },
}
const categorical = {
  key: 'categorical' as const,
  value: { defaultResult: 'red', categoryResultMap: { Yes: 'green' } },
}

// A limit belongs to its own band, so 5 is still green. 12 is above both limits and 'much'
// compares as false with each, so both fall to the default. An empty value gets no colour, not
// even the default.
test.each([
  [numeric, '5', 'green'],
  [numeric, '7.5', 'yellow'],
  [numeric, '12', 'red'],
  [numeric, 'much', 'red'],
  [numeric, '', undefined],
  [categorical, 'Yes', 'green'],
  [categorical, 'No', 'red'],
  [undefined, 'Yes', undefined],
])('under %j, %j is %s', (performanceStandardRule, value, colour) => {
  expect(getPerformanceStandardColor({ formItemType: 'Number', performanceStandardRule, value })).toBe(colour)
})

test("a slider's value is coloured in tables alone", () => {
  const slider = { formItemType: 'Slider', performanceStandardRule: categorical, value: 'Yes' }
  expect(getPerformanceStandardColor(slider)).toBeUndefined()
  expect(getPerformanceStandardColor({ ...slider, isTable: true })).toBe('green')
})
