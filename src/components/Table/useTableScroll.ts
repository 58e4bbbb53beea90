import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
  useWindowDimensions,
} from 'react-native'
import { type AnimatedRef, useAnimatedRef } from 'react-native-reanimated'

import { isSameWindow, isWithin, nextWindow, rowsBetween, type RowWindow } from '../rowWindow'

/** What can be seen of an axis, in points. */
interface View {
  offset: number
  /** A guess until it has been measured. */
  size: number
  measured?: number
}

/** How many are drawn on either side of those that can be seen, and how many of them in one frame. */
const LINES = { margin: 8, piece: 2 }
const COLUMNS = { margin: 2, piece: 1 }

/** A new column is a cell in every line. So a third of the lines draws it in one frame, while it's still out of sight. */
const TURNS = 3

/** What each third of the lines draws next. */
function nextColumns(drawn: readonly RowWindow[], seen: RowWindow, count: number) {
  const next = drawn.map((span) => nextWindow(span, seen, count, COLUMNS))
  const turn = next.findIndex((span, index) => !isSameWindow(span, drawn[index] ?? seen))
  return drawn.map((span, index) => (index === turn || !isWithin(seen, span) ? (next[index] ?? seen) : span))
}

/**
 * Where to scroll so that a stretch is in sight; nothing when it is. Back goes all the way, if it shows from there.
 * `covered` is how much of the axis lies under a pinned column.
 */
function offsetThatShows({ offset, size }: View, start: number, length: number, covered = 0) {
  const end = start + length
  if (start < offset + covered) return end <= size ? 0 : start - covered
  return end > offset + size ? end - size : undefined
}

export const leftOf = (widths: readonly number[], column: number) =>
  widths.slice(0, column).reduce((sum, width) => sum + width, 0)

export type ScrolledRef = AnimatedRef<ScrollViewInstance>

interface ScrolledTable {
  lineHeight: number
  lineCount: number
  /** Of the columns. */
  widths: readonly number[]
  /** The column that stays in sight; -1 for none. */
  pinned: number
  /** What is kept in sight: a cell, a whole line, or nothing. */
  active: { line?: number | undefined; column?: number | undefined }
  /** Told those that are wholly in sight. */
  onLinesInSight: (start: number, end: number) => void
}

/** Which part of a table is drawn, and where it is scrolled to. */
export const useTableScroll = ({ lineHeight, lineCount, widths, pinned, active, onLinesInSight }: ScrolledTable) => {
  const window = useWindowDimensions()
  const [view] = useState((): Record<'x' | 'y', View> => ({
    x: { offset: 0, size: window.width },
    y: { offset: 0, size: window.height },
  }))
  const horizontal = useAnimatedRef<ScrollViewInstance>()
  const vertical = useRef<ScrollViewInstance>(null)

  const seenLines = () => ({
    start: Math.min(lineCount, Math.max(0, Math.floor(view.y.offset / lineHeight))),
    end: Math.min(lineCount, Math.ceil((view.y.offset + view.y.size) / lineHeight)),
  })
  const seenColumns = () => rowsBetween(widths, view.x.offset, view.x.offset + view.x.size)
  const [lines, setLines] = useState(seenLines)
  const [columns, setColumns] = useState(() => Array.from({ length: TURNS }, seenColumns))

  const lastInSight = useRef('')
  const tellInSight = () => {
    const start = Math.max(0, Math.ceil(view.y.offset / lineHeight))
    const end = Math.min(lineCount, Math.floor((view.y.offset + view.y.size) / lineHeight))
    const inSight = `${start} ${end} ${widths.length}`
    if (inSight === lastInSight.current) return
    lastInSight.current = inSight
    onLinesInSight(start, end)
  }

  const follow = () => {
    const nextLines = nextWindow(lines, seenLines(), lineCount, LINES)
    if (!isSameWindow(lines, nextLines)) setLines(nextLines)
    const next = nextColumns(columns, seenColumns(), widths.length)
    if (next.some((span, turn) => span !== columns[turn])) setColumns(next)
    tellInSight()
  }
  const followLatest = useEffectEvent(follow)
  useEffect(() => {
    const frame = requestAnimationFrame(() => followLatest())
    return () => cancelAnimationFrame(frame)
  })

  const show = (line: number | undefined, column: number | undefined) => {
    if (line === undefined) return
    const y = offsetThatShows(view.y, line * lineHeight, lineHeight)
    if (y !== undefined) vertical.current?.scrollTo({ y })
    if (column === undefined) return
    if (column === pinned) return
    const left = leftOf(widths, column)
    const covered = pinned >= 0 && view.x.offset > leftOf(widths, pinned) ? widths[pinned] : 0
    const x = offsetThatShows(view.x, left, widths[column] ?? 0, covered)
    if (x !== undefined) horizontal.current?.scrollTo({ x })
  }
  const showLatest = useEffectEvent(show)
  const { line, column } = active
  useEffect(() => showLatest(line, column), [line, column])

  const frameOf = (axis: 'x' | 'y') => ({
    onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
      const size = axis === 'x' ? layout.width : layout.height
      // While another screen covers the table it has no size. To show a cell in that would scroll past it.
      if (size === 0) return
      // Whoever has scrolled away from the active cell isn't brought back by a change across the axis.
      if (size === view[axis].measured) return
      Object.assign(view[axis], { size, measured: size })
      follow()
      show(line, column)
    },
    onScroll({ nativeEvent: { contentOffset, layoutMeasurement } }: NativeSyntheticEvent<NativeScrollEvent>) {
      // A browser tells late of the last scrolling: with another screen over the table by then, it says 0.
      if (layoutMeasurement[axis === 'x' ? 'width' : 'height'] === 0) return
      view[axis].offset = contentOffset[axis]
      follow()
    },
    scrollEventThrottle: 16,
  })

  return {
    lines,
    columnsOf: (index: number): RowWindow => columns[index % TURNS] ?? seenColumns(),
    horizontal: { ref: horizontal, ...frameOf('x') },
    vertical: { ref: vertical, ...frameOf('y') },
  }
}
