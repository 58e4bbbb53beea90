import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
  useWindowDimensions,
} from 'react-native'

import { rowsBetween } from '../rowWindow'

/** What can be seen of an axis, in points. */
interface View {
  offset: number
  size: number
}

type Stretch = readonly [from: number, to: number]

/** How much is drawn on either side of what can be seen, as a share of it. */
const MARGIN = { x: 0.75, y: 1 }

const around = ({ offset, size }: View, share: number): Stretch => [offset - size * share, offset + size * (1 + share)]

const holds = (outer: Stretch, inner: Stretch) => outer[0] <= inner[0] && outer[1] >= inner[1]

/** Where to scroll so that a stretch is in sight; nothing when it is. Back goes all the way, if it shows from there. */
function offsetThatShows({ offset, size }: View, start: number, length: number) {
  const end = start + length
  if (start < offset) return end <= size ? 0 : start
  return end > offset + size ? end - size : undefined
}

interface ScrolledTable {
  lineHeight: number
  lineCount: number
  /** Of the columns. */
  widths: readonly number[]
  /** What is kept in sight: a cell, a whole line, or nothing. */
  active: { line?: number | undefined; column?: number | undefined }
  /** Told the first line that is wholly in sight, and the first one after those. */
  onLinesInSight: (start: number, end: number) => void
}

/** Which part of a table is drawn, and where it is scrolled to. */
export const useTableScroll = ({ lineHeight, lineCount, widths, active, onLinesInSight }: ScrolledTable) => {
  const window = useWindowDimensions()
  const [view] = useState(() => ({ x: { offset: 0, size: window.width }, y: { offset: 0, size: window.height } }))
  // Only what can be seen at first, so that it is there at once.
  const [drawn, setDrawn] = useState<{ x: Stretch; y: Stretch }>(() => ({ x: around(view.x, 0), y: around(view.y, 0) }))
  const planned = useRef(drawn)
  const lastInSight = useRef('')
  const horizontal = useRef<ScrollViewInstance>(null)
  const vertical = useRef<ScrollViewInstance>(null)

  /** More is drawn once half of the margin has been scrolled away, and then whenever nothing else has to be. */
  const draw = () => {
    const { x, y } = planned.current
    if (holds(x, around(view.x, MARGIN.x / 2)) && holds(y, around(view.y, MARGIN.y / 2))) return
    const next = { x: around(view.x, MARGIN.x), y: around(view.y, MARGIN.y) }
    planned.current = next
    startTransition(() => setDrawn(next))
  }

  const tellInSight = () => {
    const start = Math.max(0, Math.ceil(view.y.offset / lineHeight))
    const end = Math.min(lineCount, Math.floor((view.y.offset + view.y.size) / lineHeight))
    const inSight = `${start} ${end} ${widths.length}`
    if (inSight === lastInSight.current) return
    lastInSight.current = inSight
    onLinesInSight(start, end)
  }

  const follow = () => {
    draw()
    tellInSight()
  }
  const followLatest = useEffectEvent(follow)
  useEffect(() => followLatest())

  const show = (line: number | undefined, column: number | undefined) => {
    if (line === undefined) return
    const y = offsetThatShows(view.y, line * lineHeight, lineHeight)
    if (y !== undefined) vertical.current?.scrollTo({ y })
    if (column === undefined) return
    const left = widths.slice(0, column).reduce((sum, width) => sum + width, 0)
    const x = offsetThatShows(view.x, left, widths[column] ?? 0)
    if (x !== undefined) horizontal.current?.scrollTo({ x })
  }
  const showLatest = useEffectEvent(show)
  const { line, column } = active
  useEffect(() => showLatest(line, column), [line, column])

  const frameOf = (axis: 'x' | 'y') => ({
    onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
      view[axis].size = axis === 'x' ? layout.width : layout.height
      follow()
      show(line, column)
    },
    onScroll({ nativeEvent: { contentOffset } }: NativeSyntheticEvent<NativeScrollEvent>) {
      view[axis].offset = contentOffset[axis]
      follow()
    },
    scrollEventThrottle: 16,
  })

  return {
    lines: {
      start: Math.max(0, Math.floor(drawn.y[0] / lineHeight)),
      end: Math.max(0, Math.ceil(drawn.y[1] / lineHeight)),
    },
    columns: rowsBetween(widths, ...drawn.x),
    horizontal: { ref: horizontal, ...frameOf('x') },
    vertical: { ref: vertical, ...frameOf('y') },
  }
}
