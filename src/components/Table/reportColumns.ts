/** What the cells of a report's column hold, as far as their texts tell. */
export type ReportColumnType = 'date' | 'number' | 'string'

type Cells = readonly string[]

interface ReportTable {
  headers: readonly string[]
  /** A short row ends before the last columns. */
  rows: readonly Cells[]
  minWidth?: number
  maxWidth?: number
  /** Of one letter. */
  charWidth?: number
  headerPadding?: number
  /** Rows after these have no say. */
  arrayLimit?: number
  /** The table has an index column, which keeps its usual width. */
  indexed?: boolean
}

/** The type and the width of every column. */
export function getTypesAndWidths({
  headers,
  rows,
  minWidth = 50,
  maxWidth = 250,
  charWidth = 10,
  headerPadding = 10,
  arrayLimit = 5000,
  indexed = true,
}: Partial<ReportTable>): [ReportColumnType[], number[]] {
  if (!headers || !rows) return [[], []]
  const sample = rows.slice(0, arrayLimit)
  const columns = headers.map((header, column) => {
    const cells = sample.map((row) => row[column]).filter((cell) => cell !== '')
    const longest = cells.reduce((length, cell = '') => Math.max(length, cell.length), 0)
    const width = Math.max(longest * charWidth, header.length * charWidth + headerPadding, minWidth)
    return { type: typeOf(cells), width: Math.min(width, maxWidth) }
  })
  return [columns.map(({ type }) => type), [...(indexed ? [0] : []), ...columns.map(({ width }) => width)]]
}

function typeOf(cells: readonly (string | undefined)[]): ReportColumnType {
  if (cells.length === 0) return 'string'
  if (cells.every(isDateTime)) return 'date'
  return cells.every(isNumber) ? 'number' : 'string'
}

const NUMBER = /^\s*([+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?)?\s*$/i

/** White space alone counts as 0. */
const isNumber = (text: string | undefined) => text !== undefined && NUMBER.test(text)

const isBetween = (min: number, max: number) => (digits: string | undefined) =>
  digits === undefined || (Number(digits) >= min && Number(digits) <= max)
const isMonth = isBetween(1, 12)
const isSixtieth = isBetween(0, 59)

const isLeap = (year: number) => new Date(Date.UTC(year, 1, 29)).getUTCMonth() === 1

/** ISO 8601, with or without the marks between the parts. */
const DATES: readonly (readonly [RegExp, isReal: (parts: readonly (string | undefined)[]) => boolean])[] = [
  [
    /^(\d{4})(?:(-?)(\d\d)(?:\2(\d\d))?)?$/,
    ([, year, , month, day]) =>
      isMonth(month) && isBetween(1, new Date(Date.UTC(Number(year), Number(month), 0)).getUTCDate())(day),
  ],
  [/^(\d{4})-?(\d{3})$/, ([, year, day]) => isBetween(1, isLeap(Number(year)) ? 366 : 365)(day)],
  [/^(\d{4})(-?)W(\d\d)(?:\2([1-7]))?$/, ([, year, , week]) => isBetween(1, weeksIn(Number(year)))(week)],
]

/** A year that starts or ends on a Thursday has a week more than others. */
function weeksIn(year: number) {
  const isThursday = (month: number, day: number) => new Date(Date.UTC(year, month, day)).getUTCDay() === 4
  return isThursday(0, 1) || isThursday(11, 31) ? 53 : 52
}

const TIME = /^(\d\d)(?:(:?)(\d\d)(?:\2(\d\d)(?:[.,](\d+))?)?)?(?:Z|[+-]\d\d(?::?[0-5]\d)?)?$/

function isTime(text: string) {
  const [, hours, , ...rest] = TIME.exec(text) ?? []
  if (hours === undefined) return false
  const [minutes, seconds] = rest
  if (Number(hours) === 24) return rest.every((part) => !Number(part ?? 0))
  return Number(hours) < 24 && isSixtieth(minutes) && isSixtieth(seconds)
}

function isDate(text: string) {
  return DATES.some(([pattern, isReal]) => {
    const parts = pattern.exec(text)
    return parts !== null && isReal(parts)
  })
}

function isDateTime(text: string | undefined) {
  if (text === undefined) return false
  const [date = '', time, ...others] = text.split('T')
  if (time !== undefined) return others.length === 0 && isDate(date) && isTime(time)
  return isDate(text) || isTime(text)
}

/** What two cells of a type are compared by. */
const KEYS: Readonly<Record<ReportColumnType, (cell: string, datePattern: string) => string | number>> = {
  string: (cell) => cell,
  // What is no number stands after all that are.
  number: (cell) => (isNumber(cell) ? Number(cell) : Infinity),
  date(cell, datePattern) {
    const parts = cell.split(/[-/.,\s]+/).map(inDigits)
    if (parts[0]?.length === 4) return parts.join('')
    const [first = '', second = '', year = '', ...time] = parts
    const day = datePattern.startsWith('d') ? second + first : first + second
    return year + day + time.join('')
  },
}

const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']

/** A part of a date, always as long as others of its kind. Some sites write months as words. */
function inDigits(part: string) {
  const month = MONTHS.indexOf(part.slice(0, 3).toLowerCase()) + 1
  return part && String(month || part).padStart(2, '0')
}

/** In the order of one of their cells. What that is compared by is worked out once for each row. */
export function sortRows<Row extends { readonly cells: Cells }>(
  rows: readonly Row[],
  isAscending: boolean,
  type: ReportColumnType,
  column: number,
  datePattern = 'dd-MM-yyyy',
) {
  return rows
    .map((row) => ({ row, key: KEYS[type](row.cells[column] ?? '', datePattern) }))
    .toSorted((one, other) => {
      if (one.key === other.key) return 0
      return one.key < other.key === isAscending ? -1 : 1
    })
    .map(({ row }) => row)
}
