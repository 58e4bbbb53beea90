import type { TableCellRecord } from '@/components'

export interface RecordCell extends Pick<TableCellRecord, 'statusColor' | 'leftIcon' | 'textStyle'> {
  value: string
}

/** A record as it stands in a table: a line for each of its rows. */
export interface ShownRecord {
  id: number | null
  lines: readonly (readonly RecordCell[])[]
}

/** Where a cell stands in its record. */
export interface CellPlace {
  isFirstLine: boolean
  isLastLine: boolean
  isFirstColumn: boolean
  isLastColumn: boolean
}

export interface RecordLine {
  recordId: number | null
  /** The record's place in the list. */
  row: number
  /** The line's place in the record. */
  subrow: number
  cells: readonly (RecordCell & TableCellRecord)[]
}

interface LineSettings {
  onPress: (recordId: number) => void
  lookOf?: (place: CellPlace) => Pick<TableCellRecord, 'style' | 'selectedStyle'>
}

/** The lines of a table of records. A press on any cell is one on its record. */
export const linesOf = (records: readonly ShownRecord[], { onPress, lookOf }: LineSettings): readonly RecordLine[] =>
  records.flatMap(({ id, lines }, row) => {
    const press = id === null ? undefined : () => onPress(id)
    return lines.map((cells, subrow) => ({
      recordId: id,
      row,
      subrow,
      cells: cells.map((cell, column) => ({
        ...cell,
        ...lookOf?.({
          isFirstLine: subrow === 0,
          isLastLine: subrow === lines.length - 1,
          isFirstColumn: column === 0,
          isLastColumn: column === cells.length - 1,
        }),
        coords: { row, column, subrow },
        onPress: press,
      })),
    }))
  })
