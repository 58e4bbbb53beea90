/*
 * Checks how a form field becomes a filter, how a filter changes with its field or day, and what
 * is left of it when it is sent or restored. Filters are plain objects made by spreading one over
 * another, so many checks ask which value wins. The item helper describes a field by its type and
 * uses that type as its name too.
 */
import { createTranslate } from '@/i18n/translate'

import {
  type FilterableField,
  getFormItem,
  newFilter,
  restoreFilters,
  withDay,
  withField,
  filtersToSend,
  bareFilters,
} from './filterRows'

const t = createTranslate({ en: {} }, 'en')
const item = (formItemType: string, details: Partial<FilterableField> = {}) =>
  getFormItem({ name: formItemType, formItemType, ...details }, t)

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation())

test.each([
  ['Single Line Text', 'Contains', ['Contains', 'Equal To', 'Not Equal To']],
  ['Dropdown', 'Equal To', ['Equal To', 'Not Equal To']],
  [
    'Date',
    'Greater than',
    ['Greater than', 'Greater than or equal to', 'Less than', 'Less than or equal to', 'Equal To'],
  ],
])('a field of the type %s is first compared by "%s"', (type, operator, operators) => {
  // The order and number of operators must match, while their labels and icons are ignored.
  expect(item(type)).toMatchObject({ operator, operatorOptions: operators.map((value) => ({ value })) })
})

test('a question for yes or no can be compared with either, though the form lists no options for it', () => {
  // An empty list isn't nullish, so the fixed choices have to be looked up before the form's own.
  expect(item('Yes / No', { options: [] }).options).toEqual([
    { label: 'Yes', value: 'Yes' },
    { label: 'No', value: 'No' },
  ])
})

test('another field takes everything of the former one along', () => {
  const first = withField(newFilter(101), item('Database', { properties: { 'database-form-actual-id': 301 } }))
  expect(first.databaseId).toBe('301')
  // The new item carries databaseId as an explicit undefined, and spreading that is what
  // overwrites '301'.
  const second = withField({ ...first, value: '5|Stadium|' }, item('Whole Number'))
  expect(second).toMatchObject({ fieldName: 'Whole Number', databaseId: undefined, value: '', operator: 'Equal To' })
})

test('a stored filter comes back with its day, in the words of today; one without its field is dropped', () => {
  const date = item('Date')
  const [sent] = filtersToSend([withDay(withField(newFilter(101), date), new Date(2027, 2, 5))])
  // JSON turns the date into text, so the day has to be rebuilt from the milliseconds in value.
  const stored = JSON.parse(
    JSON.stringify([
      { ...sent, operatorOptions: null },
      { fieldName: 'Gone', value: '1' },
    ]),
  )
  const restored = restoreFilters(stored, [date], 101)
  expect(restored).toHaveLength(1)
  expect(restored[0]).toMatchObject({
    date: new Date(2027, 2, 5, 12),
    value: String(new Date(2027, 2, 5, 12).getTime()),
    operatorOptions: date.operatorOptions,
  })
})

test('only complete filters are sent, new reports without what is known of the field', () => {
  const number = withField(newFilter(101), item('Whole Number'))
  // Only the third is complete: the first has no field and the second no value.
  const filters = [newFilter(101), number, { ...number, value: '7' }]
  expect(bareFilters(filters)).toEqual([
    { formId: 101, id: -1, formType: 0, fieldName: 'Whole Number', operator: 'Equal To', value: '7' },
  ])
  const [changed] = filtersToSend(filters)
  expect(changed).toMatchObject({ name: 'Whole Number', value: '7' })
  expect(changed).not.toHaveProperty('category')
})
