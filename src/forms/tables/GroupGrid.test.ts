/*
 * Drives the grid of a group form through its cells, menus and "next", with a real form and view
 * model behind it, and reads back texts, menu entries and stored values. Plain fields hold one
 * value per athlete, table columns a list of rows per athlete, so a path names the athlete first
 * and then the row. Each test opens its own form, because edits change what it holds.
 */
import { reaction } from 'mobx'

import { textOf } from '@/components/Table/cellData'
import type { CellCoords } from '@/forms/engine'
import { column, openViewModel } from '@/forms/engine/viewModel/formForTests'
import { FormState } from '@/forms/entry'

import { FormCell } from './FormCell'
import { GroupGrid } from './GroupGrid'

const NAMES = ['Nora Lind', 'Liam Ross', 'Maya Thornton']
/**
 * Squad gets no column because of its type, and Grade is kept out of the grid by its property. The
 * names take column 0, so Effort is column 2 of the section and Reps column 2 of the table.
 */
const FIELDS = [
  { name: 'Squad', formItemType: 'Multiple Athletes' },
  { name: 'Minutes', formItemType: 'Number' },
  { name: 'Effort', formItemType: 'Slider', options: ['1', '2', '3'] },
  { name: 'Load', formItemType: 'Calculation' },
  { name: 'Last time', formItemType: 'History Calculation' },
  column('Exercise'),
  column('Grade', { defaultValue: 'D', properties: { 'show-in-group-mode': 'No' } }),
  column('Reps', { formItemType: 'Number', defaultValue: '8' }),
  column('Volume', { formItemType: 'Table Calculation' }),
]
/**
 * Nora's Reps hold one value more than her Exercise, yet she gets two lines: the '7' isn't shown
 * but stays in the form.
 */
const SESSION = {
  Minutes: ['60', '', ''],
  Effort: ['', '2', ''],
  Load: ['', '', ''],
  'Last time': ['55', '40', '70'],
  Exercise: [['Squat', 'Row'], [''], ['Press']],
  Grade: [['A'], ['B'], ['C']],
  Reps: [['5', '6', '7'], ['8'], ['8']],
  // Not calculated yet.
  Volume: [[], [], []],
}

function open(isPreview = false) {
  const viewModel = openViewModel(FIELDS, { params: { isGroupEntry: true, userIds: [7, 8, 9] } })
  const form = new FormState({ __startTime: 0, __finishTime: 0, ...SESSION }, (values) =>
    viewModel.validationSchema().validate(values),
  )
  const athletes = { count: 3, nameOf: (athlete: number) => NAMES[athlete]!, errorOf: () => undefined }
  const grid = new GroupGrid({ form, viewModel, athletes, isPreview: () => isPreview })
  return { form, grid }
}

const place = { x: 0, y: 0 }
const textsOf = ({ rows }: GroupGrid) => rows.map((cells) => cells.map((data) => textOf(data) ?? ''))
const offered = ({ menu }: GroupGrid) => menu.entries.map(({ text }) => text)
/**
 * The line counts what the grid shows, not athletes. Closing first keeps an earlier menu's entries
 * from being taken for this line's, as a preview opens no menu.
 */
const openRowMenu = (grid: GroupGrid, line: number) => {
  grid.menu.close()
  grid.lines[line]?.index.onLongPress?.(place)
  return offered(grid)
}
const choose = ({ menu }: GroupGrid, text: string) => menu.choose(menu.entries.find((entry) => entry.text === text)!)
const openTable = (grid: GroupGrid) => grid.select(grid.tabs[1]!)

test('a section has a line for each athlete, and a table one for each of their rows', () => {
  const { grid } = open()
  expect(grid.tabs.map(({ label }) => label)).toEqual(['Section 1', 'Table'])
  expect(textsOf(grid)).toEqual([
    ['Nora Lind', '60', '', '', '55'],
    ['Liam Ross', '', '2', '', '40'],
    ['Maya Thornton', '', '', '', '70'],
  ])
  openTable(grid)
  expect(textsOf(grid)).toEqual([
    ['Nora Lind', 'Squat', '5', ''],
    ['', 'Row', '6', ''],
    ['Liam Ross', '', '8', ''],
    ['Maya Thornton', 'Press', '8', ''],
  ])
})

test('a key changes one cell, and no line', () => {
  const { form, grid } = open()
  const changes: string[] = []
  // The effect runs only when the value read has changed, not at the start, so the list begins
  // empty.
  const watch = (name: string, read: () => unknown) => reaction(read, () => changes.push(name))
  watch('rows', () => grid.rows)
  for (const [line, cells] of grid.rows.entries()) {
    for (const cell of cells) if (cell instanceof FormCell) watch(`${cell.testID} ${line}`, () => cell.value)
  }
  form.handleChange('Minutes[1]', '45')
  expect(changes).toEqual(['form.table-cell.Minutes 1'])
})

test('rows are added to the table of one athlete, and taken out of it', () => {
  const { form, grid } = open()
  openTable(grid)
  // No cell is edited yet, so there is no athlete to add rows to and nothing happens.
  grid.addRows(2)
  expect(grid.rows).toHaveLength(4)

  grid.edit({ row: 1, column: 1, subrow: 0 })
  grid.addRows(2)
  // New rows start with their column's default: '8' for Reps, 'D' for Grade, empty text for
  // Exercise.
  expect([form.values['Exercise'], form.values['Reps'], form.values['Grade']]).toEqual([
    [['Squat', 'Row'], ['', '', ''], ['Press']],
    [['5', '6', '7'], ['8', '8', '8'], ['8']],
    // The grid leaves it out, and calculations may need it.
    [['A'], ['B', 'D', 'D'], ['C']],
  ])

  // The edited cell stands in Nora's second row, so deleting her first must move it from subrow 1
  // to 0.
  grid.edit({ row: 0, column: 2, subrow: 1 })
  expect(openRowMenu(grid, 0)).toEqual(['Row 1.1:', 'Fill down row', 'Clear', 'Delete'])
  choose(grid, 'Delete')
  expect([form.valueAt('Exercise[0]'), form.valueAt('Reps[0]')]).toEqual([['Row'], ['6', '7']])
  expect(grid.activeCell).toEqual({ row: 0, column: 2, subrow: 0 })
  expect(openRowMenu(grid, 0)).toEqual(['Row 1.1:', 'Clear'])
})

test("filling down a section copies one athlete's answers to those below", () => {
  const { form, grid } = open()
  openRowMenu(grid, 1)
  expect(offered(grid)).toEqual(['Row 2:', 'Fill down row', 'Clear'])
  choose(grid, 'Fill down row')
  // Maya gets Liam's '2' and his empty Minutes. Nora stands above and keeps her '60', and the
  // calculated Last time is not copied.
  expect([form.values['Minutes'], form.values['Effort'], form.values['Last time']]).toEqual([
    ['60', '', ''],
    ['', '2', '2'],
    ['55', '40', '70'],
  ])
  expect(form.touched.get('Effort')).toEqual([2])
  expect(openRowMenu(open(true).grid, 0)).toEqual([])
})

test('"next" leads to the same value of the next line, which says whose it is, and ends with the column', () => {
  const { form, grid } = open()
  const followNext = (index: number) => {
    const visited = []
    // nextCell starts from the edited cell, so it is read only after edit has moved there. Past
    // the last line it is undefined, which ends the loop.
    for (let next: CellCoords | undefined = { ...grid.tab!.places[0]!, column: index }; next; next = grid.nextCell) {
      grid.edit(next)
      visited.push(grid.activeName?.spoken)
    }
    return visited
  }
  expect(followNext(2)).toEqual(['Nora Lind, Effort', 'Liam Ross, Effort', 'Maya Thornton, Effort'])
  // A slider stands at its first option as soon as it's opened.
  expect(form.values['Effort']).toEqual(['1', '2', '1'])
  openTable(grid)
  expect(followNext(2)).toEqual([
    'Nora Lind - Line 1, Squat · Reps',
    'Nora Lind - Line 2, Row · Reps',
    'Liam Ross - Line 1, Reps',
    'Maya Thornton - Line 1, Press · Reps',
  ])
})

test('what is wrong is led to, on whatever tab it stands', () => {
  const { form, grid } = open()
  form.setFieldValue('Reps[2][0]', 'many')
  form.showAllErrors()
  form.validateForm()
  // Tabs are searched in order, and nothing is wrong in the section, so the table gets selected.
  // The cell is only returned; editing it is left to the caller.
  expect(grid.showFirstError()).toMatchObject({ coords: { row: 2, column: 2, subrow: 0 }, field: { name: 'Reps' } })
  expect(grid.tab).toBe(grid.tabs[1])
})
