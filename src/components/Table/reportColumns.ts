import { fieldType, type ValueKind } from '@/forms/engine'

/** What the cells of a report's column are compared as. A time is one of day, or a duration. */
export type ReportColumnType = 'date' | 'number' | 'string' | 'time'

type Cells = readonly string[]

/** A table gives a long text more than the usual most only where there is room beside the other columns. */
export const LONG_TEXT = 600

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
    return { type: columnType(cells), width: Math.min(width, maxWidth) }
  })
  return [columns.map(({ type }) => type), [...(indexed ? [0] : []), ...columns.map(({ width }) => width)]]
}

const TYPES: Readonly<Partial<Record<ValueKind, ReportColumnType>>> = {
  date: 'date',
  duration: 'time',
  number: 'number',
  time: 'time',
  wholeNumber: 'number',
}

/** By the type of the form's field where that tells, as choices can be numbers, too; otherwise by the texts. */
export function columnType(cells: readonly (string | undefined)[], formItemType?: string | null): ReportColumnType {
  const type = TYPES[fieldType(formItemType)?.holds ?? 'text']
  const filled = cells.filter((cell) => cell !== '')
  if (type || filled.length === 0) return type ?? 'string'
  // Hours and years are numbers as well, and stand in the same order as such.
  if (filled.every(isNumber)) return 'number'
  if (filled.every(isClockTime)) return 'time'
  return filled.every((cell) => isDateTime(cell) || DAY.test(cell ?? '')) ? 'date' : 'string'
}

/** As most sites write it, the month perhaps as a word. */
const DAY = /^\d{1,2}[-/.]\w{2,}[-/.]\d{4}\b/

/** "9:00 AM", "16:30" or "01:02.35". */
const TIME_TEXT = /^\s*(-?)(\d+(?::\d\d)*(?:[.,]\d+)?)\s*(?:([ap])\.?\s?m\.?)?\s*$/i

const isClockTime = (text = '') => TIME_TEXT.test(text) && /:|m/i.test(text)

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
  time(cell) {
    const [, sign, digits, half] = TIME_TEXT.exec(cell) ?? []
    if (digits === undefined) return Infinity
    const [first = 0, ...parts] = digits.replace(',', '.').split(':').map(Number)
    const hours = half ? (first % 12) + (half.toLowerCase() === 'p' ? 12 : 0) : first
    const time = parts.reduce((total, part) => total * 100 + part, hours)
    return sign ? -time : time
  },
  date(cell, datePattern) {
    const [, days = '', time = ''] = /^(.*?)(\d+:.*)?$/.exec(cell) ?? []
    const parts = days.split(/[-/.,\s]+/).map(inDigits)
    if (parts[0]?.length === 4) return parts.join('') + time
    const [first = '', second = '', year = ''] = parts
    const day = datePattern.startsWith('d') ? second + first : first + second
    return year + day + (time && String(KEYS.time(time, datePattern)).padStart(6, '0'))
  },
}

const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']

/** A part of a date, always as long as others of its kind. Some sites write months as words. */
function inDigits(part: string) {
  const month = MONTHS.indexOf(part.slice(0, 3).toLowerCase()) + 1
  return part && String(month || part).padStart(2, '0')
}

export function compareCells(type: ReportColumnType, datePattern = 'dd-MM-yyyy') {
  const keyOf = (cell: string) => KEYS[type](cell, datePattern)
  return (one: string, other: string) => compareKeys(keyOf(one), keyOf(other))
}

function compareKeys(one: string | number, other: string | number) {
  if (one === other) return 0
  return one < other ? -1 : 1
}

/** In the order of one of their cells. What that is compared by is worked out once for each row. */
export function sortRows<Row extends { readonly cells: Cells }>(
  rows: readonly Row[],
  isAscending: boolean,
  type: ReportColumnType,
  column: number,
  datePattern = 'dd-MM-yyyy',
) {
  const direction = isAscending ? 1 : -1
  return rows
    .map((row) => ({ row, key: KEYS[type](row.cells[column] ?? '', datePattern) }))
    .toSorted((one, other) => direction * compareKeys(one.key, other.key))
    .map(({ row }) => row)
}
