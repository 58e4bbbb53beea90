import { memo } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import type { CellCoords } from '@/forms/engine'

import { Cell } from './Cell'
import { isActive, type TableCellData } from './cellData'
import type { TableVariant } from './looks'

export type Line = readonly TableCellData[]

/** What all lines of a table have in common. */
export interface LineLook {
  variant: TableVariant
  cellStyle: StyleProp<ViewStyle>
  /** Of the columns, the one of the index cells included. */
  widths: readonly number[]
  columnNames: readonly (string | undefined)[]
}

interface TableLineProps {
  look: LineLook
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
  /** Below the first line. */
  top?: number
}

export const TableLine = memo(function TableLine({
  look: { variant, cellStyle, widths, columnNames },
  start,
  end,
  cells,
  index,
  activeCell,
  selectsRow = false,
  isHeader = false,
  top,
}: TableLineProps) {
  const all = index === undefined ? cells : [index, ...cells]
  const kindOf = (column: number) => {
    if (column > 0 || index === undefined) return isHeader ? 'header' : 'cell'
    return isHeader ? 'corner' : 'index'
  }
  const left = widths.slice(0, start).reduce((sum, width) => sum + width, 0)
  return (
    <View
      role="row"
      style={[{ flexDirection: 'row', paddingLeft: left }, top !== undefined && { position: 'absolute', top }]}
    >
      {all.slice(start, end).map((data, place) => {
        const column = start + place
        return (
          <Cell
            key={column}
            cellStyle={cellStyle}
            columnName={isHeader ? undefined : columnNames[column]}
            data={data}
            isSelected={isActive(data, activeCell, selectsRow)}
            kind={kindOf(column)}
            variant={variant}
            width={widths[column] ?? 0}
          />
        )
      })}
    </View>
  )
})
