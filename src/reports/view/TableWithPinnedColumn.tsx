import { type RefObject, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { type ScrollViewInstance, type ScrollViewProps, View } from 'react-native'

import { Table, type TableProps } from '@/components'
import { useTheme } from '@/theme'

interface TableWithPinnedColumnProps extends Omit<TableProps, 'verticalScrollRef'> {
  scrollRef: RefObject<ScrollViewInstance | null>
  /** The column that stays at the left edge once it is scrolled out of sight; -1 for none. */
  pinnedColumnIndex: number
  /** The index column's first. */
  widthArr: readonly number[]
}

type OnScroll = NonNullable<ScrollViewProps['onScroll']>

/** Milliseconds for which what the other table tells of itself is only an echo, and late. */
const ECHO = 150

/** Whichever of the two tables is scrolled, the other one follows. */
function useSharedScroll(table: RefObject<ScrollViewInstance | null>) {
  const copy = useRef<ScrollViewInstance>(null)
  const last = useRef({ follower: copy, offset: 0, time: 0 })
  const leading = useCallback(
    (follower: RefObject<ScrollViewInstance | null>): OnScroll =>
      ({ nativeEvent }) => {
        const time = Date.now()
        if (follower !== last.current.follower && time - last.current.time < ECHO) return
        const { y } = nativeEvent.contentOffset
        last.current = { follower, offset: y, time }
        follower.current?.scrollTo({ y, animated: false })
      },
    [],
  )
  return { table, copy, last, leading }
}

/** A grid in which the rows can still be told apart when it is scrolled sideways. */
export const TableWithPinnedColumn = ({ pinnedColumnIndex, scrollRef, ...grid }: TableWithPinnedColumnProps) => {
  const { applyStyle, getSize } = useTheme()
  const [isPinned, setPinned] = useState(false)
  const scroll = useSharedScroll(scrollRef)
  const { headers = [], rows = [], widthArr } = grid

  const width = widthArr[pinnedColumnIndex + 1] ?? 0
  // The index column has the usual width, for which its own is 0.
  const left = widthArr.slice(0, pinnedColumnIndex + 1).reduce((sum, other) => sum + (other || getSize('w-10')), 0)

  return (
    <View style={applyStyle('flex-1')}>
      <Table
        {...grid}
        horizontalScroll
        bounces={false}
        verticalScrollRef={scrollRef}
        onHorizontalScroll={({ nativeEvent }) =>
          setPinned(pinnedColumnIndex >= 0 && nativeEvent.contentOffset.x > left + width)
        }
        onScroll={scroll.leading(scroll.copy)}
      />
      {isPinned && (
        <PinnedColumn column={pinnedColumnIndex} headers={headers} rows={rows} scroll={scroll} width={width} />
      )}
    </View>
  )
}

interface PinnedColumnProps {
  column: number
  headers: NonNullable<TableProps['headers']>
  rows: NonNullable<TableProps['rows']>
  scroll: ReturnType<typeof useSharedScroll>
  width: number
}

const PinnedColumn = ({ column, headers, rows, scroll, width }: PinnedColumnProps) => {
  const { applyStyle } = useTheme()
  const { copy, last, table, leading } = scroll
  const only = useCallback((line: PinnedColumnProps['headers']) => line.slice(column, column + 1), [column])
  const lines = useMemo(() => rows.map(only), [only, rows])
  const widthArr = useMemo(() => [width], [width])
  useEffect(() => copy.current?.scrollTo({ y: last.current.offset, animated: false }), [copy, last])
  return (
    <View style={[applyStyle('absolute inset-y-0 left-0 z-50 bg-accent-900 border-r border-accent-500'), { width }]}>
      <Table
        bounces={false}
        headers={only(headers)}
        rows={lines}
        verticalScrollRef={copy}
        widthArr={widthArr}
        onScroll={leading(table)}
      />
    </View>
  )
}
