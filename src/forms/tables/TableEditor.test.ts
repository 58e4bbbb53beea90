/*
 * Drives a TableEditor together with a form and a view model, and checks what presses and menu
 * choices do to the form's values, the active cell and the texts on offer. Most tests start from
 * openTable; the menu helpers long-press a cell and return what the menu then holds, and choose
 * runs one entry of it. A menu must be open before something is chosen, and it has to be opened
 * again for the next choice. Column indexes count the shown columns, so a hidden one takes no
 * index.
 */
import { column, entryOf, openViewModel, saveSettings } from '@/forms/engine/viewModel/formForTests'
import { FormState, getSection, isTableItem } from '@/forms/entry'
import { clipboard } from '@/platform/clipboard'

import { firstWrongCell } from './firstWrongCell'
import { TableEditor } from './TableEditor'

type Cells = Record<string, (string | null)[]>

/**
 * Tempo is hidden, so the editor's columns are 0 Exercise, 1 Load, 2 Volume and 3 Check, and just
 * the first two can be entered. The settings sit on the first column, from where they count for
 * the whole table.
 */
const fieldsOf = (settings: Record<string, string> = {}) => [
  column('Exercise', { required: true, properties: settings }),
  column('Tempo', { properties: { visibility: 'Hidden' } }),
  column('Load', { formItemType: 'Whole Number' }),
  column('Volume', { formItemType: 'Table Calculation' }),
  column('Check', { properties: { 'Restriction.Policies': '9' } }),
]

/**
 * Rows of a new entry are never locked, so tests of locking pass false for isNew, which gives the
 * view model a saved event. The values given here are also the initial ones that locking is judged
 * by.
 */
const openTable = (values: Cells, settings?: Record<string, string>, isNew = true, isPreview = false) => {
  const viewModel = openViewModel(fieldsOf(settings), isNew ? {} : { savedEvent: entryOf({}, { id: 7 }) })
  const form = new FormState({ __startTime: 0, __finishTime: 0, ...values }, (all) =>
    viewModel.validationSchema().validate(all),
  )
  const [table] = getSection(viewModel.selectedForm.sections[0]!, false)
  if (!table || !isTableItem(table)) throw new Error('No table')
  const open = { form, viewModel, table, isPreview: () => isPreview }
  return { form, open, editor: new TableEditor(open) }
}

/**
 * Row 3 is in use through Check alone, among the columns that show and can hold typed values. Row
 * 1 has no Load, which gives an empty cell between filled ones.
 */
const SESSION: Cells = {
  Exercise: ['Squat', 'Press', 'Row', ''],
  Tempo: ['a', 'b', 'c', 'd'],
  Load: ['80', '', '60', ''],
  Volume: ['400', '', '300', ''],
  Check: ['yes', '', '', 'no'],
}

const place = { x: 0, y: 0 }
const offered = ({ menu }: TableEditor) => menu.entries.map(({ text }) => text)
/**
 * The number of a locked row, or of one still to come, has no onLongPress. Nothing opens then, and
 * the result is what the menu held before: an empty list in a new editor.
 */
const openRowMenu = (editor: TableEditor, row: number) => {
  editor.indexCell(row).onLongPress?.(place)
  return offered(editor)
}
const openCellMenu = (editor: TableEditor, row: number, index: number) => {
  editor.rows[row]?.[index]?.onLongPress?.(place)
  return offered(editor)
}
const choose = async ({ menu }: TableEditor, text: string) => {
  const entry = menu.entries.find((other) => other.text === text)
  if (!entry) throw new Error(`The menu has no ${text}`)
  // The menu closes before the entry runs, so the second call finds it without entries and
  // returns.
  menu.choose(entry)
  // A second tap comes before the menu is gone from the screen.
  menu.choose(entry)
  // Paste goes on after it has awaited the clipboard, so a caller must await this before looking
  // at the form.
  await Promise.resolve()
}

test('a deleted row leaves every column, and what is edited and marked stays with its row', async () => {
  const { editor, form } = openTable(SESSION)
  // Touched cells are kept as row indexes: when row 1 goes, its own index is dropped and 3 becomes
  // 2.
  form.touched.set('Load', [1, 3])
  editor.edit({ row: 3, column: 1 })
  // This text is still pending when the row above is deleted. It has to end up in Load[2], with
  // the row it was typed in, and not at its old path.
  form.keepTyped('Load[3]', '10', () => form.setFieldValue('Load[3]', '10'))
  const halfTyped = { texts: ['1', ''], value: '' }
  form.typedParts.set('Load[2]', halfTyped)
  openRowMenu(editor, 1)
  await choose(editor, 'Delete')
  expect([...form.typedParts]).toEqual([['Load[1]', halfTyped]])
  expect({ ...form.values }).toMatchObject({
    Exercise: ['Squat', 'Row', ''],
    Tempo: ['a', 'c', 'd'],
    Load: ['80', '60', '10'],
    Check: ['yes', '', 'no'],
  })
  // The deleted row 1 stood above the edited row 3, so followDeletion lowers the active row by
  // one.
  expect(editor.activeCell).toEqual({ row: 2, column: 1 })
  expect(form.touched.get('Load')).toEqual([2])
})

test('filling down and clearing a row leave what this user may not change', async () => {
  const { editor, form } = openTable(SESSION)
  openRowMenu(editor, 0)
  await choose(editor, 'Fill down row')
  expect({ ...form.values }).toMatchObject({
    Exercise: ['Squat', 'Squat', 'Squat', 'Squat'],
    Tempo: SESSION['Tempo'],
    Load: ['80', '80', '80', '80'],
    Volume: SESSION['Volume'],
    Check: SESSION['Check'],
  })
  // Choosing has closed the menu, so it is opened anew.
  openRowMenu(editor, 0)
  await choose(editor, 'Clear')
  expect([form.valueAt('Load[0]'), form.valueAt('Volume[0]'), form.valueAt('Check[0]')]).toEqual(['', '400', 'yes'])
})

test('the menu of a cell offers what can be done with it', async () => {
  const { editor, form } = openTable(SESSION)
  expect(openCellMenu(editor, 0, 1)).toEqual(['Copy', 'Paste', 'Fill down', 'Clear'])
  // An empty cell has nothing to copy or clear.
  expect(openCellMenu(editor, 1, 1)).toEqual(['Paste', 'Fill down'])
  // Volume is calculated and Check is restricted, so neither can be changed, but their values can
  // be copied.
  expect(openCellMenu(editor, 0, 2)).toEqual(['Copy'])
  expect(openCellMenu(editor, 0, 3)).toEqual(['Copy'])
  expect(openCellMenu(openTable(SESSION, {}, true, true).editor, 0, 1)).toEqual(['Copy'])

  // A point would make it 10.
  await clipboard.write('10,000')
  openCellMenu(editor, 1, 1)
  await choose(editor, 'Paste')
  expect(form.values['Load']).toEqual(['80', '10,000', '60', ''])
})

test('rows are filled from the top: a press below lands on the first empty one', () => {
  // Tempo still holds four values, but a hidden column doesn't count for the first empty row,
  // which is 1. A press on row 3 therefore goes to min(3, 1), and rows 2 and 3 are faint.
  const { editor } = openTable({ ...SESSION, Exercise: ['Squat', '', '', ''], Load: [], Volume: [], Check: [] })
  editor.press({ row: 3, column: 0 })
  expect(editor.activeCell).toEqual({ row: 1, column: 0 })
  expect(editor.rows.map(([cell]) => cell?.style !== undefined)).toEqual([false, false, true, true])
  expect(openRowMenu(editor, 2)).toEqual([])
})

test('what is still being typed fills its row: the next press lands below it', () => {
  const { editor, form } = openTable({ Exercise: ['', '', ''], Tempo: [], Load: ['', '', ''], Volume: [], Check: [] })
  for (const [row, load] of ['60', '40', '90'].entries()) {
    // The press flushes the load typed before it. Without that, row 0 would still count as empty
    // on the second round, and '40' would replace '60'.
    editor.press({ row, column: 1 })
    const path = `Load[${editor.activeCell?.row}]`
    form.keepTyped(path, load, () => form.handleChange(path, load))
  }
  // No press follows the last load, so it is written here.
  form.flush()
  expect(form.values['Load']).toEqual(['60', '40', '90'])
})

test('the topmost wrong cell is named, and is reached also where only a hidden column has put its row to use', () => {
  const { editor, form, open } = openTable({
    ...SESSION,
    Exercise: ['Squat', '', '', ''],
    Load: [],
    Volume: [],
    Check: [],
  })
  // Tempo has values in rows 1 to 3, which makes Exercise required there. The errors exist from
  // now on, but none is named until showAllErrors.
  form.validateForm()
  expect(firstWrongCell(open, editor.columns)).toBeUndefined()
  form.showAllErrors()
  const wrong = firstWrongCell(open, editor.columns)
  expect(wrong).toMatchObject({ coords: { row: 1, column: 0 }, error: 'Exercise is required' })
  // The first empty row is 1, yet the press stays at row 3, because a cell with an error is opened
  // where it stands.
  editor.press({ row: 3, column: 0 })
  expect(editor.activeCell).toEqual({ row: 3, column: 0 })
})

test('the cell that has led to the table takes nobody away from another one', () => {
  const { editor } = openTable(SESSION)
  editor.begin({ row: 0, column: 0 })
  expect(editor.activeCell).toEqual({ row: 0, column: 0 })
  editor.press({ row: 1, column: 1 })
  editor.begin({ row: 0, column: 0 })
  expect(editor.activeCell).toEqual({ row: 1, column: 1 })
})

test('"next" leads through all cells that can be entered, and ends at the last', () => {
  const { editor } = openTable({ ...SESSION, Exercise: ['', ''] })
  const visited = []
  // The loop stops at the cell without a next one before pushing it, so the last cell is added in
  // the expectation.
  for (editor.edit({ row: 0, column: 0 }); editor.nextCell; editor.edit(editor.nextCell))
    visited.push(editor.activeCell)
  expect([...visited, editor.activeCell]).toEqual([
    { row: 0, column: 0 },
    { row: 0, column: 1 },
    { row: 1, column: 0 },
    { row: 1, column: 1 },
  ])
})

test('a table can lock the rows that its entry was opened with, and keep those that it starts with', () => {
  const withEmptyRow = Object.fromEntries(Object.entries(SESSION).map(([name, cells]) => [name, [...cells, '']]))
  // Four rows had values at the start and are locked. The fifth was empty, so it stays open.
  const { editor } = openTable(withEmptyRow, { 'auto-lock-table-row': 'Yes' }, false)
  expect(editor.rows.map((_, row) => editor.isLocked(row))).toEqual([true, true, true, true, false])
  expect(openRowMenu(editor, 0)).toEqual([])
  expect(openCellMenu(editor, 0, 1)).toEqual(['Copy'])

  // Row 1 is empty in every shown column, so it can be filled in. It still lies above the last
  // locked row, 2, so filling down and deleting are not offered: both would change locked rows.
  const withGap = { ...SESSION, Exercise: ['Squat', '', 'Row', ''], Check: ['yes', '', '', ''] }
  const { editor: open } = openTable(withGap, { 'auto-lock-table-row': 'Yes' }, false)
  expect(open.rows.map((_, row) => open.isLocked(row))).toEqual([true, false, true, false])
  expect(openRowMenu(open, 1)).toEqual(['Row 2:', 'Clear'])
  expect(openCellMenu(open, 1, 1)).toEqual(['Paste'])

  // With 'table-rows' at 2, the rows with index 0 and 1 stay, and Delete is first offered at index
  // 2.
  const { editor: fixed } = openTable(SESSION, { 'table-rows': '2' })
  expect(openRowMenu(fixed, 1)).toEqual(['Row 2:', 'Fill down row', 'Clear'])
  expect(openRowMenu(fixed, 2)).toEqual(['Row 3:', 'Fill down row', 'Clear', 'Delete'])
  const { editor: kept } = openTable(SESSION, { 'table-delete-rows': 'No' })
  expect(openRowMenu(kept, 2)).not.toContain('Delete')
})

test('what a form has come to ask for since a row was locked can be filled in and mended there, until it is saved', () => {
  // Rows 0 to 2 are locked. Exercise[1] is required but empty, and 'sixty' is no whole number, so
  // these two cells alone are open, as '1.0' and '2.1'.
  const before = { ...SESSION, Exercise: ['Squat', '', 'Row', ''], Load: ['80', '60', 'sixty', ''], Check: [] }
  const { editor, form } = openTable(before, { 'auto-lock-table-row': 'Yes' }, false)
  const open = () =>
    [0, 1, 2].flatMap((row) =>
      [0, 1].filter((index) => editor.canEdit({ row, column: index })).map((index) => `${row}.${index}`),
    )
  form.validateForm()
  expect(open()).toEqual(['1.0', '2.1'])
  form.handleChange('Exercise[1]', 'Press')
  form.handleChange('Load[2]', '60')
  form.validateForm()
  // Both cells are valid by now, and stay open because their values differ from the initial ones.
  expect(open()).toEqual(['1.0', '2.1'])
  // The present values become the initial ones, so nothing differs any more and the locks close.
  form.startFrom(form.values)
  expect(open()).toEqual([])
})

test('new rows start with the defaults of their columns, hidden ones included', () => {
  const viewModel = openViewModel([
    column('Volume', { formItemType: 'Calculation' }),
    column('Sum', { formItemType: 'Calculation' }),
    column('Sets', { defaultValue: '3', properties: { visibility: 'Hidden' } }),
  ])
  const form = new FormState({ __startTime: 0, __finishTime: 0, Volume: ['1'], Sum: ['1'], Sets: [] })
  const [table] = getSection(viewModel.selectedForm.sections[0]!, false)
  if (!table || !isTableItem(table)) throw new Error('No table')
  new TableEditor({ form, viewModel, table, isPreview: () => false }).addRows(2)
  // The table has one row, counted by its first column, Volume. Sets is shorter, so it is padded
  // with '' for that row before its defaults '3' follow.
  expect({ ...form.values }).toMatchObject({ Volume: ['1', ' ', ' '], Sum: ['1', '', ''], Sets: ['', '3', '3'] })
})

test('what the app cannot show or read in a row moves with it, and goes only when the row is deleted', async () => {
  // Notes and Bench are no columns and split the others into three tables. The editor gets the
  // first: Exercise, Spotter and Kind.
  const fields = [
    column('Exercise'),
    column('Spotter', { formItemType: 'Phone' }),
    column('Kind', { formItemType: 'Dropdown', options: ['Strength', 'Speed'] }),
    { name: 'Notes', formItemType: 'Single Line Text' },
    column('Split'),
    column('Timed by', { formItemType: 'Phone' }),
    { name: 'Bench', formItemType: 'Single Line Text' },
    column('Steward', { formItemType: 'Phone' }),
  ]
  const stored = [
    {
      Exercise: 'Squat',
      Spotter: '555 0100',
      Kind: 'Strength',
      Split: '31',
      'Timed by': '555 0200',
      Steward: '555 0300',
    },
    { Exercise: 'Press', Spotter: '555 0101', Kind: 'Old', Split: '32', 'Timed by': '555 0201' },
    { Exercise: 'Row', Kind: 'Older', 'Timed by': '555 0202', Steward: '555 0302' },
    { Exercise: '', Spotter: 'null', Kind: '' },
    { Exercise: '', Spotter: '555 0104', Kind: '' },
  ]
  const value = { id: 7, userId: 1, formId: 12, rows: Object.fromEntries(stored.entries()) }
  // Reading a stored entry takes a form, so one view model is opened just for that, and a second
  // one with the result.
  const savedEvent = openViewModel(fields).selectedForm.read({ type: 'event', value })!
  const viewModel = openViewModel(fields, { savedEvent })
  const form = new FormState(viewModel.getInitialValues())
  const [table] = getSection(viewModel.selectedForm.sections[0]!, false)
  if (!table || !isTableItem(table)) throw new Error('No table')
  const editor = new TableEditor({ form, viewModel, table, isPreview: () => false })

  openRowMenu(editor, 1)
  await choose(editor, 'Delete')
  // The stored row whose Spotter is 'null' takes no place in the form. After the deletion three
  // rows are left, and the new one has index 3.
  editor.addRows(1)
  // The row before it looks empty, and isn't.
  editor.press({ row: 3, column: 0 })
  expect(editor.activeCell).toEqual({ row: 3, column: 0 })
  form.handleChange('Exercise[3]', 'Plank')
  await viewModel.handleSave(form.all, saveSettings({ isOfflineEntry: true }))

  const { rows } = viewModel.selectedForm.write(viewModel.draftEvent).value
  // Split, 'Timed by' and Steward belong to the other tables, so they keep their lines: 'Row'
  // moves up beside Split '32', which stood next to the deleted 'Press'.
  expect(Object.values(rows)).toEqual([
    expect.objectContaining(stored[0]),
    { Exercise: 'Row', Kind: 'Older', Split: '32', 'Timed by': '555 0201' },
    { Spotter: '555 0104', 'Timed by': '555 0202', Steward: '555 0302' },
    { Exercise: 'Plank', Kind: '' },
  ])
})
