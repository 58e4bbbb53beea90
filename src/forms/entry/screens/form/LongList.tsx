import {
  type ComponentRef,
  type ReactNode,
  type Ref,
  startTransition,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewProps,
  useWindowDimensions,
  View,
} from 'react-native'

import { KeyboardAwareScrollView, rowsBetween } from '@/components'

export interface LongListHandle {
  scrollToRow: (index: number) => void
}

interface LongListProps<Row> extends ScrollViewProps {
  ref?: Ref<LongListHandle>
  rows: readonly Row[]
  renderRow: (row: Row) => ReactNode
  /** What a row will be high, for those that have not been drawn yet. */
  estimateHeight: (row: Row) => number
  header?: ReactNode
  footer?: ReactNode
}

/**
 * Rows of any height, of which those near the screen exist. They stand in the flow of the page, so the keyboard and
 * screen readers go through them in order, and one that grows moves those below it.
 */
export const LongList = <Row extends { readonly key: string }>({
  ref,
  rows,
  renderRow,
  estimateHeight,
  header,
  footer,
  ...scroll
}: LongListProps<Row>) => {
  const screen = useWindowDimensions().height
  const scrollView = useRef<ComponentRef<typeof KeyboardAwareScrollView>>(null)
  const [layouts] = useState(() => new Map<string, { y: number; height: number }>())
  const position = useRef({ offset: 0, rowsTop: 0 })
  const target = useRef<string | undefined>(undefined)

  const heightOf = (row: Row) => layouts.get(row.key)?.height ?? estimateHeight(row)
  const rowsNear = (offset: number, margin: number) =>
    rowsBetween(rows.map(heightOf), offset - margin, offset + screen + margin)
  // One screen at first, so that it is there at once.
  const [drawn, setDrawn] = useState(() => rowsNear(0, 0))

  const draw = () => {
    // On the way to a row, those around it are drawn.
    if (target.current !== undefined) return
    const offset = position.current.offset - position.current.rowsTop
    const needed = rowsNear(offset, screen / 2)
    if (needed.start < drawn.start || needed.end > drawn.end) setDrawn(rowsNear(offset, screen))
  }
  useEffect(() => startTransition(draw))

  const scrollTo = (y: number) => scrollView.current?.scrollTo({ animated: false, y: Math.max(0, y - screen / 5) })
  useImperativeHandle(ref, () => ({
    scrollToRow(index) {
      const row = rows[index]
      if (!row) return
      if (index >= drawn.start && index < drawn.end) {
        scrollTo(layouts.get(row.key)?.y ?? 0)
        return
      }
      target.current = row.key
      setDrawn({ start: Math.max(0, index - 3), end: Math.min(rows.length, index + 10) })
    },
  }))

  const place =
    (row: Row) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      // A browser says so of everything on a screen that is covered by another one.
      if (layout.width === 0) return
      layouts.set(row.key, layout)
      if (target.current !== row.key) return
      target.current = undefined
      scrollTo(layout.y)
    }

  const sumOf = (some: readonly Row[]) => some.reduce((sum, row) => sum + heightOf(row), 0)
  return (
    <KeyboardAwareScrollView
      ref={scrollView}
      // Rows above may turn out higher than they were thought to be.
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        position.current.offset = nativeEvent.contentOffset.y
        draw()
      }}
      {...scroll}
    >
      {header}
      <View
        style={{ height: sumOf(rows.slice(0, drawn.start)) }}
        testID="list.gap"
        onLayout={({ nativeEvent }) => (position.current.rowsTop = nativeEvent.layout.y)}
      />
      {rows.slice(drawn.start, drawn.end).map((row) => (
        <View key={row.key} onLayout={place(row)}>
          {renderRow(row)}
        </View>
      ))}
      <View style={{ height: sumOf(rows.slice(drawn.end)) }} testID="list.gap" />
      {footer}
    </KeyboardAwareScrollView>
  )
}
