/*
 * Checks how many lines a linked record takes in a table, collapsed and expanded, when one of its
 * fields is a table itself.
 */
import { openViewModel } from '@/forms/engine/viewModel/formForTests'

import { columnsOf, isCollapsible, shownEvent } from './eventColumns'

const field = openViewModel([
  { name: 'Sessions', type: { type: 'FormRelatedEvent' }, properties: { 'show-by-column': 'No' } },
]).selectedForm.formFields[0]!
field.setEmbeddedFormSchema({
  formName: 'Strength',
  formIsReadOnly: false,
  formFields: [
    { name: 'Note', formItemType: 'Single Line Text', options: null, properties: {}, isTable: false },
    { name: 'Load', formItemType: 'Number', options: null, properties: {}, isTable: true },
  ],
})
const { i18n } = openViewModel([])
const columns = columnsOf(field, { i18n, nameOf: () => 'Lena' })

const session = (Load: string[]) => ({
  eventId: 7,
  eventDate: new Date(2027, 0, 10).getTime(),
  userId: 1,
  enteredByName: null,
  values: { Note: 'Heavy', Load },
})

/**
 * What a record has once, the name and the note, stands in the first line only. The lines below
 * leave those cells blank.
 */
const linesWith = (texts: readonly string[]) =>
  texts.map((text, line) => (line === 0 ? ['Lena', 'Heavy', text] : ['', '', text]))

// Blank rows at the end don't count, so six rows with two blank ones fit in four lines. Of five
// rows three show, and the fourth line stands for the remaining 5 - 3 = 2. No rows still give one
// line.
test.each([
  [['60', '62', '65', '60'], { isLong: false, short: ['60', '62', '65', '60'] }],
  [['60', '62', '65', '60', '', ''], { isLong: false, short: ['60', '62', '65', '60'] }],
  [['60', '62', '65', '60', '70'], { isLong: true, short: ['60', '62', '65', '(2 more rows)'] }],
  [[], { isLong: false, short: [''] }],
])('a session of %j has a line for each row, and at first four at most', (rows, { isLong, short }) => {
  // The first cell, the date, is left out of the comparison.
  const textsOf = (isExpanded: boolean) =>
    shownEvent(session(rows), columns, isExpanded).lines.map((cells) => cells.map(({ value }) => value).slice(1))
  expect(textsOf(false)).toEqual(linesWith(short))
  expect(textsOf(true)).toEqual(linesWith(isLong ? rows : short))
  expect(isCollapsible(session(rows), columns)).toBe(isLong)
})
