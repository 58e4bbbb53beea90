import {
  type ComponentProps,
  type PropsWithChildren,
  type ReactElement,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
} from 'react'
import {
  Platform,
  ScrollView,
  type ScrollViewInstance,
  type ScrollViewProps,
  type StyleProp,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native'
import Animated, { useAnimatedStyle, useScrollOffset } from 'react-native-reanimated'

import type { CellCoords } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { longestWord } from '../fittingSize'
import { giveFocus } from '../focus'
import { Body, textStyles } from '../texts'
import type { SelectedCell } from './Cell'
import { isActive, textOf } from './cellData'
import { countLines } from './headings'
import { indexCell, type IndexColumnProps } from './indexColumn'
import { LOOKS, type TableVariant, textGrowth } from './looks'
import { type Line, TableLine } from './TableLine'
import { placeInGrid, useCellKeys } from './useCellKeys'
import { leftOf, type ScrolledRef, useTableScroll } from './useTableScroll'

export interface ViewableItems {
  viewableItems: readonly { key: string; index: number }[]
}

export interface TableProps extends IndexColumnProps {
  headers?: Line | undefined
  /** A cell for each header. A row of several lines has as many cells for each of them. */
  rows?: readonly Line[] | undefined
  /**
   * By column, the index column included. Long texts get all of a large width only where there is room beside the other
   * columns. A column without one is as wide as usual, and shares the room that is left when the table scrolls sideways.
   */
  widthArr?: readonly number[] | undefined
  /** A column that stays in sight when the table is scrolled sideways, so that its rows can be told apart. */
  pinnedColumn?: number | undefined
  variant?: TableVariant | undefined
  cellStyle?: StyleProp<ViewStyle>
  /** The selected cell. It is kept in sight. */
  activeCell?: CellCoords | undefined
  /** Selects all cells of the active cell's row. */
  enableRowSelectionMode?: boolean | undefined
  horizontalScroll?: boolean | undefined
  /** Of what scrolls sideways. */
  containerStyle?: StyleProp<ViewStyle>
  /** False stops the scrolling sideways. */
  scrollEnabled?: boolean | undefined
  /** The table is as high as its rows. */
  verticalScrollDisabled?: boolean | undefined
  showEmptyTableHeader?: boolean | undefined
  /** Shown in place of a table without rows. An empty text stands for the usual one. */
  emptyMessage?: string | ReactElement | undefined
  /** Stands below the rows, as wide as the window. */
  footer?: ReactElement | undefined
  verticalScrollRef?: Ref<ScrollViewInstance | null> | undefined
  keyboardDismissMode?: ScrollViewProps['keyboardDismissMode']
  onScroll?: ScrollViewProps['onScroll']
  onHorizontalScroll?: ScrollViewProps['onScroll']
  /** Told which cells are in sight, by their place when all are counted line by line, the header included. */
  onViewableItemsChanged?: ((items: ViewableItems) => void) | undefined
  /** Of what scrolls up and down. It may be animated. */
  style?: ComponentProps<typeof Animated.View>['style']
  bounces?: boolean | undefined
  testID?: string | undefined
  /** What screen readers call it. */
  'aria-label'?: string | undefined
}

/** Of the window. The rest is for the columns that are read beside it. */
const PINNED_SHARE = 1 / 3
const LARGEST_PINNED_SHARE = 1 / 2
/** Of the texts in a cell, where they set its height. */
const ABOVE_AND_BELOW = 4

const WIDEST_COLUMN = 250

/** A heading that finds no room goes on below. A word isn't broken before its column is so many times as wide as usual. */
const WIDEST_WORD = 1.75
const MOST_LINES = 3

const NO_CELLS: Line = []
const NO_LINES: readonly Line[] = []

/**
 * The app's grid: a header that stays on top, and lines of cells. It holds nothing, so callers keep what is selected and
 * ticked. Only what is near the screen exists, whatever the size of the table.
 */
export const Table = ({
  headers = NO_CELLS,
  rows = NO_LINES,
  indexColumn,
  indexProps,
  headerProps,
  checkboxState,
  onChangeCheckbox,
  widthArr,
  pinnedColumn,
  variant = 'default',
  cellStyle,
  activeCell,
  enableRowSelectionMode = false,
  horizontalScroll = false,
  containerStyle,
  scrollEnabled,
  verticalScrollDisabled = false,
  showEmptyTableHeader = false,
  emptyMessage,
  footer,
  verticalScrollRef,
  keyboardDismissMode,
  onScroll,
  onHorizontalScroll,
  onViewableItemsChanged,
  style,
  bounces = true,
  testID,
  'aria-label': label,
}: TableProps) => {
  const { applyStyle, getSize } = useTheme()
  const window = useWindowDimensions()
  const hasIndex = indexColumn !== undefined
  const size = LOOKS[variant]
  const columnCount = headers.length + Number(hasIndex)
  const [room, setRoom] = useState(0)
  const pinned = pinnedColumn === undefined ? -1 : pinnedColumn + Number(hasIndex)
  const growth = textGrowth()
  const pinnedLimit = window.width * Math.min(PINNED_SHARE * growth, LARGEST_PINNED_SHARE)
  const headingStyle = applyStyle(`${textStyles.Body} ${size.text.header}`)
  const letterSize = growth * Number(headingStyle.fontSize)
  const usualHeight = Number(applyStyle(size.height).height)
  const textHeight = growth * Number(headingStyle.lineHeight)
  // Few large letters fit beside each other: names that begin alike couldn't be told apart in one line.
  const cellLines = growth > 1 ? 2 : 1
  const lineHeight = Math.max(usualHeight, cellLines * textHeight + ABOVE_AND_BELOW)
  const besideText = 2 * Number(applyStyle(size.box.header).paddingLeft)
  // Only numbers grow.
  const indexGrowth = indexColumn === 'numbered' ? growth : 1
  const headings = useMemo(() => headers.map((heading) => textOf(heading) ?? ''), [headers])
  const widths = useMemo(() => {
    const usual = growth * getSize(size.width)
    const given = Array.from({ length: columnCount }, (_, column) => {
      const own = growth * (widthArr?.[column] ?? 0)
      if (hasIndex && column === 0) return own || indexGrowth * getSize(size.indexWidth)
      return column === pinned ? Math.min(own || usual, pinnedLimit) : Math.min(own, growth * WIDEST_COLUMN)
    })
    const wanted = given.map((width, column) => Math.max(width, growth * (widthArr?.[column] ?? 0)))
    const least = given.map((_, column) => {
      const word = longestWord(headings[column - Number(hasIndex)] ?? '', letterSize) + besideText
      return Math.max(usual, Math.min(word, WIDEST_WORD * usual))
    })
    return withSharedRoom({ given, wanted, least, room })
  }, [
    besideText,
    columnCount,
    getSize,
    growth,
    hasIndex,
    headings,
    indexGrowth,
    letterSize,
    pinned,
    pinnedLimit,
    room,
    size,
    widthArr,
  ])
  const headingLines = useMemo(() => {
    const counts = headings.map((heading, column) =>
      countLines(heading, letterSize, (widths[column + Number(hasIndex)] ?? 0) - besideText),
    )
    return Math.min(MOST_LINES, Math.max(1, ...counts))
  }, [besideText, hasIndex, headings, letterSize, widths])

  const lines = useMemo(() => rows.flatMap((row) => linesOf(row, headers.length)), [headers.length, rows])
  const activeLine = useMemo(
    () =>
      activeCell
        ? lines.findIndex((cells) => cells.some((data) => isActive(data, activeCell, enableRowSelectionMode)))
        : -1,
    [activeCell, enableRowSelectionMode, lines],
  )
  const scroll = useTableScroll({
    lineHeight,
    lineCount: lines.length,
    widths,
    pinned,
    active:
      activeCell && activeLine >= 0
        ? { line: activeLine, column: enableRowSelectionMode ? undefined : activeCell.column + Number(hasIndex) }
        : {},
    onLinesInSight: (start, end) => onViewableItemsChanged?.({ viewableItems: cellsBetween(start, end, columnCount) }),
  })
  useImperativeHandle<ScrollViewInstance | null, ScrollViewInstance | null>(
    verticalScrollRef,
    () => scroll.vertical.ref.current,
  )

  const selectedCell = useFocusReturn(activeCell !== undefined)
  const pinnedLook = usePinnedLook(pinned, widths, scroll.horizontal.ref)
  const look = useMemo(
    () => ({
      variant,
      cellStyle,
      widths,
      pinned: pinnedLook,
      columnNames: [...(hasIndex ? [undefined] : []), ...headers.map(textOf)],
      selectedCell,
    }),
    [cellStyle, hasIndex, headers, pinnedLook, selectedCell, variant, widths],
  )
  const indexOf = (line: Line, number: number) =>
    hasIndex
      ? indexCell({ indexColumn, indexProps, headerProps, checkboxState, onChangeCheckbox }, line, number)
      : undefined

  const { keys, hasStops } = useCellKeys(widths[pinned] ?? 0)
  const isEmpty = headers.length === 0 || (lines.length === 0 && !showEmptyTableHeader)
  const drawn = verticalScrollDisabled ? { start: 0, end: lines.length } : scroll.lines
  const content = (
    <>
      {isEmpty ? (
        // The columns can be wider than the window.
        <InGrid style={room > 0 ? { width: room } : {}}>
          <EmptyMessage message={emptyMessage} />
        </InGrid>
      ) : (
        <View style={{ height: lines.length * lineHeight }}>
          {lines.slice(drawn.start, drawn.end).map((cells, place) => {
            const line = drawn.start + place
            return (
              <TableLine
                key={line}
                activeCell={line === activeLine || enableRowSelectionMode ? activeCell : undefined}
                cells={cells}
                height={lineHeight}
                index={indexOf(cells, line + 1)}
                line={line + 1}
                look={look}
                selectsRow={enableRowSelectionMode}
                textLines={cellLines}
                top={line * lineHeight}
                {...scroll.columnsOf(line)}
              />
            )
          })}
        </View>
      )}
      {footer && <InGrid style={{ maxWidth: window.width }}>{footer}</InGrid>}
    </>
  )

  // Also while some columns aren't drawn: nothing scrolls beyond what there is.
  const wholeWidth = horizontalScroll && { minWidth: sumOf(widths) }
  const grid = (
    <View
      {...keys}
      {...placeInGrid({ rowcount: lines.length + 1, colcount: columnCount })}
      aria-label={label}
      role="grid"
      style={[applyStyle(`flex-1 overflow-hidden ${size.frame}`), wholeWidth]}
    >
      {/* Above what scrolls up and down, and inside what scrolls sideways: so it moves with its columns, and only then. */}
      {!isEmpty && (
        <TableLine
          isHeader
          line={0}
          cells={headers}
          height={Math.max(lineHeight, usualHeight + (headingLines - 1) * textHeight)}
          index={indexOf([], 0)}
          look={look}
          textLines={headingLines}
          {...scroll.columnsOf(0)}
        />
      )}
      {verticalScrollDisabled && scrollEnabled !== true ? (
        <Animated.View style={style} testID={testID}>
          {content}
        </Animated.View>
      ) : (
        <Animated.ScrollView
          bounces={bounces}
          keyboardDismissMode={keyboardDismissMode}
          keyboardShouldPersistTaps="handled"
          nestedScrollEnabled={horizontalScroll}
          showsVerticalScrollIndicator={false}
          style={style}
          testID={testID}
          {...scroll.vertical}
          onScroll={(event) => {
            scroll.vertical.onScroll(event)
            onScroll?.(event)
          }}
        >
          {content}
        </Animated.ScrollView>
      )}
    </View>
  )
  if (!horizontalScroll) return grid
  return (
    <ScrollView
      horizontal
      // In a browser, the arrow keys move what has the focus.
      focusable={Platform.OS === 'web' && !hasStops}
      bounces={bounces}
      contentContainerStyle={applyStyle('min-w-full')}
      keyboardShouldPersistTaps="handled"
      scrollEnabled={scrollEnabled}
      showsHorizontalScrollIndicator={false}
      style={containerStyle}
      {...scroll.horizontal}
      onLayout={(event) => {
        scroll.horizontal.onLayout(event)
        // While another screen covers the table it has no room.
        setRoom(event.nativeEvent.layout.width || room)
      }}
      onScroll={(event) => {
        scroll.horizontal.onScroll(event)
        onHorizontalScroll?.(event)
      }}
    >
      {grid}
    </ScrollView>
  )
}

const sumOf = (widths: readonly number[]) => widths.reduce((sum, width) => sum + width, 0)

interface Widths {
  /** 0 for a column without a width of its own. It gets at least the usual one. */
  given: readonly number[]
  wanted: readonly number[]
  least: readonly number[]
  room: number
}

/** What would be left beside the table goes to the columns that want more, and then to those without a width of their own. */
function withSharedRoom({ given, wanted, least, room }: Widths) {
  const widths = given.map((width, column) => width || (least[column] ?? 0))
  const missing = widths.map((width, column) => Math.max(0, (wanted[column] ?? 0) - width))
  const left = Math.max(0, room - sumOf(widths))
  const portion = Math.min(1, left / (sumOf(missing) || 1))
  const share = (left - portion * sumOf(missing)) / given.filter((width) => !width).length
  return widths.map((width, column) => width + portion * (missing[column] ?? 0) + (given[column] ? 0 : share))
}

/** How long it takes until what edits a cell has gone. */
const CLOSING = 200

/** Once no cell is edited any more, the focus is back at the last one. */
function useFocusReturn(isEditing: boolean) {
  const selectedCell: SelectedCell = useRef(null)
  const goBack = useEffectEvent(() => giveFocus(selectedCell.current?.current))
  useEffect(() => {
    if (!isEditing) return undefined
    return () => void setTimeout(() => goBack(), CLOSING)
  }, [isEditing])
  return selectedCell
}

/** A column follows what is scrolled sideways once its own place has left the window. */
function usePinnedLook(column: number, widths: readonly number[], table: ScrolledRef) {
  const isPinned = column >= 0
  const offset = useScrollOffset(isPinned ? table : null)
  const left = leftOf(widths, Math.max(0, column))
  const style = useAnimatedStyle(() => ({ transform: [{ translateX: Math.max(0, offset.value - left) }] }))
  return useMemo(() => (isPinned ? { column, left, style } : undefined), [column, isPinned, left, style])
}

/** A grid has only rows of cells. */
const InGrid = ({ children, style }: PropsWithChildren<{ style?: ViewStyle }>) => (
  <View role="row" style={style}>
    <View role="cell">{children}</View>
  </View>
)

const EmptyMessage = ({ message }: { message: TableProps['emptyMessage'] }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  if (typeof message !== 'string') return message
  return (
    <Body role="status" style={applyStyle('p-4 text-center')}>
      {message || t('screens.report-view.no-table-data')}
    </Body>
  )
}

/** The lines of a row, which fill the table's columns one after another. */
function linesOf(row: Line, columnCount: number): readonly Line[] {
  if (row.length <= columnCount || columnCount === 0) return [row]
  return Array.from({ length: Math.ceil(row.length / columnCount) }, (_, line) =>
    row.slice(line * columnCount, (line + 1) * columnCount),
  )
}

/** The header is the first line. */
function cellsBetween(startLine: number, endLine: number, columnCount: number) {
  return Array.from({ length: Math.max(0, endLine - startLine) * columnCount }, (_, place) => {
    const index = (startLine + 1) * columnCount + place
    return { key: `#${columnCount}${index}`, index }
  })
}
