import { Fragment, type ReactNode } from 'react'
import { Platform, View, type ViewProps } from 'react-native'

import type { RowWindow } from '@/components'

export interface GapProps<Row> extends Pick<ViewProps, 'onLayout'> {
  rows: readonly Row[]
  /** The rows that aren't drawn here. */
  gap: RowWindow
  /** Those of the list that are to be sketched, if they aren't drawn. */
  sketched: RowWindow
  heightOf: (row: Row) => number
  /** What stands for a row while a fling is faster than the rows. It's as high as it is told, and must cost little. */
  renderSketch: (row: Row, height: number) => ReactNode
}

/** A browser scrolls along with what it shows when that moves. Here it moves because it makes room for rows. */
const LOOSE: object = Platform.OS === 'web' ? { overflowAnchor: 'none' } : {}

/** The place of rows that aren't drawn, with sketches of some of them. */
export const Gap = <Row extends { readonly key: string }>({
  rows,
  gap,
  sketched,
  heightOf,
  renderSketch,
  onLayout,
}: GapProps<Row>) => {
  const inGap = (index: number) => Math.min(Math.max(index, gap.start), gap.end)
  const [start, end] = [inGap(sketched.start), inGap(sketched.end)]
  const blank = (from: number, to: number) => (
    <View style={{ height: rows.slice(from, to).reduce((sum, row) => sum + heightOf(row), 0) }} testID="list.gap" />
  )
  return (
    <View style={LOOSE} onLayout={onLayout}>
      {blank(gap.start, start)}
      {rows.slice(start, end).map((row) => (
        <Fragment key={row.key}>{renderSketch(row, heightOf(row))}</Fragment>
      ))}
      {blank(end, gap.end)}
    </View>
  )
}
