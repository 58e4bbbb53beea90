import {
  type ComponentRef,
  memo,
  type ReactNode,
  type Ref,
  startTransition,
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import {
  type LayoutRectangle,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  type ScrollViewProps,
  useWindowDimensions,
  View,
} from 'react-native'

import { isSameWindow, KeyboardAwareScrollView, nextWindow, rowsBetween } from '@/components'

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

interface PlacedRowProps<Row> extends Pick<LongListProps<Row>, 'renderRow'> {
  row: Row
  place: (key: string, layout: LayoutRectangle) => void
}

/** A row that is there already takes no part when others are drawn. */
// oxlint-disable-next-line typescript/no-unsafe-type-assertion -- `memo` forgets that the row is of the kind that is drawn
const PlacedRow = memo(<Row extends { readonly key: string }>({ row, renderRow, place }: PlacedRowProps<Row>) => (
  <View onLayout={({ nativeEvent }) => place(row.key, nativeEvent.layout)}>{renderRow(row)}</View>
)) as <Row>(props: PlacedRowProps<Row>) => ReactNode

/** So many rows stand ready that a fling meets them. Each piece costs a frame, so it holds as many as one has time for. */
const READY = { margin: 60, piece: 5, kept: 100 }

/** While the list moves, each frame is full already: it draws only what would be missed soon. */
const MOVING = { ...READY, margin: 25 }

/** How long after its last move the list is at rest, in milliseconds. */
const REST = 150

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
  estimateHeight,
  header,
  footer,
  contentContainerStyle,
  ...scroll
}: LongListProps<Row>) => {
  const screen = useWindowDimensions().height
  const scrollView = useRef<ComponentRef<typeof KeyboardAwareScrollView>>(null)
  const [heights] = useState(() => new Map<string, number>())
  const position = useRef({ offset: 0, rowsTop: 0, movedAt: 0 })
  const [isMoving, setMoving] = useState(false)
  const target = useRef<string | undefined>(undefined)

  const heightOf = (row: Row) => heights.get(row.key) ?? estimateHeight(row)
  const sumOf = (some: readonly Row[]) => some.reduce((sum, row) => sum + heightOf(row), 0)
  const rowsSeen = () => {
    const top = position.current.offset - position.current.rowsTop
    return rowsBetween(rows.map(heightOf), top, top + screen)
  }
  const [drawn, setDrawn] = useState(() => rowsBetween(rows.map(estimateHeight), 0, screen))

  const isDrawingAhead = useRef(false)
  const follow = () => {
    // On the way to a row, those around it are drawn.
    if (target.current !== undefined) return
    const seen = rowsSeen()
    const next = nextWindow(drawn, seen, rows.length, isMoving ? MOVING : READY)
    if (isSameWindow(drawn, next)) return
    if (seen.start < drawn.start || seen.end > drawn.end) {
      setDrawn(next)
    } else if (!isDrawingAhead.current) {
      // Keys and fingers come first. To begin again at each of them would never end.
      isDrawingAhead.current = true
      startTransition(() => setDrawn(next))
    }
  }
  const followLatest = useEffectEvent(follow)
  useEffect(() => {
    isDrawingAhead.current = false
    const frame = requestAnimationFrame(() => followLatest())
    return () => cancelAnimationFrame(frame)
  })
  useEffect(() => {
    if (!isMoving) return undefined
    const timer = setInterval(() => setMoving(Date.now() - position.current.movedAt < REST), REST)
    return () => clearInterval(timer)
  }, [isMoving])

  const scrollTo = useCallback(
    (y: number) => scrollView.current?.scrollTo({ animated: false, y: Math.max(0, y - screen / 5) }),
    [screen],
  )
  useImperativeHandle(ref, () => ({
    scrollToRow(index) {
      const row = rows[index]
      if (!row) return
      if (index >= drawn.start && index < drawn.end) {
        scrollTo(position.current.rowsTop + sumOf(rows.slice(0, index)))
        return
      }
      target.current = row.key
      setDrawn({ start: Math.max(0, index - 3), end: Math.min(rows.length, index + 10) })
    },
  }))

  const place = useCallback(
    (key: string, layout: LayoutRectangle) => {
      // A browser says so of everything on a screen that is covered by another one.
      if (layout.width === 0) return
      heights.set(key, layout.height)
      if (target.current !== key) return
      target.current = undefined
      scrollTo(layout.y)
    },
    [heights, scrollTo],
  )

  return (
    <KeyboardAwareScrollView
      ref={scrollView}
      // Rows above may turn out higher than they were thought to be.
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      contentContainerStyle={[contentContainerStyle, FLOW]}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        Object.assign(position.current, { offset: nativeEvent.contentOffset.y, movedAt: Date.now() })
        setMoving(true)
        follow()
      }}
      {...scroll}
    >
      {/* In boxes of their own: among blocks, a browser makes a button as narrow as its text. */}
      <View>{header}</View>
      <View
        style={{ height: sumOf(rows.slice(0, drawn.start)) }}
        testID="list.gap"
        onLayout={({ nativeEvent }) => (position.current.rowsTop = nativeEvent.layout.y)}
      />
      {rows.slice(drawn.start, drawn.end).map((row) => (
        <PlacedRow key={row.key} place={place} renderRow={renderRow} row={row} />
      ))}
      <View style={{ height: sumOf(rows.slice(drawn.end)) }} testID="list.gap" />
      <View>{footer}</View>
    </KeyboardAwareScrollView>
  )
}
