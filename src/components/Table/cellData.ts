import { compareStructural } from 'mobx'
import { isValidElement, type ReactElement, type ReactNode } from 'react'
import type { StyleProp, TextStyle, ViewStyle } from 'react-native'

import type { CellCoords } from '@/forms/engine'

import type { IconName } from '../Icon'

/** The middle of a cell's lower edge, in the window. */
export interface CellLocation {
  x: number
  y: number
}

/**
 * What a cell shows and does. Callers may keep more on their records. A record can work these out from a store, with
 * getters of a class: the cell reads them while it is drawn, and is then drawn again for what it has read, alone.
 */
export interface TableCellRecord {
  /** An element takes the whole cell. */
  readonly value?: ReactNode
  /** Without them the cell is never the selected one. */
  readonly coords?: CellCoords | undefined
  readonly onPress?: (() => void) | undefined
  readonly onLongPress?: ((location: CellLocation) => void) | undefined
  readonly style?: StyleProp<ViewStyle>
  readonly textStyle?: StyleProp<TextStyle>
  /** How many lines its text may take, where that is more than in other cells. */
  readonly textLines?: number | undefined
  /** Added while the cell is selected. */
  readonly selectedStyle?: StyleProp<ViewStyle>
  /** Frames the cell. A text is read out with it. */
  readonly error?: string | boolean | undefined
  /** Of the dot at the cell's end. */
  readonly statusColor?: string | undefined
  readonly leftIcon?: IconName | ReactElement | undefined
  readonly rightIcon?: ReactElement | undefined
  /** The icon of the mark in the cell's corner. */
  readonly identifier?: IconName | undefined
  /** The table is sorted by this column. */
  readonly isSelectedHeader?: boolean | undefined
  /** What screen readers call it, in place of its column's name. Its value follows. */
  readonly name?: string | undefined
  /** In place of what the table would read out for the cell. */
  readonly 'aria-label'?: string | undefined
  readonly testID?: string | undefined
}

export type TableCellData = string | ReactElement | TableCellRecord

export const isRecord = (data: TableCellData | undefined): data is TableCellRecord =>
  typeof data === 'object' && !isValidElement(data)

export const contentOf = (data: TableCellData | undefined): ReactNode => (isRecord(data) ? data.value : data)

/** Nothing for a cell that draws an element. */
export function textOf(data: TableCellData | undefined) {
  const content = contentOf(data)
  return typeof content === 'string' || typeof content === 'number' ? String(content) : undefined
}

export function isActive(data: TableCellData, activeCell: CellCoords | undefined, wholeRow: boolean) {
  const coords = isRecord(data) ? data.coords : undefined
  if (!coords || !activeCell || coords.row !== activeCell.row) return false
  return wholeRow || (coords.column === activeCell.column && coords.subrow === activeCell.subrow)
}

const isPlain = (value: unknown): value is object =>
  typeof value === 'object' &&
  value !== null &&
  !isValidElement(value) &&
  (Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype)

/** Callers often make all their records anew where one of them has changed. */
export function showsTheSame(before: unknown, after: unknown) {
  if (before === after) return true
  if (!isPlain(before) || !isPlain(after)) return false
  const keys = Object.keys(after)
  return (
    keys.length === Object.keys(before).length &&
    keys.every((key) => {
      const [old, next]: unknown[] = [Reflect.get(before, key), Reflect.get(after, key)]
      return old === next || (isPlain(old) && isPlain(next) && compareStructural(old, next))
    })
  )
}
