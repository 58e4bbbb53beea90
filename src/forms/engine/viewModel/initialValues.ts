import { fillNewColumns } from '../athleteRowCount'
import { isUnreadColumn } from '../entryFormat'
import { getMiddayUnix } from '../entryTimes'
import { escapedName } from '../escapedName'
import type { EventRecord, EventValue, FormValues } from '../Event'
import type { Field } from '../Field'
import type { Form } from '../Form'
import { HISTORICAL_CALCULATION_FIELD_TYPES } from '../FormItemTypes'
import { formItemTypeProperties } from '../FormItemTypesUtil'
import type { WholeTable } from '../Section'
import { isEmpty, isList } from '../values'
import { columnsOf } from './columnsOf'
import { getEmbeddedReportValue } from './embeddedReportValue'
import { formatNumber } from '../formatNumber'

/** The entry that a form opens with, and the earlier ones that a new entry starts from. */
export interface OpenedEntry {
  readonly selectedForm: Form
  readonly openedEvent: EventRecord
  readonly isNewEvent: boolean
  readonly isStored: boolean
  readonly params: {
    readonly isGroupEntry: boolean
    readonly userIds: readonly number[] | null
    readonly dateFormat?: string | undefined
  }
  readonly initialLastEvent: EventRecord | null
  /** Of a group's athletes, as far as they have one. */
  readonly initialLastMultipleEvents: readonly (EventRecord | null)[] | null
}

type AthletesLastEvents = readonly (EventRecord | null | undefined)[]

export interface FieldStart {
  field: Field
  /** The row of a table. */
  index?: number
  /** Another entry to start from. */
  lastEvent?: EventRecord | null | undefined
}

/** What every field of the form holds before the user touches it. */
export function initialValuesOf(viewModel: OpenedEntry): FormValues {
  const { selectedForm, openedEvent, params } = viewModel
  const rowCounts = new Map(
    selectedForm.tables.flatMap(({ fields }) => fields.map((field) => [field, rowsAtStart(fields[0])])),
  )
  const lastEvents = (params.userIds ?? []).map((userId) =>
    viewModel.initialLastMultipleEvents?.find((event) => event?.userId === userId),
  )
  const values: Record<string, EventValue> = {}
  for (const field of selectedForm.formFields) {
    const value = startOf(viewModel, field, rowCounts.get(field) ?? 0)
    values[field.safeName] = params.isGroupEntry ? startOfAthletes(viewModel, field, value, lastEvents) : value
  }
  for (const [name, texts] of Object.entries(openedEvent.values)) {
    if (isUnreadColumn(name)) values[escapedName(name)] = texts
  }
  // In a group each athlete has rows of their own.
  if (viewModel.isStored && params.isGroupEntry) {
    Object.assign(
      values,
      fillNewColumns(selectedForm.tables, values, ({ name }) => !isList(openedEvent.values[name])),
    )
  } else if (viewModel.isStored) closeGaps(selectedForm.tables, values, openedEvent)
  for (const { safeName, isEmbeddedReport, embeddedReportData } of selectedForm.formFields) {
    if (isEmbeddedReport && embeddedReportData) {
      values[safeName] = getEmbeddedReportValue(embeddedReportData, params.dateFormat) ?? null
    }
  }
  return { __startTime: openedEvent.startTime, __finishTime: openedEvent.finishTime, ...values }
}

/** Whether a new entry takes the field's value from the person's previous one. */
export const startsFromLastEntry = ({ defaultsToLastKnownValue, formItemType }: Field) =>
  defaultsToLastKnownValue || HISTORICAL_CALCULATION_FIELD_TYPES.includes(formItemType)

export function initialFieldValue(viewModel: OpenedEntry, { field, index, lastEvent }: FieldStart): EventValue {
  const { isNewEvent, isStored, openedEvent, params } = viewModel
  const { name, formItemType = '', properties, isTable } = field
  const last = isNewEvent && startsFromLastEntry(field) ? (lastEvent ?? viewModel.initialLastEvent) : null
  const lastValue = rowOf(last?.values[name], index)
  // In a group the coach may never see it, and it would stand at the same place for everybody.
  const isUnopened = params.isGroupEntry && !isStored && formItemType === 'Slider'
  const ownValue = isUnopened ? '' : openedEvent.values[name]
  const value = isEmpty(lastValue) ? ownValue : lastValue
  // Nobody has touched it yet: a number keeps the decimals that its field doesn't show, and an empty date isn't today.
  if (isStored) return value ?? null

  const format = properties['numeric-format']
  if (formItemTypeProperties(formItemType).isNumber && typeof format === 'string') return formatNumber(value, format)
  if (isNewEvent && formItemType === 'Entered On' && !isTable) return Date.now()
  if (!value && formItemType === 'Date' && properties['date-default'] === 'Today') return getMiddayUnix()
  return value ?? null
}

function startOf(viewModel: OpenedEntry, field: Field, rowCount: number): EventValue {
  const { openedEvent, initialLastEvent, isNewEvent, params } = viewModel
  if (field.isTable && !isList(openedEvent.values[field.name])) {
    if (params.isGroupEntry) return [initialFieldValue(viewModel, { field })]
    return Array.from({ length: rowCount }, (_, index) => initialFieldValue(viewModel, { field, index }))
  }
  // What was left empty last time stays empty, whatever the field's default.
  if (!field.isTable && field.defaultsToLastKnownValue && isNewEvent && initialLastEvent) {
    return initialLastEvent.values[field.name] ?? null
  }
  return initialFieldValue(viewModel, { field })
}

/** One value for each athlete of a group entry; of a table, the athlete's list of rows. */
function startOfAthletes(viewModel: OpenedEntry, field: Field, value: EventValue, lastEvents: AthletesLastEvents) {
  if (isList(value) && !field.isTable) return value
  const isPerAthlete = isList(value) && value.every(isList)
  return lastEvents.map((lastEvent, index): EventValue => {
    const own = isPerAthlete ? (value[index] ?? null) : value
    if (!lastEvent || !viewModel.isNewEvent || !field.defaultsToLastKnownValue) return own
    if (!field.isTable) return initialFieldValue(viewModel, { field, lastEvent })
    const lastRows = lastEvent.values[field.name]
    return isList(lastRows) ? lastRows : own
  })
}

function rowsAtStart(firstColumn: Field | undefined) {
  return Number(firstColumn?.properties['table-rows']) || 0
}

/**
 * All tables of an entry share its rows: what one holds in a row can belong to what another one holds there. So a row goes
 * only when it is empty in all of them, also in what the app can't show. Below its last filled row a table keeps empty ones,
 * up to as many as a new entry has: some forms let nobody add any.
 */
function closeGaps(
  tables: readonly WholeTable[],
  values: Record<string, EventValue>,
  { unreadRows = {} }: EventRecord,
) {
  const columnsIn = ({ fields, unreadKeys }: WholeTable) =>
    columnsOf([...fields.map(({ safeName }) => safeName), ...unreadKeys], values)
  const unreadKeys = Object.keys(values).filter(isUnreadColumn)
  const allColumns = [...tables.flatMap(columnsIn), ...columnsOf(unreadKeys, values)]
  const rowCount = Math.max(0, ...allColumns.map(({ cells }) => cells.length))
  // What belongs to no table keeps its place.
  const lastFixed = Math.max(-1, ...Object.keys(unreadRows).map(Number))
  const filledRows = Array.from({ length: rowCount }, (_, row) => row).filter(
    (row) => row <= lastFixed || allColumns.some(({ cells }) => !isEmpty(cells[row])),
  )
  for (const { key, cells } of allColumns) values[key] = filledRows.map((row) => cells[row] ?? '')
  for (const table of tables) {
    const columns = columnsIn(table)
    const filled = columns.map(({ cells }) => cells.findLastIndex((cell) => !isEmpty(cell)) + 1)
    const length = Math.max(rowsAtStart(table.fields[0]), ...filled)
    for (const { key, cells } of columns) values[key] = Array.from({ length }, (_, row) => cells[row] ?? '')
  }
}

/** Cells are edited as text. */
function rowOf(value: EventValue | undefined, index: number | undefined) {
  if (index === undefined || !isList(value)) return value
  const cell = value[index]
  return typeof cell === 'number' ? String(cell) : cell
}
