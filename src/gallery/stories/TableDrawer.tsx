/*
 * Shows a table whose cells are edited in a drawer below it. Pressing a cell makes it the active
 * one, and its coordinates lead back to the stored cell that gives the drawer its title and text.
 * Typed text waits in edited until Submit writes it to the rows, which live in useMockRows. Moving
 * to another cell from inside the drawer takes the same path as a press, so text not yet submitted
 * is dropped.
 */
import { type ReactElement, useRef, useState } from 'react'
import { Keyboard, type ScrollViewInstance, View } from 'react-native'

import {
  Badge,
  type BottomSheetModal,
  Button,
  ScreenContainer,
  SimpleListItem,
  Table,
  type TableCellRecord,
  TextArea,
} from '@/components'
import type { CellCoords } from '@/forms/engine'
import { TableDrawer, useAboveDrawer } from '@/forms/tables/screens'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { NavigationFrame } from '../NavigationFrame'
import { generateRandomString } from './mockTables'

export default { title: 'Table Drawer', component: TableDrawer, decorators: [NavigationFrame] }

interface MockCell extends TableCellRecord {
  value: string
  title: string
  coords: CellCoords
}
/** A badge and a text, then cells that can be edited. */
type MockRow = readonly (ReactElement | string | MockCell)[]

const HEADERS = Array.from({ length: 10 }, () => 'Heading')
const FIXED_COLUMNS = 2
/**
 * Matches no row or column, so looking it up gives undefined and the drawer shows no text field.
 */
const NO_CELL = { row: -1, column: -1 }

/**
 * Coordinates count from 0 and titles from 1: the first editable cell of the first row has column
 * 2 and row 0, and is titled 'Column: 3 | Row: 1'.
 */
const createRow = (row: number, rowName: string, hasError: (column: number) => boolean): MockRow => [
  <Badge key="badge">Hello!</Badge>,
  generateRandomString(24, 12),
  ...HEADERS.slice(FIXED_COLUMNS).map((_, index) => {
    const column = index + FIXED_COLUMNS
    const title = `Column: ${column + 1} | ${rowName}: ${row + 1}`
    return { value: '', title, coords: { row, column }, error: hasError(column) }
  }),
]

/**
 * Badges are objects too, so the test for coords is what tells them from editable cells. Plain
 * text and a missing cell fail the first test.
 */
const isEditable = (cell: MockRow[number] | undefined): cell is MockCell => typeof cell === 'object' && 'coords' in cell

const useMockRows = () => {
  const [rows, setRows] = useState(() =>
    Array.from({ length: 100 }, (_, row) => createRow(row, 'Row', () => Math.random() < 0.15)),
  )
  const cellAt = ({ row, column }: CellCoords) => {
    const cell = rows[row]?.[column]
    return isEditable(cell) ? cell : undefined
  }
  return {
    rows,
    cellAt,
    /** Like the last row, its errors included. */
    add: (count: number) => {
      // Runs while the new rows are being built, when rows still ends with the old last row.
      const hasError = (column: number) => cellAt({ row: rows.length - 1, column })?.error === true
      // Numbering goes on from the current length: with 100 rows, adding two creates rows 100 and
      // 101, titled 'New row: 101' and 'New row: 102'.
      const added = Array.from({ length: count }, (_, index) => createRow(rows.length + index, 'New row', hasError))
      setRows([...rows, ...added])
    },
    write: ({ row, column }: CellCoords, value: string) => {
      const changed = rows[row]?.map((cell, index) =>
        index === column && isEditable(cell) ? { ...cell, value } : cell,
      )
      // The check matters for NO_CELL as well: with counts a negative index from the end, so -1
      // would replace the last row.
      if (changed) setRows(rows.with(row, changed))
    },
  }
}

export const Drawer = () => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { rows, cellAt, add, write } = useMockRows()
  const [activeCell, setActiveCell] = useState<CellCoords>(NO_CELL)
  // Undefined means that nothing has been typed since the cell was opened, which differs from '',
  // a text that was cleared. Submit stays disabled for the first, but a cleared text can be saved.
  const [edited, setEdited] = useState<string>()
  const sheet = useRef<BottomSheetModal>(null)
  const grid = useRef<ScrollViewInstance>(null)
  const { aboveDrawer, drawerHeight } = useAboveDrawer()
  const cell = cellAt(activeCell)

  const openCell = (coords: CellCoords) => {
    sheet.current?.present()
    setActiveCell(coords)
    setEdited(undefined)
  }
  const addRows = (count: number) => {
    add(count)
    // Waits 200 milliseconds so that the new rows can be drawn first; scrolling at once would stop
    // at the old end. The ref may be empty by then, hence the optional call.
    setTimeout(() => grid.current?.scrollToEnd(), 200)
  }
  const submit = () => {
    Keyboard.dismiss()
    write(activeCell, edited ?? '')
  }

  // The text area is keyed by the cell's title, so each cell mounts a fresh one and its
  // defaultValue applies. Without the key the text of the previous cell would stay in the field.
  // After a submit the stored value equals edited, which disables the button again.
  return (
    <>
      <ScreenContainer screenName="Mock Table Screen" showBackButton>
        <Table
          activeCell={activeCell}
          footer={
            <SimpleListItem
              leftIconName="plus"
              title={t('components.table.add-new-entry')}
              type="message"
              onPress={() => addRows(1)}
            />
          }
          headers={HEADERS}
          horizontalScroll
          indexColumn="numbered"
          rows={rows.map((row) =>
            row.map((data) => (isEditable(data) ? { ...data, onPress: () => openCell(data.coords) } : data)),
          )}
          style={aboveDrawer}
          verticalScrollRef={grid}
        />
      </ScreenContainer>
      <TableDrawer
        activeCell={activeCell}
        addRow={addRows}
        bottomSheetRef={sheet}
        drawerHeight={drawerHeight}
        maxRows={rows.length}
        title={cell?.title}
        onDismiss={() => setActiveCell(NO_CELL)}
        onNavigateCell={openCell}
      >
        <View style={applyStyle('px-4 py-2 gap-2')}>
          {cell && <TextArea key={cell.title} autoFocus defaultValue={cell.value} onChangeText={setEdited} />}
          <Button disabled={edited === undefined || edited === cell?.value} onPress={submit}>
            Submit
          </Button>
        </View>
      </TableDrawer>
    </>
  )
}
