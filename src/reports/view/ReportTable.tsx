/*
 * Draws an OpenReport on the screen: its rows as a table, a message or a retry where there are
 * none, and a cover while somebody waits. The components keep no copy of the report; they observe
 * the OpenReport and send presses, scrolling and retries back to it. Its rows become table lines
 * through one list of column indexes, which headers, cells and widths share, so what is on screen
 * always lines up.
 */
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { type ScrollViewInstance, View } from 'react-native'

import { FormType, type PerformanceStandardRule } from '@/api'
import { announce, Body, Busy, FailedFetch, Icon, Table, type TableCellRecord, type ViewableItems } from '@/components'
import { getPerformanceStandardColor } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { unreachable, useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { formTypeOf } from '../reportSettings'
import type { ReportRow, RunReport } from '../RunReport'
import { columnOrder } from './columnOrder'
import type { OpenReport } from './OpenReport'
import { useRecordOpener } from './useRecordOpener'

interface ReportTableProps {
  open: OpenReport
  /**
   * Takes failures that leave the table in place, such as a header pressed while offline.
   */
  tellFailure: (failure: unknown) => void
}

/** The rows of the report, and in their place why there are none. */
export const ReportTable = observer(({ open, tellFailure }: ReportTableProps) => {
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const { report, failure, isAwaited } = open
  if (!open.isValid) return <Message>{t('screens.report-view.invalid-parameters')}</Message>
  // Rows win over everything below: after a failed run, or offline, the last good ones stay
  // readable.
  if (report?.rows.length) return <Grid open={open} report={report} tellFailure={tellFailure} />
  // LoadingCover shows the waiting under the same condition.
  if (isAwaited) return null
  // Comes before the failure, because a retry while offline would return without running anything.
  if (!report && isOfflineMode) return <Message>{t('screens.report-list.must-be-online-to-view')}</Message>
  if (failure) {
    return (
      <FailedFetch
        failure={failure}
        title={t('screens.report-view.error-fetching-report')}
        onTryAgain={() => void open.refresh()}
      />
    )
  }
  // A report without rows gets the message; before any run has brought a report, this renders
  // nothing.
  return report && <Message>{t('screens.report-view.no-table-data')}</Message>
})

export const Message = ({ children }: { children: string }) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-1 items-center justify-center p-4')}>
      <Body role="status" style={applyStyle('text-center')}>
        {children}
      </Body>
    </View>
  )
}

const Grid = observer(({ open, report, tellFailure }: ReportTableProps & { report: RunReport }) => {
  const { t } = useTranslation()
  const { rows, rules, settings, sorting } = open
  // A page that fails leaves the rows above it alone, so its retry sits in the footer and fetches
  // just that page.
  const { columns, pageFailure, widths } = report
  const rowCount = Math.max(report.totalRowCount, rows.length)
  // Holds indexes into columns in the order of display: with [2, 0], the first column on screen is
  // columns[2].
  const order = useMemo(() => (settings ? columnOrder(columns, settings) : []), [columns, settings])
  const headers = useHeaders({ open, columns, order, tellFailure })
  const onSaved = useCallback(() => void open.refresh(), [open])
  const openRecord = useRecordOpener({
    formType: settings ? formTypeOf(settings) : FormType.EVENT,
    onSaved,
    tellFailure,
  })
  // New rules or another order make a new line maker with nothing remembered, so every row is
  // coloured afresh. Sorting a complete report changes none of these, and its lines are reused.
  const lineOf = useMemo(() => lineMaker({ columns, order, rules, openRecord }), [columns, openRecord, order, rules])
  const lines = useMemo(() => rows.map(lineOf), [lineOf, rows])

  // The rows of each run, which a change of the filters begins. Those of its later pages come silently.
  const sayRows = useEffectEvent(() => announce(t('screens.report-view.row-count', { count: rowCount })))
  useEffect(() => sayRows(), [report])

  // Other rows, or the same ones in another order, begin at the top. Those that are only fetched again stay in place.
  const scrollRef = useRef<ScrollViewInstance>(null)
  // The fields of sorting are listed, not the object: each run that is taken sets a new object,
  // and depending on it would throw the reader back to the top after every refresh.
  useEffect(
    () => scrollRef.current?.scrollTo({ y: 0, animated: false }),
    [settings, sorting?.ascending, sorting?.column],
  )

  const showRows = ({ viewableItems }: ViewableItems) => {
    // The index column counts, and the header is the first line.
    const last = viewableItems.at(-1)
    if (last) open.showRows(Math.floor(last.index / (columns.length + 1)))
  }

  // A place on screen, not in columns. Without such a column the inner search gives -1, which
  // order never holds, so the result is -1 too and nothing is pinned.
  const about = order.indexOf(columns.indexOf('About'))
  return (
    <Table
      horizontalScroll
      aria-label={open.name ?? t('screens.report-view.report')}
      bounces={false}
      footer={
        pageFailure ? <FailedFetch failure={pageFailure} onTryAgain={() => void report.fetchNextPage()} /> : undefined
      }
      headers={headers}
      indexColumn="numbered"
      pinnedColumn={about < 0 ? undefined : about}
      rows={lines}
      testID={t('screens.report-view.report')}
      verticalScrollRef={scrollRef}
      widthArr={[0, ...order.map((column) => widths[column + 1] ?? 0)]}
      onViewableItemsChanged={showRows}
    />
  )
})

interface HeaderParts extends ReportTableProps {
  columns: readonly string[]
  /** Of the columns that are shown. */
  order: readonly number[]
}

/** A press on a header sorts by its column. */
function useHeaders({ open, columns, order, tellFailure }: HeaderParts) {
  const offline = useOffline()
  const { getColor } = useTheme()
  const { t } = useTranslation()
  const { sorting } = open
  const direction = t(sorting?.ascending ? 'screens.report-view.ascending' : 'screens.report-view.descending')
  return useMemo(
    () =>
      order.map((column): TableCellRecord => {
        const value = columns[column] ?? ''
        // Without a sorting this compares with undefined, so no header is marked and the direction
        // text goes unused.
        const isSorted = column === sorting?.column
        return {
          value,
          isSelectedHeader: isSorted,
          'aria-label': isSorted ? `${value}, ${direction}` : value,
          rightIcon: (
            <Icon
              color={getColor(isSorted ? 'text-grayscale-50' : 'text-grayscale-500')}
              name={isSorted && sorting?.ascending ? 'menu-up' : 'menu-down'}
              size={22}
            />
          ),
          // sortBy does nothing while offline, so the press is answered here. It gets the index
          // within the report, not the place on screen. The first press on a column sorts
          // descending, the next ascending.
          onPress: () => (offline.isOfflineMode ? tellFailure(unreachable(offline)) : void open.sortBy(column)),
        }
      }),
    [columns, direction, getColor, offline, open, order, sorting, tellFailure],
  )
}

interface LineParts {
  columns: readonly string[]
  order: readonly number[]
  /**
   * Keyed by column name; a column without an entry passes undefined as its rule.
   */
  rules: Readonly<Record<string, PerformanceStandardRule>>
  openRecord: (id: number | null) => Promise<void>
}

/** A row's cells are made once, however often the report is sorted. */
function lineMaker({ columns, order, rules, openRecord }: LineParts) {
  // Keyed by the row object itself, so rows of a run that is gone can be collected together with
  // their lines.
  const lines = new WeakMap<ReportRow, readonly TableCellRecord[]>()
  return (row: ReportRow) => {
    const known = lines.get(row)
    if (known) return known
    const onPress = () => void openRecord(row.id)
    const line = order.map((column): TableCellRecord => {
      const text = row.cells[column] ?? ''
      // Judged by the text as the server sent it, before inOneLine changes it for display.
      const statusColor = getPerformanceStandardColor({
        performanceStandardRule: rules[columns[column] ?? ''],
        value: text,
      })
      // "Wet floor. <br/>Loose cable." is shown as "Wet floor | Loose cable."
      return { value: inOneLine(text), statusColor, onPress }
    })
    lines.set(row, line)
    return line
  }
}

/** The server writes a list as sentences with a line each. */
const inOneLine = (text: string) => text.replaceAll(/\. <br\s*\/?>/g, ' | ')

/** Covers the report while somebody waits for another run. */
export const LoadingCover = observer(({ open, onGiveUp }: { open: OpenReport; onGiveUp: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // A renewal behind a report that is already shown doesn't count as awaited, so the reader isn't
  // interrupted; with no report yet, it does.
  if (!open.isAwaited) return null
  return (
    <View style={applyStyle('absolute inset-0 z-50 items-center justify-center bg-accent-900')}>
      <Busy text={t('screens.report-view.loading-report')} onGiveUp={onGiveUp} />
    </View>
  )
})
