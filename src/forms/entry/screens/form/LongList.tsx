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

import {
  isApart,
  isSameWindow,
  isWithin,
  KeyboardAwareScrollView,
  nextWindow,
  rowsBetween,
  type RowWindow,
} from '@/components'

import { Gap, type GapProps } from './Gap'

export interface LongListHandle {
  scrollToRow: (index: number) => void
}

interface LongListProps<Row> extends ScrollViewProps, Pick<GapProps<Row>, 'rows' | 'renderSketch'> {
  ref?: Ref<LongListHandle>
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

/** So many rows are sketched beyond those that can be seen, as soon as half of them are missing. */
const SKETCHED = 20

/** In points per millisecond. Above it, sketches are all that somebody can read. */
const FAST = 1.5

/** In milliseconds. A device that needs longer for a row draws none while the list goes fast. */
const LONG = 15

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
  const position = useRef({ offset: 0, rowsTop: 0, movedAt: 0, speed: 0 })
  const [isMoving, setMoving] = useState(false)
  const target = useRef<string | undefined>(undefined)

  const heightOf = (row: Row) => heights.get(row.key) ?? estimateHeight(row)
  const sumOf = (some: readonly Row[]) => some.reduce((sum, row) => sum + heightOf(row), 0)
  const rowsSeen = () => {
    const top = position.current.offset - position.current.rowsTop
    return rowsBetween(rows.map(heightOf), top, top + screen)
  }
  const [drawn, setDrawn] = useState(() => ({
    ...rowsBetween(rows.map(estimateHeight), 0, screen),
    isElsewhere: false,
  }))
  const [sketched, setSketched] = useState<RowWindow>({ start: 0, end: 0 })

  /** What has been asked for, and what is on the screen. They differ while rows are being drawn. */
  const windows = useRef({ wanted: drawn, shown: drawn })
  const pace = useRef({ askedAt: 0, perRow: 0 })
  const draw = (next: RowWindow) => {
    const wanted = { ...next, isElsewhere: isApart(next, windows.current.shown) }
    windows.current.wanted = wanted
    pace.current.askedAt = Date.now()
    setDrawn(wanted)
  }
  const follow = () => {
    // On the way to a row, those around it are drawn.
    if (target.current !== undefined) return
    // Scrolling can call the function of a list that is still being drawn, so `drawn` tells nothing here.
    const { wanted, shown } = windows.current
    const seen = rowsSeen()
    if (isMoving) {
      const around = (margin: number) => ({
        start: Math.max(0, seen.start - margin),
        end: Math.min(rows.length, seen.end + margin),
      })
      const near = around(SKETCHED / 2)
      if (!isWithin(near, shown) && !isWithin(near, sketched)) setSketched(around(SKETCHED))
      const isOutrun = pace.current.perRow > LONG || isApart(seen, shown)
      if (isOutrun && position.current.speed > FAST) return
    }
    const next = nextWindow(shown, seen, rows.length, isMoving ? MOVING : READY)
    // Keys and fingers come first. To begin again at each of them would never end.
    if (wanted === shown && !isSameWindow(shown, next)) startTransition(() => draw(next))
  }
  const followLatest = useEffectEvent(follow)
  useEffect(() => {
    const { shown } = windows.current
    if (shown !== drawn) {
      const added = Math.max(1, shown.start - drawn.start + drawn.end - shown.end)
      pace.current.perRow = (Date.now() - pace.current.askedAt) / added
      windows.current.shown = drawn
    }
    // Not before what is there has been painted.
    const timer = setTimeout(() => followLatest(), 30)
    return () => clearTimeout(timer)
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
      draw({ start: Math.max(0, index - 3), end: Math.min(rows.length, index + 10) })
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

  const gaps = { rows, sketched, heightOf, renderSketch }
  return (
    <KeyboardAwareScrollView
      ref={scrollView}
      // Rows above may turn out higher than they were thought to be. Among sketches there is nothing to hold on to.
      maintainVisibleContentPosition={drawn.isElsewhere ? undefined : { minIndexForVisible: 0 }}
      contentContainerStyle={[contentContainerStyle, FLOW]}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        const { offset, movedAt, speed } = position.current
        const [next, now] = [nativeEvent.contentOffset.y, Date.now()]
        const latest = Math.abs(next - offset) / Math.max(now - movedAt, 16)
        Object.assign(position.current, { offset: next, movedAt: now, speed: (speed + latest) / 2 })
        setMoving(true)
        follow()
      }}
      {...scroll}
    >
      {/* In boxes of their own: among blocks, a browser makes a button as narrow as its text. */}
      <View>{header}</View>
      <Gap
        gap={{ start: 0, end: drawn.start }}
        {...gaps}
        onLayout={({ nativeEvent }) => (position.current.rowsTop = nativeEvent.layout.y)}
      />
      {rows.slice(drawn.start, drawn.end).map((row) => (
        <PlacedRow key={row.key} place={place} renderRow={renderRow} row={row} />
      ))}
      <Gap gap={{ start: drawn.end, end: rows.length }} {...gaps} />
      <View>{footer}</View>
    </KeyboardAwareScrollView>
  )
}
