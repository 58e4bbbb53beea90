import { type ComponentRef, type ReactNode, type Ref, useCallback, useImperativeHandle, useRef, useState } from 'react'
import {
  type LayoutRectangle,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  type ScrollViewProps,
  useWindowDimensions,
  View,
} from 'react-native'

import { clip, KeyboardAwareScrollView, type Place, rowsBetween, useJump } from '@/components'

import { LOOSE, PlacedRow, type RowRenderers } from './PlacedRow'
import { useDrawnRows } from './useDrawnRows'

export interface LongListHandle {
  /** With `toEnd`, the end of the row is in sight, where its errors stand. */
  scrollToRow: (index: number, toEnd?: boolean) => void
  /** To something within a row that is there. */
  scrollToPlace: (place: Place) => void
}

interface LongListProps<Row> extends ScrollViewProps, RowRenderers<Row> {
  ref?: Ref<LongListHandle>
  rows: readonly Row[]
  /** What a row will be high, for those that have not been drawn yet. */
  estimateHeight: (row: Row) => number
  header?: ReactNode
  footer?: ReactNode
}

/** An error may join the row only now, and a long one takes three lines on a narrow phone. */
const ERROR_HEIGHT = 72

/** A browser lays a column of flexible boxes out as a whole for each row that joins them, and blocks one by one. */
const FLOW: object = Platform.OS === 'web' ? { display: 'block' } : {}

/**
 * Rows of any height, of which those near the screen exist. They stand in the flow of the page, so the keyboard and
 * screen readers go through them in order, and one that grows moves those below it.
 */
export const LongList = <Row extends { readonly key: string }>({
  ref,
  rows,
  renderRow,
  renderSketch,
  estimateHeight,
  header,
  footer,
  contentContainerStyle,
  ...scroll
}: LongListProps<Row>) => {
  const screen = useWindowDimensions().height
  const scrollView = useRef<ComponentRef<typeof KeyboardAwareScrollView>>(null)
  const [heights] = useState(() => new Map<string, number>())
  const position = useRef({ offset: 0, rowsTop: 0, height: screen })
  /** The row that the list is on its way to, until it is drawn. */
  const target = useRef<{ key: string; getPlace: () => number } | undefined>(undefined)

  const heightOf = (row: Row) => heights.get(row.key) ?? estimateHeight(row)
  const sumOf = (some: readonly Row[]) => some.reduce((sum, row) => sum + heightOf(row), 0)
  const rowsFrom = (top: number) => rowsBetween(rows.map(heightOf), top, top + screen)
  const { drawn, drawOnly, onScroll } = useDrawnRows(
    rows.length,
    () => rowsFrom(0),
    () => (target.current ? undefined : rowsFrom(position.current.offset - position.current.rowsTop)),
  )

  const scrollTo = useCallback((y: number) => scrollView.current?.scrollTo({ animated: false, y: Math.max(0, y) }), [])
  const { jumpTo, top: listTop } = useJump(scrollTo)
  useImperativeHandle(ref, () => ({
    scrollToPlace: jumpTo,
    scrollToRow(index, toEnd = false) {
      const row = rows[index]
      if (!row) return
      const getPlace = () => {
        const top = position.current.rowsTop + sumOf(rows.slice(0, index))
        const end = top + heightOf(row) + ERROR_HEIGHT
        return Math.max(top - screen / 5, toEnd ? end - position.current.height : 0)
      }
      if (index >= drawn.start && index < drawn.end) {
        scrollTo(getPlace())
        return
      }
      target.current = { key: row.key, getPlace }
      drawOnly(clip({ start: index - 3, end: index + 10 }, { start: 0, end: rows.length }))
    },
  }))

  const notePlace = useCallback(
    (key: string, { width, height }: LayoutRectangle) => {
      // A browser says so of everything on a screen that is covered by another one.
      if (width === 0) return
      heights.set(key, height)
      if (target.current?.key !== key) return
      scrollTo(target.current.getPlace())
      target.current = undefined
    },
    [heights, scrollTo],
  )

  return (
    <KeyboardAwareScrollView
      ref={scrollView}
      // Rows above may turn out higher than they were thought to be.
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      // Where a browser finds no row to hold on to, it would take this whole container, and never let go of it.
      contentContainerStyle={[contentContainerStyle, FLOW, drawn.areNew && LOOSE]}
      scrollEventThrottle={16}
      onLayout={({ nativeEvent }) => (position.current.height = nativeEvent.layout.height)}
      onScroll={({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        position.current.offset = nativeEvent.contentOffset.y
        onScroll()
      }}
      {...scroll}
    >
      {/* In boxes of their own: among blocks, a browser makes a button as narrow as its text. */}
      <View collapsable={false} ref={listTop}>
        {header}
      </View>
      <View
        style={[LOOSE, { height: sumOf(rows.slice(0, drawn.start)) }]}
        testID="list.gap"
        onLayout={({ nativeEvent }) => (position.current.rowsTop = nativeEvent.layout.y)}
      />
      {rows.slice(drawn.start, drawn.end).map((row, place) => {
        const index = drawn.start + place
        const isWhole = index >= drawn.whole.start && index < drawn.whole.end
        return (
          <PlacedRow
            key={row.key}
            renderRow={renderRow}
            renderSketch={renderSketch}
            row={row}
            sketchHeight={isWhole ? undefined : heightOf(row)}
            onPlaced={notePlace}
          />
        )
      })}
      <View style={[LOOSE, { height: sumOf(rows.slice(drawn.end)) }]} testID="list.gap" />
      <View>{footer}</View>
    </KeyboardAwareScrollView>
  )
}
