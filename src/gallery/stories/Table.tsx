/*
 * Shows the table with plain cells, errors, numbered rows, a pinned column, checkboxes, custom
 * widths, sortable headers and large data. The stories draw through a local Table, which gives the
 * grid a box to fill and turns on horizontal scrolling. Checkbox state and sort order live in the
 * stories and the useSorting hook, not in the grid: it reports presses, and the new state comes
 * back to it as props.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { Body, Button, type CheckboxState, Icon, Table as Grid, type TableProps, Touchable } from '@/components'
import { useTheme } from '@/theme'

import {
  BASIC_HEADERS,
  generateRandomString,
  SORT_ROWS,
  STAFF_HEADERS,
  STAFF_ROWS,
  USER_HEADERS,
  USER_ROWS,
} from './mockTables'

export default { title: 'Table', component: Grid }

/**
 * Since horizontalScroll comes before the spread, a story can still turn it off.
 */
const Table = (table: TableProps) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-1 w-full')}>
      <Grid horizontalScroll {...table} />
    </View>
  )
}

const onPressCell = (cell?: string) => console.info(`Tapped cell ${cell ?? ''}`)

const BASIC_ROWS = Array.from({ length: 7 }, () =>
  BASIC_HEADERS.map(() => ({ value: 'Row Data', onPress: () => onPressCell() })),
)

export const Basic = () => <Table headers={BASIC_HEADERS} rows={BASIC_ROWS} />

/**
 * Error and icon are drawn separately, each with a chance of one in four, so a cell can have both,
 * one or neither.
 */
const getErroredTableRows = () =>
  Array.from({ length: 15 }, (_, row) =>
    BASIC_HEADERS.map((_header, column) => ({
      value: generateRandomString(),
      onPress: () => onPressCell(),
      coords: { row, column },
      error: Math.random() < 0.25,
      leftIcon: Math.random() < 0.25 ? ('folder-outline' as const) : undefined,
    })),
  )

export const Errors = () => {
  // Passes the function itself, so it runs once, at mount. Calling it in the render would give new
  // random cells each time.
  const [rows] = useState(getErroredTableRows)
  const [headers] = useState(() =>
    BASIC_HEADERS.map(() => ({ value: 'Heading', identifier: 'function-variant' as const })),
  )
  return <Table headers={headers} rows={rows} />
}

export const ErrorsDecorative = () => {
  const [rows] = useState(getErroredTableRows)
  return <Table headers={BASIC_HEADERS.map(() => 'Heading')} rows={rows} variant="decorative" />
}

export const IndexNumbered = () => <Table headers={BASIC_HEADERS} indexColumn="numbered" rows={BASIC_ROWS} />

export const PinnedColumn = () => (
  <Table headers={BASIC_HEADERS} indexColumn="numbered" pinnedColumn={0} rows={BASIC_ROWS} />
)

/** Without the box above the rows. */
const countTicked = (boxes: readonly CheckboxState[]) => boxes.slice(1).filter(({ checked }) => checked).length

/**
 * Box 0 is the one above the rows, so the list is one longer than USER_ROWS and the row at index 2
 * belongs to box 3.
 */
export const IndexCheckbox = () => {
  const { applyStyle } = useTheme()
  const [boxes, setBoxes] = useState<readonly CheckboxState[]>(() =>
    Array.from({ length: USER_ROWS.length + 1 }, () => ({ checked: true, disabled: false })),
  )
  const tickedCount = countTicked(boxes)

  // Box 0 gives its new state to all boxes that aren't disabled. A row's box changes itself, and
  // box 0 follows only when no row or every row is ticked. With all ticked, unticking one row
  // leaves box 0 ticked; unticking the rest brings the count to 0 and clears it.
  const toggle = (index: number) => {
    const isOn = boxes[index]?.checked === true
    const next = boxes.map((box, place) =>
      place === index || (index === 0 && !box.disabled) ? { ...box, checked: !isOn } : box,
    )
    const count = countTicked(next)
    // Writing to next is allowed because map has just created it; the array held in state stays
    // untouched.
    if (index > 0 && (count === 0 || count === USER_ROWS.length)) next[0] = { ...next[0], checked: count > 0 }
    setBoxes(next)
    console.info(`Checkbox ${index} toggled`)
  }

  return (
    <>
      <Table
        checkboxState={boxes}
        headers={USER_HEADERS}
        indexColumn="checkbox"
        rows={USER_ROWS}
        variant="decorative"
        onChangeCheckbox={toggle}
      />
      <View style={applyStyle('p-4')}>
        <Button disabled={tickedCount === 0}>{`Submit ${tickedCount} checked options`}</Button>
      </View>
    </>
  )
}

const SortHeader = ({ text, isSorted, onPress }: { text: string; isSorted: boolean; onPress: () => void }) => {
  const { applyStyle, getColor } = useTheme()
  const border = isSorted ? 'border-brand-500' : 'border-accent-500'
  return (
    <Touchable style={applyStyle(`flex-1 h-full flex-row items-center border-b ${border}`)} onPress={onPress}>
      <Body numberOfLines={1} style={applyStyle('flex-shrink')}>
        {text}
      </Body>
      <Icon color={getColor(isSorted ? 'text-grayscale-50' : 'text-grayscale-400')} name="menu-down" size={22} />
    </Touchable>
  )
}

type TextRows = readonly (readonly string[])[]

/**
 * Returns a sorted copy and leaves rows alone. Text is compared by character code, so '10' comes
 * before '9', and a missing cell counts as ''. For 'a' and 'b' compare gives -1 when ascending and
 * 1 when descending, which puts 'b' first.
 */
const sortBy = (rows: TextRows, column: number, isDescending = false) => {
  const direction = isDescending ? -1 : 1
  const compare = (one = '', other = '') => (one === other ? 0 : one < other ? -direction : direction)
  return rows.toSorted((one, other) => compare(one[column], other[column]))
}

/** Rows that stay as they are until a header is pressed. */
const useSorting = (headers: readonly string[], firstRows: TextRows) => {
  const [sorting, setSorting] = useState({ column: FIRST_SORTED, isDescending: false, rows: firstRows })
  const sort = (column: number) => {
    console.info(`Sorting index: ${column}`)
    // Pressing the sorted column turns its direction round, and any other column starts ascending.
    // From column 1 ascending, pressing 1 gives descending, and pressing 3 after that gives column
    // 3 ascending.
    const isDescending = column === sorting.column && !sorting.isDescending
    // Sorts the rows as they now stand. The sort is stable, so rows that are equal in this column
    // keep the order of the previous one.
    setSorting({ column, isDescending, rows: sortBy(sorting.rows, column, isDescending) })
  }
  // The header text serves as the key, so the texts have to differ from each other.
  const buttons = headers.map((text, index) => (
    <SortHeader key={text} isSorted={index === sorting.column} text={text} onPress={() => sort(index)} />
  ))
  return { rows: sorting.rows, headers: buttons }
}

/**
 * Has to stand above the constants that sort by it while the module loads. The hook can use it
 * earlier in the text because it runs later, at render.
 */
const FIRST_SORTED = 1
const SORTED_ROWS = sortBy(SORT_ROWS, FIRST_SORTED)

export const CustomHeaderSorting = () => <Table {...useSorting(BASIC_HEADERS, SORTED_ROWS)} />

export const CustomWidth = () => <Table headers={BASIC_HEADERS} rows={BASIC_ROWS} widthArr={[30, 90, 75, 65, 55, 45]} />

export const LargeDataset = () => <Table headers={STAFF_HEADERS} indexColumn="numbered" rows={STAFF_ROWS} />

/** A thousand times the same five people, who are sorted only among themselves. */
const MANY_ROWS = Array.from({ length: 1000 }, () => sortBy(STAFF_ROWS.slice(0, 5), FIRST_SORTED)).flat()

export const LargeHeaderSorting = () => {
  const { rows, headers } = useSorting(STAFF_HEADERS, MANY_ROWS)
  // Sorting works on plain texts, so the pressable cells are made afterwards. The row number in
  // the log is therefore the position in the current order, not in the first one.
  const cells = rows.map((texts, row) =>
    texts.map((value) => ({ value, onPress: () => onPressCell(`-- ${value}[${row}]`) })),
  )
  return <Table headers={headers} indexColumn="numbered" rows={cells} />
}
