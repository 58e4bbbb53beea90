/*
 * Renders whole tables and checks them from outside: by text, role, selected state and the
 * callbacks they fire. The scrolling tests send layout and scroll events by hand, since no real
 * layout happens here, and the last test counts reads of `value` to see which cells were drawn.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { observable, runInAction } from 'mobx'

import { Table, type TableCellRecord } from '.'

/**
 * Gives each cell its `coords`, which `activeCell` is matched with, and an `onPress`, without
 * which it would be neither a button nor selectable.
 */
const rowsOf = (count: number) =>
  Array.from({ length: count }, (_, row) =>
    ['Load', 'Sets'].map((name, column) => ({
      value: `${name} ${row}`,
      coords: { row, column },
      onPress: () => {},
    })),
  )
const headers = ['Load', 'Sets']
const selected = () => screen.queryAllByRole('button', { selected: true }).map(({ props }) => props['testID'])

test('a table without rows says so, unless it shows its header', async () => {
  const { rerender } = await render(<Table emptyMessage="" headers={headers} />)
  expect(screen.getByText('No data available for report.')).toBeOnTheScreen()
  await rerender(<Table showEmptyTableHeader emptyMessage="" headers={headers} />)
  expect(screen.queryByText('No data available for report.')).toBeNull()
  expect(screen.getByText('Sets')).toBeOnTheScreen()
})

test('the active cell is selected, or all of its row', async () => {
  const rows = rowsOf(3)
  const { rerender } = await render(<Table activeCell={{ row: 1, column: 1 }} headers={headers} rows={rows} />)
  expect(selected()).toEqual(['table-cell-Sets 1'])
  // The cells have no `subrow` in their `coords`, so asking for subrow 0 matches none of them,
  // although row and column fit.
  await rerender(<Table activeCell={{ row: 1, column: 1, subrow: 0 }} headers={headers} rows={rows} />)
  expect(selected()).toEqual([])
  await rerender(<Table enableRowSelectionMode activeCell={{ row: 2, column: 0 }} headers={headers} rows={rows} />)
  expect(selected()).toEqual(['table-cell-Load 2', 'table-cell-Sets 2'])
})

test('boxes tell which row is ticked, and a disabled one nothing', async () => {
  const onChangeCheckbox = jest.fn()
  await render(
    <Table
      checkboxState={[{ checked: false }, { checked: true, disabled: true }]}
      headers={headers}
      indexColumn="checkbox"
      rows={rowsOf(2)}
      onChangeCheckbox={onChangeCheckbox}
    />,
  )
  const boxes = screen.getAllByRole('checkbox')
  expect(screen.getAllByRole('checkbox', { checked: true })).toEqual([boxes[1]])
  for (const box of boxes) await fireEvent.press(box)
  // The second box is disabled and reports nothing. The others report 0 and 2, so a box without an
  // entry in `checkboxState` can still be pressed.
  expect(onChangeCheckbox.mock.calls).toEqual([[0], [2]])
})

test('a row with the cells of several lines fills as many', async () => {
  await render(
    <Table
      headers={headers}
      rows={[
        ['Monday', '80', '', '85'],
        ['Tuesday', '90'],
      ]}
    />,
  )
  // Two headers make two columns, so Monday's four cells fill two lines. The pattern wants a word
  // character and therefore passes over the empty cell before "85".
  expect(screen.getAllByText(/\w/).map(({ props }) => props['children'])).toEqual([
    'Load',
    'Sets',
    'Monday',
    '80',
    '85',
    'Tuesday',
    '90',
  ])
})

test('of a large table only what is near the screen exists, and scrolling brings the rest', async () => {
  // The list may draw further rows on timers, which `scrollTo` moves forward after each scroll
  // event.
  jest.useFakeTimers()
  const onViewableItemsChanged = jest.fn()
  await render(
    <Table headers={headers} rows={rowsOf(5000)} testID="grid" onViewableItemsChanged={onViewableItemsChanged} />,
  )
  const list = screen.getByTestId('grid')
  const scrollTo = async (line: number) => {
    await fireEvent.scroll(list, {
      nativeEvent: { contentOffset: { x: 0, y: line * 40 }, layoutMeasurement: { height: 800, width: 400 } },
    })
    await act(() => jest.advanceTimersByTime(1000))
  }
  await fireEvent(list, 'layout', { nativeEvent: { layout: { width: 390, height: 400 } } })
  await scrollTo(0)
  // The rows around those that can be seen are there before anybody gets to them.
  expect([screen.queryByText('Load 0'), screen.queryByText('Load 15')]).not.toContain(null)
  // A height of 400 shows ten lines. Row 15 is drawn ahead of time, but row 40 is too far away.
  expect(screen.queryByText('Load 40')).toBeNull()

  await scrollTo(4000)
  expect([screen.queryByText('Load 3999'), screen.queryByText('Load 4000')]).not.toContain(null)
  expect(screen.queryByText('Load 0')).toBeNull()
  const [{ viewableItems }] = onViewableItemsChanged.mock.lastCall
  // Items are counted by cell, with the header's two first: row 4000 starts at (4000 + 1) * 2 =
  // 8002. Ten lines of two cells then end at 8021.
  expect(viewableItems[0]).toEqual({ key: '#28002', index: 8002 })
  expect(viewableItems.at(-1)).toEqual({ key: '#28021', index: 8021 })
  jest.useRealTimers()
})

test('a table that another screen covers for a while stays where it was', async () => {
  const onViewableItemsChanged = jest.fn()
  await render(
    <Table headers={headers} rows={rowsOf(20)} testID="grid" onViewableItemsChanged={onViewableItemsChanged} />,
  )
  const list = screen.getByTestId('grid')
  await fireEvent(list, 'layout', { nativeEvent: { layout: { width: 390, height: 400 } } })
  // The first layout may already have reported items, so only calls beyond this count would show
  // that the size of zero was taken seriously.
  const told = onViewableItemsChanged.mock.calls.length
  await fireEvent(list, 'layout', { nativeEvent: { layout: { width: 0, height: 0 } } })
  expect(onViewableItemsChanged).toHaveBeenCalledTimes(told)
})

test('a change draws the cells that show it, and no others', async () => {
  const store = observable({ load: '80' })
  const drawn: string[] = []
  /** Works its text out, as the cells of a form do. */
  class LiveCell implements TableCellRecord {
    get value() {
      drawn.push('live')
      return store.load
    }
  }
  // Reads nothing observable, so a change in the store gives this cell no reason to be drawn.
  const plain = {
    get value() {
      drawn.push('plain')
      return '3'
    },
  }
  const rows = [[new LiveCell(), plain]]
  await render(<Table headers={headers} rows={rows} />)
  // The first render reads both cells; forgetting that leaves only the reads caused by the change.
  drawn.length = 0
  await act(() => runInAction(() => (store.load = '85')))
  expect(screen.getByText('85')).toBeOnTheScreen()
  // A set, because one drawing may read `value` more than once.
  expect(new Set(drawn)).toEqual(new Set(['live']))
})
