import { type ReportData, readList, readNumber, readRecord, readText, type ReportSettings } from '@/api'
import { getTypesAndWidths, LONG_TEXT } from '@/components'
import { Fetched, observeFields } from '@/state'

import { DEFAULT_LIMIT_MOBILE } from './reportSettings'

/** A row with the record behind it. */
export interface ReportRow {
  id: number | null
  cells: readonly string[]
}

export interface ReportPage {
  /** The names of the columns. */
  columns: readonly string[]
  rows: readonly ReportRow[]
  /** Of the whole report; 0 when the server hasn't counted them, which is up to the settings of the report. */
  totalRowCount: number
}

/** An answer without a table is none: it would look like a report without rows. */
export function readReportPage(value: unknown): ReportPage {
  const { indexToName, rows, ids, totalRowCount } = readRecord<ReportData>(value)
  if (!Array.isArray(rows)) throw new Error('The server gave no table')
  const recordIds = readList(ids)
  return {
    // The keys are the places of the columns, and records list such keys in their order.
    columns: Object.values(readRecord(indexToName)).map((name) => readText(name) ?? ''),
    rows: rows.flatMap((row, index) =>
      Array.isArray(row) ? [{ id: readNumber(recordIds[index]), cells: row.map((cell) => readText(cell) ?? '') }] : [],
    ),
    totalRowCount: readNumber(totalRowCount) ?? 0,
  }
}

/** A report as the server worked it out: with its first page, and with the others once somebody wants them. */
export class RunReport {
  readonly columns: readonly string[]
  rows: readonly ReportRow[]
  /** Of the columns, the index column's first. They grow with the pages, and never shrink under somebody's eyes. */
  widths: readonly number[]
  totalRowCount: number
  private readonly nextPage = new Fetched<ReportPage>('[REPORTS]')
  private pageCount = 1
  private isAtEnd: boolean
  private readonly fetchPage: (page: number) => Promise<ReportPage>

  constructor({ columns, rows, totalRowCount }: ReportPage, fetchPage: (page: number) => Promise<ReportPage>) {
    this.columns = columns
    this.rows = rows
    this.widths = widthsOf(columns, rows)
    this.totalRowCount = totalRowCount
    this.isAtEnd = rows.length < DEFAULT_LIMIT_MOBILE
    this.fetchPage = fetchPage
    observeFields(this, { except: ['columns', 'nextPage', 'fetchPage'] })
  }

  /** Nothing of the report is missing, so that it can be sorted here. */
  get isComplete() {
    return this.totalRowCount > 0 ? this.rows.length >= this.totalRowCount : this.isAtEnd
  }

  get isFetchingPage() {
    return this.nextPage.isRunning
  }

  /** Why the next page could not be fetched, if so. It is then asked for again. */
  get pageFailure() {
    return this.nextPage.failure
  }

  /** How many rows have been asked for; more than there are once the end is reached. */
  get requestedRowCount() {
    return this.isAtEnd ? Infinity : this.pageCount * DEFAULT_LIMIT_MOBILE
  }

  /** One page at a time. It never rejects. */
  async fetchNextPage() {
    if (this.isAtEnd) return
    await this.nextPage.fetchOnce(
      () => this.fetchPage(this.pageCount),
      (page) => this.addPage(page),
    )
  }

  /**
   * Fetches as much as there was of an older run, so that whoever read that finds the place again, and all of it if
   * that was complete. Rejects when a page can't be had.
   */
  async catchUpWith({ rows, isComplete }: RunReport) {
    const wanted = isComplete ? Infinity : rows.length
    while (!this.isAtEnd && !this.isComplete && this.rows.length < wanted) {
      await this.fetchNextPage()
      if (this.pageFailure) throw this.pageFailure
    }
  }

  private addPage({ rows, totalRowCount }: ReportPage) {
    const repeated = repeatedRows(this.rows, rows, totalRowCount - this.totalRowCount)
    this.pageCount++
    this.isAtEnd = rows.length < DEFAULT_LIMIT_MOBILE
    this.totalRowCount = totalRowCount
    this.rows = [...this.rows, ...rows.slice(repeated)]
    const widths = widthsOf(this.columns, rows)
    this.widths = this.widths.map((width, column) => Math.max(width, widths[column] ?? 0))
  }
}

/** Room for the arrow beside the text of a header. */
const HEADER_PADDING = 50

const widthsOf = (headers: readonly string[], rows: readonly ReportRow[]) =>
  getTypesAndWidths({
    headers,
    rows: rows.map(({ cells }) => cells),
    headerPadding: HEADER_PADDING,
    maxWidth: LONG_TEXT,
  })[1]

/**
 * An entry that arrives between two pages pushes the last rows of one page into the next. Ids don't tell which: an entry
 * with a table has many rows under one.
 */
function repeatedRows(held: readonly ReportRow[], next: readonly ReportRow[], arrivals: number) {
  for (let count = Math.min(arrivals, held.length, next.length); count > 0; count--) {
    if (held.slice(-count).every((row, index) => isSameRow(row, next[index]))) return count
  }
  return 0
}

const isSameRow = (one: ReportRow, other: ReportRow | undefined) =>
  one.id === other?.id &&
  one.cells.length === other.cells.length &&
  one.cells.every((cell, column) => cell === other.cells[column])

/** What the server is sent with each run: it stores the settings and runs what it has stored. */
export const settingsForRun = (settings: ReportSettings, people: number[], page: number): ReportSettings => ({
  ...settings,
  id: -1,
  reportName: '',
  saved: false,
  selectedUserIds: people,
  properties: { ...settings.properties, limit: String(DEFAULT_LIMIT_MOBILE), page: String(page) },
})
