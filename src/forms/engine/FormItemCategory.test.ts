/*
 * Pins the category of types whose result is easy to get wrong.
 */
import { FormItemCategory, formItemTypeCategory } from './FormItemCategory'
import { isOption } from './FormItemTypesUtil'

// "Documents" is a known type whose kind has no category, while "number" names no type, since case
// matters.
test.each([
  ['Time', FormItemCategory.CHARACTER],
  ['Duration', FormItemCategory.REAL],
  ['Linked Option', FormItemCategory.OPTION],
  ['OSIICS version 13 Diagram', FormItemCategory.UNKNOWN],
  ['Documents', FormItemCategory.UNKNOWN],
  ['number', FormItemCategory.UNKNOWN],
])('%j is of category %j', (type, category) => {
  expect(formItemTypeCategory(type)).toBe(category)
})

test('a linked option keeps whatever text it was linked to', () => {
  expect(isOption('Linked Option')).toBe(false)
})
