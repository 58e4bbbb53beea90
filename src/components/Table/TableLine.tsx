import { type ComponentProps, memo } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import Animated from 'react-native-reanimated'

import type { CellCoords } from '@/forms/engine'
import { useTheme } from '@/theme'

import { Cell, type SelectedCell } from './Cell'
import { isActive, type TableCellData, textOf } from './cellData'
import type { TableVariant } from './looks'
import { placeInGrid } from './useCellKeys'
import { leftOf } from './useTableScroll'

export type Line = readonly TableCellData[]

/** What all lines of a table have in common. */
export interface LineLook {
  variant: TableVariant
  cellStyle: StyleProp<ViewStyle>
  /** Of the columns, the one of the index cells included. */
  widths: readonly number[]
  /** The column that stays in sight, and the style that holds it there. It tells the rows apart, also by their cells' names. */
  pinned: { column: number; left: number; style: ComponentProps<typeof Animated.View>['style'] } | undefined
  columnNames: readonly (string | undefined)[]
  /** Where the selected cell can be found. */
  selectedCell: SelectedCell
}

interface TableLineProps {
  look: LineLook
  /** Its number, the header's is 0. */
  line: number
  /** The columns that it draws, from this one to before `end`. */
  start: number
  end: number
  cells: Line
  /** Stands before the others. */
  index: TableCellData | undefined
  /** Given to the lines of its row. */
  activeCell?: CellCoords | undefined
  selectsRow?: boolean
  isHeader?: boolean
  height: number
  /** Those that a text may take. */
  textLines: number
  /** Below the first line. */
  top?: number
}

export const TableLine = memo(function TableLine({
  look: { variant, cellStyle, widths, pinned, columnNames, selectedCell },
  line,
  start,
  end,
  cells,
  index,
  activeCell,
  selectsRow = false,
  isHeader = false,
  height,
  textLines,
  top,
}: TableLineProps) {
  const { applyStyle } = useTheme()
  const all = index === undefined ? cells : [index, ...cells]
  const kindOf = (column: number) => {
    if (column > 0 || index === undefined) return isHeader ? 'header' : 'cell'
    return isHeader ? 'corner' : 'index'
  }
  const rowName = pinned && textOf(all[pinned.column])
  const nameOf = (column: number) => {
    const name = isHeader ? undefined : columnNames[column]
    const needsRow = column !== pinned?.column && kindOf(column) === 'cell'
    return needsRow ? [rowName, name].filter(Boolean).join(', ') : name
  }
  const cellOf = (column: number) => {
    const data = all[column]
    return (
      data !== undefined && (
        <Cell
          key={column}
          cellStyle={cellStyle}
          columnName={nameOf(column)}
          data={data}
          height={height}
          isSelected={isActive(data, activeCell, selectsRow)}
          column={column}
          kind={kindOf(column)}
          selectedCell={selectedCell}
          textLines={textLines}
          variant={variant}
          width={widths[column] ?? 0}
        />
      )
    )
  }
  return (
    <View
      {...placeInGrid({ rowindex: line + 1 })}
      role="row"
      style={[
        { flexDirection: 'row', paddingLeft: leftOf(widths, start) },
        top !== undefined && { position: 'absolute', top },
      ]}
    >
      {pinned && (
        <Animated.View style={[applyStyle('absolute z-10 bg-accent-900'), { left: pinned.left }, pinned.style]}>
          {cellOf(pinned.column)}
        </Animated.View>
      )}
      {all.slice(start, end).map((_, place) => {
        const column = start + place
        return column === pinned?.column ? <View key={column} style={{ width: widths[column] }} /> : cellOf(column)
      })}
    </View>
  )
})
