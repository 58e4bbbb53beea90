import { readCell, type Rows } from './cells.ts'
import { addDays, readMoment } from './dates.ts'
import type { Field } from './fields.ts'
import { Moment } from './times.ts'
import type { Value } from './values.ts'

/** Where a formula reads. */
export interface Scope {
  readonly times: Times
  /** To a formula about the past, the day of the newest entry: what an old entry tells doesn't change with the time. */
  readonly today: Date
  readonly isRow: boolean
  readonly read: (field: Field) => Value
  /** One for each row that there are values in; null for what has only one value. */
  readonly rowsOf: (reads: RowReads) => readonly Scope[] | null
  /** What is the same in all rows is worked out in the first one only. */
  readonly once: (key: object, work: () => Value) => Value
}

/** What a part of a formula reads row by row. */
export interface RowReads {
  readonly fields: readonly Field[]
  /** Whether it asks for the entry's times. */
  readonly times: boolean
}

/** Of the entry. */
export interface Times {
  readonly start: Moment
  readonly finish: Moment
}

/** Entries tell the clock time of their finish on the day of their start, over midnight, too. */
export const startAndFinish = (start: Moment, finish: Moment): Times => ({
  start,
  finish: finish < start ? new Moment(addDays(finish, 1)) : finish,
})

/** Reads the entry that is being calculated. */
export function entryScope(fields: readonly Field[], rows: Rows, times: Times): Scope {
  const shared = { times, today: new Date(), once: memory() }
  const lengths = tableLengthsOf(fields, rows)
  const scopes: Scope[] = []
  const at = (row: number) => (scopes[row] ??= rowScope(rows, row, { ...shared, rowsOf }))
  const rowsOf: Scope['rowsOf'] = (reads) => {
    const tables = reads.fields.filter(({ table }) => table !== null)
    if (tables.length === 0) return null
    const length = Math.max(...tables.map(({ table }) => lengths.get(table) ?? 0))
    return Array.from({ length }, (_, row) => at(row))
  }
  return { ...rowScope(rows, 0, { ...shared, rowsOf }), isRow: false }
}

/** All tables of a form share the rows, and each is as long as its last cell says, empty or not. */
function tableLengthsOf(fields: readonly Field[], rows: Rows) {
  const columns = fields.filter(({ table }) => table !== null)
  const lengths = new Map<number | null, number>()
  for (const [index, row] of Object.entries(rows)) {
    for (const { name, table } of columns) {
      if (name in row) lengths.set(table, Math.max(lengths.get(table) ?? 0, Number(index) + 1))
    }
  }
  return lengths
}

/** Reads a person's entries up to one of them, the oldest first. To a formula each is a row with times of its own. */
export function historyScope(entries: readonly Rows[], times: Times): Scope {
  const shared = { today: new Date(times.start), once: memory() }
  const rowsOf: Scope['rowsOf'] = ({ fields, times: readsTimes }) => {
    if (fields.some(({ table }) => table !== null)) return tableRows
    return fields.length > 0 || readsTimes ? firstRows : null
  }
  const rowsByEntry = entries.map((rows) => {
    const parts = { ...shared, times: timesIn(rows), rowsOf }
    return Object.keys(rows).map((row) => rowScope(rows, Number(row), parts))
  })
  const firstRows = rowsByEntry.flatMap(([first]) => first ?? [])
  const tableRows = rowsByEntry.flat()
  return { ...rowScope({}, 0, { ...shared, times, rowsOf }), isRow: false }
}

const rowScope = (
  rows: Rows,
  row: number,
  { times, today, once, rowsOf }: Pick<Scope, 'times' | 'today' | 'once' | 'rowsOf'>,
): Scope => {
  const rowFor = ({ table }: Field) => rows[table === null ? 0 : row]
  return {
    times,
    today,
    isRow: true,
    read(field) {
      const { decidedBy } = field
      return readCell(field, rowFor(field), field.name, decidedBy && rowFor(decidedBy)?.[decidedBy.name])
    },
    rowsOf,
    once,
  }
}

/** By the clock of the people who made the entry. */
export const timesIn = ({ 0: row = {} }: Rows) =>
  startAndFinish(
    readMoment(row['_datetimestring_'] ?? '', row['_starttimestring_'] ?? ''),
    readMoment(row['_finishdatetimestring_'] ?? '', row['_finishtimestring_'] ?? ''),
  )

/** The same of an open entry, to the second. Where it is read, the moment itself may be on another day. */
export function asWritten(rows: Rows, start: Moment, finish: Moment): Times {
  const moved = Number(timesIn(rows).start) - new Date(start).setSeconds(0, 0) || 0
  return startAndFinish(new Moment(Number(start) + moved), new Moment(Number(finish) + moved))
}

function memory(): Scope['once'] {
  const results = new Map<object, () => Value>()
  return (key, work) => {
    const result = results.get(key) ?? attempt(work)
    results.set(key, result)
    return result()
  }
}

/** What fails once fails again, without another try. */
function attempt(work: () => Value): () => Value {
  try {
    const value = work()
    return () => value
  } catch (error) {
    return () => {
      throw error
    }
  }
}
