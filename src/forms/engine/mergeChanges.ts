import type { EventValue, FormValues } from './Event'
import type { Form } from './Form'
import { isEmpty, isList } from './values'

/** Several people can change an entry at the same time. */

/** By form key. */
type Values = Readonly<Partial<FormValues>>
type Row = readonly (EventValue | Date)[]
type Rows = readonly Row[]

interface Versions<Version> {
  /** As it was before anybody changed it. */
  before: Version
  /** What has been here since then, the newest last. What was sent and never answered counts, too. */
  here: readonly Version[]
  /** As the server has it now. */
  there: Version
  /** Whether the newest version here was made after the server's. That decides where both have changed the same. */
  isNewer: boolean
}

/**
 * What the newest version here has to take over so that nobody's changes are lost: values that only somebody else has
 * changed, and rows that they have added. What is `calculated` here is nobody's change, and follows from the rest.
 */
export function mergeChanges(
  { formFields, tables }: Pick<Form, 'formFields' | 'tables'>,
  versions: Versions<Values>,
  calculated: readonly string[] = [],
) {
  const { before, here, there, isNewer } = versions
  const newest = here.at(-1) ?? before
  const taken: Record<string, EventValue | Date> = {}
  const merge = (keys: readonly string[], rowsIn: (keys: readonly string[], values: Values) => Rows) => {
    const of = (values: Values) => rowsIn(keys, values)
    const isCalculated = keys.map((key) => calculated.includes(key))
    return mergeRows({ before: of(before), here: here.map(of), there: of(there), isNewer }, isCalculated)
  }
  const plainKeys = formFields
    .filter(({ isTable, isEmbedded }) => !isTable && !isEmbedded)
    .map(({ safeName }) => safeName)
  for (const key of ['__startTime', '__finishTime', ...plainKeys]) {
    const value = merge([key], plainRow)[0]?.[0] ?? null
    if (!isSame(value, newest[key])) taken[key] = value
  }
  for (const { fields, unreadKeys } of tables) {
    const keys = [...fields.map(({ safeName }) => safeName), ...unreadKeys]
    const rows = merge(keys, filledRows)
    if (isSame(rows, filledRows(keys, newest))) continue
    for (const [column, key] of keys.entries()) {
      const held = newest[key] ?? there[key]
      if (!isList(held)) continue
      const length = Math.max(rows.length, held.length)
      taken[key] = Array.from({ length }, (_, row) => asCell(rows[row]?.[column]))
    }
  }
  return taken
}

const plainRow = (keys: readonly string[], values: Values): Rows => [keys.map((key) => values[key] ?? null)]

/** Tables may end in rows that nobody has filled in. */
function filledRows(keys: readonly string[], values: Values): Rows {
  const columns = keys.map((key) => {
    const cells = values[key]
    return isList(cells) ? cells : []
  })
  const rows = Array.from({ length: Math.max(0, ...columns.map(({ length }) => length)) }, (_, row) =>
    columns.map((cells) => cells[row] ?? ''),
  )
  return rows.slice(0, rows.findLastIndex((row) => !row.every(isEmpty)) + 1)
}

function mergeRows({ before, here, there, isNewer }: Versions<Rows>, isCalculated: readonly boolean[]): Rows {
  const newest = here.at(-1) ?? before
  const count = before.length
  if ([there, ...here].some(({ length }) => length < count)) {
    // A row is gone, so nobody can tell which of the others is which.
    if (here.every((rows) => isSame(rows, before))) return there
    return isNewer || [before, ...here].some((rows) => isSame(there, rows)) ? newest : there
  }
  const merged = before.map((row, index) =>
    row.map((cell, column) => {
      const [own, others] = [newest[index]?.[column] ?? null, there[index]?.[column] ?? null]
      if (isCalculated[column]) return own
      const versions = here.map((rows) => rows[index]?.[column])
      if (versions.every((version) => isSame(version, cell))) return others
      // What was sent from here is nobody else's change, however late it has arrived.
      return isNewer || [cell, ...versions].some((version) => isSame(others, version)) ? own : others
    }),
  )
  const ownRows = here.flatMap((rows) => rows.slice(count))
  const addedThere = there.slice(count).filter((row) => !ownRows.some((own) => isSame(own, row)))
  return [...merged, ...addedThere, ...newest.slice(count)]
}

const asCell = (value: EventValue | Date | undefined): EventValue => (value instanceof Date ? null : (value ?? ''))

/** A number may have been typed, or read. */
function isSame(one: unknown, other: unknown): boolean {
  if (isList(one) && isList(other))
    return one.length === other.length && one.every((part, index) => isSame(part, other[index]))
  if (isEmpty(one) || isEmpty(other)) return isEmpty(one) && isEmpty(other)
  return textOf(one) === textOf(other)
}

const textOf = (value: unknown) => (value instanceof Date ? String(value.getTime()) : String(value))
