import { format, isValid } from 'date-fns'

import type { EventJSON } from '@/api'

import { FULL_DATE_TIME_FORMAT, FULL_DATE_TIME_MS_FORMAT, parseTime, sameClockHere } from './entryTimes'
import type { Event, EventRecord, EventValue, EventValues, FieldValue } from './Event'
import { readEventFields, timesAsStored, writeEventFields } from './eventFields'
import {
  coalesceInvalidOptionToNullForFunc,
  getJSONToModelConvertorForType,
  getModelToJSONConvertorForType,
  isDateField,
  isOption,
} from './FormItemTypesUtil'
import { rememberLast } from './rememberLast'
import { isFilled, isList, valueUnder } from './values'

/** Entries as the app holds them and as the server exchanges them. */

/** What an entry's format depends on. */
export interface EntryField {
  readonly name: string
  readonly formItemType?: string | undefined
  readonly options?: readonly string[] | null | undefined
  readonly isTable?: boolean | undefined
  readonly properties?: Readonly<Record<string, string | null>> | null | undefined
}

/** Fields that share their rows. */
interface EntryTable {
  readonly fields: readonly { readonly name: string }[]
}

type Rows = EventJSON['value']['rows']
type Row = Rows[string]

export const DATE_FORMAT_STRING = '_dateformatstring_'

const UNREAD = '_unread_'
const UNREAD_ROW = '_unreadrow_'

/**
 * Where the values of an entry have what the cells of a column hold that the app can't show or read. It is a column of
 * its own, because rows come and go while the form is open: each text stays with its row.
 */
export const unreadColumn = (name: string) => `${name}${UNREAD}`

/** The same for what stands in a table's rows under names that the form doesn't know: one text has all that a row has. */
export const unreadRow = ({ fields: [first] }: EntryTable) => `${first?.name}${UNREAD_ROW}`

/** Also of a form key. */
export const isUnreadRow = (name: string) => name.endsWith(UNREAD_ROW)
export const isUnreadColumn = (name: string) => name.endsWith(UNREAD) || isUnreadRow(name)

export function toKLJSON(
  {
    event,
    formFields,
    tables,
  }: { event: EventRecord; formFields: readonly EntryField[]; tables?: readonly EntryTable[] | null },
  { updateEnteredOnTime = false, purgeEmptyRows = true } = {},
): EventJSON {
  const typed = asTyped(event, formFields)
  const first: Row = {}
  const rows: Rows = { 0: first }
  for (const field of formFields) {
    for (const [index, cells] of cellsOf(field, valueUnder(typed.values, field.name)).entries()) {
      Object.assign((rows[index] ??= {}), cells)
    }
  }
  addTexts(first, event.unread)
  for (const [index, texts] of Object.entries(event.unreadRows ?? {})) addTexts((rows[index] ??= {}), texts)
  addUnreadCells(rows, event.values, tables ?? [])
  if (purgeEmptyRows && tables) removeEmptyRows(rows, tables)
  return { type: 'event', value: writeEventFields(event, typed, rows, { updateEnteredOnTime }) }
}

/**
 * An entry can wait on a device that flies to another time zone. Gives a copy that notes by which clocks it was typed:
 * `asTyped` reads that.
 */
export function typedHere(event: Event, formFields: readonly EntryField[]) {
  if (event.minutesBehindUTC !== undefined) return event
  const minutesBehindUTC = event.startTime.getTimezoneOffset()
  const dates = dateFieldsOf(event, formFields).flatMap(({ name }) => [valueUnder(event.values, name)].flat(2))
  const others = [event.finishTime, ...dates]
    .map((time) => [Number(time), new Date(Number(time)).getTimezoneOffset()] as const)
    .filter(([time, minutes]) => time && minutes !== minutesBehindUTC)
  return event.with({ minutesBehindUTC, otherMinutesBehindUTC: Object.fromEntries(others) })
}

/** The entry with times at which clocks here show the days and times that were typed. */
export function asTyped(event: EventRecord, formFields: readonly EntryField[]): EventRecord {
  const { minutesBehindUTC, otherMinutesBehindUTC, startTime, finishTime, values } = event
  // The version before noted nothing of dates beyond a change of the clocks.
  const isFromHere = !otherMinutesBehindUTC && minutesBehindUTC === startTime.getTimezoneOffset()
  if (minutesBehindUTC === undefined || isFromHere) return event
  const typed = (time: number) => sameClockHere(time, otherMinutesBehindUTC?.[time] ?? minutesBehindUTC)
  const moveDate = (value: EventValue | undefined): EventValue => {
    if (isList(value)) return value.map(moveDate)
    if (!Number(value)) return value ?? null
    const moved = Number(typed(Number(value)))
    // A text that was sent is recognised by its values as they were.
    return typeof value === 'number' ? moved : String(moved)
  }
  const dates = dateFieldsOf(event, formFields).map(({ name }) => [name, moveDate(valueUnder(values, name))])
  return {
    ...event,
    ...(!timesAsStored(event) && { startTime: typed(Number(startTime)), finishTime: typed(Number(finishTime)) }),
    values: { ...values, ...Object.fromEntries(dates) },
  }
}

const dateFieldsOf = ({ values }: EventRecord, formFields: readonly EntryField[]) =>
  formFields.filter(({ formItemType = '', name }) => isDateField(formItemType) && Object.hasOwn(values, name))

/** What a field writes into each row, one after the other. Most fields of an entry are as they were a change before. */
const cellsOf = rememberLast((field: EntryField, value: EventValue | undefined): readonly Row[] => {
  if (!field.isTable) return [written(field, value)]
  if (isList(value)) return value.map((cell) => written(field, cell, ''))
  if (value) console.warn(`Table field ${field.name} was never set up - ignoring its data`)
  return []
})

/** The members of a row that hold a value: a date has two. */
function written(
  { name, formItemType = '' }: EntryField,
  value: EventValue | undefined,
  missing: '' | null = null,
): Row {
  if (formItemType === 'Entered On') {
    return isFilled(value) ? makeDateKLDateFormat(name, value, FULL_DATE_TIME_MS_FORMAT) : {}
  }
  if (isDateField(formItemType) && isFilled(value) && !Number.isNaN(Number(value))) {
    return makeDateKLDateFormat(name, value, FULL_DATE_TIME_FORMAT)
  }
  // Linked records are no value of the entry.
  const own = typeof value === 'object' ? null : value
  return { [name]: getModelToJSONConvertorForType(formItemType)(own) ?? missing }
}

function makeDateKLDateFormat(name: string, milliseconds: string | number, pattern: string): Row {
  const time = new Date(Number(milliseconds))
  return {
    [name]: String(milliseconds),
    ...(isValid(time) && { [`${name}${DATE_FORMAT_STRING}`]: format(time, pattern) }),
  }
}

/** What was entered in their place counts. */
function addTexts(row: Row, texts: Row = {}) {
  for (const [name, text] of Object.entries(texts)) row[name] ||= text
}

function addUnreadCells(rows: Rows, values: EventValues, tables: readonly EntryTable[]) {
  for (const [name, texts] of Object.entries(values)) {
    if (!isUnreadColumn(name) || !isList(texts)) continue
    const isWholeRow = isUnreadRow(name)
    const table = isWholeRow && tables.find((candidate) => unreadRow(candidate) === name)
    for (const [index, text] of texts.entries()) {
      // Whoever empties a row means all of it.
      if (!isFilled(text) || (table && isEmptyRow(table, rows[index]))) continue
      const cells = isWholeRow ? JSON.parse(String(text)) : { [name.slice(0, -UNREAD.length)]: String(text) }
      addTexts((rows[index] ??= {}), cells)
    }
  }
}

export const hasText = (text: string | null | undefined): text is string => Boolean(text) && text !== 'null'

const isEmptyRow = ({ fields }: EntryTable, row: Row | undefined) =>
  !fields.some(({ name }) => hasText(valueUnder(row, name)))

/** A row of a table goes when none of the table's fields has a value in it. */
function removeEmptyRows(rows: Rows, tables: readonly EntryTable[]) {
  for (const [index, row] of Object.entries(rows)) {
    for (const { fields } of tables) {
      if (!isEmptyRow({ fields }, row)) continue
      for (const { name } of fields) {
        delete row[name]
        delete row[`${name}${DATE_FORMAT_STRING}`]
      }
    }
    if (Object.keys(row).length === 0) delete rows[index]
  }
}

/** Nothing for an entry without rows. */
export function toValues({
  json,
  formFields,
}: {
  json: EventJSON | null | undefined
  formFields: readonly EntryField[]
}): EventRecord | null {
  const rows = json?.value.rows
  if (!rows) return null
  // Rows without a value aren't sent, so the last one tells how many there are.
  const rowCount = Math.max(...Object.keys(rows).map(Number)) + 1
  const values = formFields.map((field) => {
    const read = cellReader(field)
    const value = field.isTable
      ? Array.from({ length: rowCount }, (_, index) => tableCell(read(rows[index])))
      : read(rows[0])
    return [field.name, value] as const
  })
  return { ...readEventFields(json.value), values: Object.fromEntries(values) }
}

function tableCell(value: FieldValue) {
  return value === 0 ? '0' : (value ?? '')
}

function cellReader({ name, formItemType = '', options, properties }: EntryField) {
  const convert = convertorFor(formItemType, options, properties?.['equation-aggregate'])
  return (row: Row | undefined): FieldValue => {
    const stored = valueUnder(row, name)
    if (!row || !stored) return null
    const value = (isDateField(formItemType) ? getDateFromRowData(name, row) : null) ?? convert(stored)
    return Number.isNaN(value) ? null : value
  }
}

/** What answers these questions, whatever options they have. */
export const FIXED_OPTIONS: Readonly<Record<string, readonly string[]>> = {
  'True / False': ['True', 'False'],
  'Yes / No': ['Yes', 'No'],
}

function convertorFor(type: string, options: EntryField['options'], aggregate: string | null | undefined) {
  const convert = getJSONToModelConvertorForType(type)
  if (!isOption(type) || !options?.length) return convert
  return coalesceInvalidOptionToNullForFunc(convert, FIXED_OPTIONS[type] ?? options, aggregate)
}

/** The milliseconds of a date. Its text counts before its number, so that it shows the same day in every time zone. */
function getDateFromRowData(name: string, row: Row) {
  const text = row[`${name}${DATE_FORMAT_STRING}`]
  if (text) {
    const time = parseTime(text, FULL_DATE_TIME_MS_FORMAT) ?? parseTime(text, FULL_DATE_TIME_FORMAT)
    if (time) return time.getTime()
    console.warn(`Date [ ${text} ] cannot be parsed as: ${FULL_DATE_TIME_FORMAT}`)
  }
  const milliseconds = Number(row[name] ?? Number.NaN)
  return isValid(new Date(milliseconds)) ? milliseconds : null
}

/** A column of a database's record, as a form holds it. */
export function columnOfRecord(name: string, row: Row) {
  const isDate = Boolean(row[`${name}${DATE_FORMAT_STRING}`])
  return (isDate ? getDateFromRowData(name, row)?.toString() : undefined) ?? row[name] ?? null
}
