/*
 * Checks how a section's fields become the items on the screen: single fields, and tables made of
 * neighbouring columns. Each case opens a view model from a short list of fields, runs its
 * sections through the grouping, and reduces the items to an outline of names that is easy to
 * compare. The last case also covers the properties of a field that links entries of another form.
 */
import { column, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { embeddedEventProperties, getSection, isTableItem } from '.'

const hidden = { properties: { visibility: 'Hidden' } }

const itemsOf = (fields: Parameters<typeof openViewModel>[0], isGroupEntry = false) => {
  const viewModel = openViewModel(fields, { params: { isGroupEntry } })
  return viewModel.selectedForm.sections.flatMap((section) => getSection(section, isGroupEntry))
}

/**
 * A table becomes an object whose only key is its number, or "table" when it has none because it
 * stands alone.
 */
const outline = (items: ReturnType<typeof itemsOf>) =>
  items.map((item) =>
    isTableItem(item) ? { [item.tableCount ?? 'table']: item.fields.map(({ name }) => name) } : item.name,
  )

test('columns that follow each other are one table, and several tables are numbered', () => {
  const fields = [
    column('Sets', { properties: { 'table-rows': '3' } }),
    column('Volume', hidden),
    { name: 'Notes', formItemType: 'Single Line Text' },
    { name: 'Secret', formItemType: 'Single Line Text', ...hidden },
    column('Warm-up'),
  ]
  const items = itemsOf(fields)
  // The hidden column stays in its table, whereas the hidden single field is left out.
  expect(outline(items)).toEqual([{ 1: ['Sets', 'Volume'] }, 'Notes', { 2: ['Warm-up'] }])
  expect(items[0]).toMatchObject({ key: 'Sets', masterFieldSettings: { 'table-rows': '3' } })
  expect(outline(itemsOf(fields.slice(0, 3)))).toEqual([{ table: ['Sets', 'Volume'] }, 'Notes'])
  // A group entry loses the hidden column too.
  expect(outline(itemsOf(fields, true))).toEqual([{ 1: ['Sets'] }, 'Notes', { 2: ['Warm-up'] }])
  // Deleting a row of one would shift it against the other.
  const withoutNotes = fields.filter(({ name }) => name !== 'Notes')
  // The hidden field still stands between the columns here, and they remain two tables.
  expect(outline(itemsOf(withoutNotes))).toEqual([{ 1: ['Sets', 'Volume'] }, { 2: ['Warm-up'] }])
  // Nobody could do anything with a table that has no columns.
  expect(outline(itemsOf(fields.slice(1)))).toEqual(['Notes', { table: ['Warm-up'] }])
})

test('a group entry has no fields that are for one person, nor embedded ones', () => {
  const fields = [
    { name: 'Weight', formItemType: 'Number' },
    { name: 'Mood', formItemType: 'Number', properties: { 'show-in-group-mode': 'No' } },
    { name: 'Methods', formItemType: 'Related Event Summary' },
    { name: 'Treatments', type: { type: 'FormRelatedEvent' }, startMonthShift: -1, endMonthShift: 2 },
  ]
  expect(outline(itemsOf(fields, true))).toEqual(['Weight'])
  const treatments = openViewModel(fields).selectedForm.formFields.at(-1)!
  // A month shift of -1 becomes null, while 2 is kept. The date column shows because only an
  // explicit "No" turns it off.
  expect(embeddedEventProperties(treatments)).toMatchObject({
    startMonthShift: null,
    endMonthShift: 2,
    showDateColumn: true,
  })
})
