import type { TableCellData } from '@/components'
import {
  convertFieldToKey,
  createTranslatorFunction,
  type EmbeddedEventValue,
  escapedName,
  type EventValue,
  type Field,
  isEmpty,
  isList,
  UPLOAD_FIELD_TYPES,
  withKeysOfTheirOwn,
} from '@/forms/engine'
import { embeddedEventProperties, fieldValue2TextConverter, getPerformanceStandardColor } from '@/forms/entry'
import { columnMark } from '@/forms/tables'
import { formatDate, type I18n } from '@/i18n'

import type { RecordCell, ShownRecord } from '../recordLines'

/** A line of a record, of which so many are shown. */
interface Place {
  line: number
  lineCount: number
}

export interface EventColumn {
  header: TableCellData
  /** How many lines a record has here. */
  heightOf: (record: EmbeddedEventValue) => number
  cellOf: (record: EmbeddedEventValue, place: Place) => RecordCell
}

interface ColumnTexts {
  i18n: I18n
  /** Of the entries' own dates; the site's. */
  dateFormat?: string | undefined
  /** Empty for somebody who isn't known. */
  nameOf: (userId: number) => string
}

/** The columns in which a field shows the entries that it links. */
export function columnsOf(field: Field, { i18n, dateFormat, nameOf }: ColumnTexts): readonly EventColumn[] {
  const { t } = i18n
  const { showDateColumn, showAboutColumn, showByColumn, formName, formFields = [] } = embeddedEventProperties(field)
  const translate = createTranslatorFunction(i18n)
  const translatable = withKeysOfTheirOwn(formFields.map(({ name }) => name))
  const noteOf = (count: number) => `(${t('components.embedded-event.more-rows', { count })})`
  const unknown = t('components.embedded-event.optional-col.unknown')
  const columns = [
    showDateColumn &&
      ownColumn(t('components.embedded-event.optional-col.date'), ({ eventDate }) =>
        formatDate(eventDate ?? NaN, dateFormat),
      ),
    showAboutColumn &&
      ownColumn(t('components.embedded-event.optional-col.about'), ({ userId }) => nameOf(userId ?? -1) || unknown),
    showByColumn &&
      ownColumn(t('components.embedded-event.optional-col.by'), ({ enteredByName }) => enteredByName || unknown),
    ...formFields.map((linkedField) => {
      const { name, formItemType } = linkedField
      const key = translatable.has(name) ? convertFieldToKey(formName, name) : ''
      const header = { value: translate({ key, default: name }), identifier: columnMark(formItemType) }
      return fieldColumn(linkedField, header, field.performanceStandardRules[name], noteOf)
    }),
  ]
  return columns.filter((column) => column !== false)
}

/** A longer record shows so many lines until it is expanded. */
const SHORT = 4

const heightOf = (record: EmbeddedEventValue, columns: readonly EventColumn[]) =>
  Math.max(1, ...columns.map((column) => column.heightOf(record)))

/** Whether there is more of the record than shows at first. */
export const isCollapsible = (record: EmbeddedEventValue, columns: readonly EventColumn[]) =>
  heightOf(record, columns) > SHORT

export function shownEvent(
  record: EmbeddedEventValue,
  columns: readonly EventColumn[],
  isExpanded = false,
): ShownRecord {
  const height = heightOf(record, columns)
  const lineCount = isExpanded ? height : Math.min(height, SHORT)
  return {
    id: record.eventId,
    lines: Array.from({ length: lineCount }, (_, line) =>
      columns.map((column) => column.cellOf(record, { line, lineCount })),
    ),
  }
}

/** What a record has once stands in its first line. */
const ownColumn = (header: string, textOf: (record: EmbeddedEventValue) => string): EventColumn => ({
  header,
  heightOf: () => 1,
  cellOf: (record, { line }) => ({ value: line === 0 ? textOf(record) : '' }),
})

type LinkedField = NonNullable<NonNullable<Field['embeddedFormSchema']>['formFields']>[number]

const NOTE_STYLE = { fontStyle: 'italic', opacity: 0.5 } as const

/** A table of the record has a line for each row; where they don't all show, the last one says how many are left. */
function fieldColumn(
  { name, formItemType, properties, isTable }: LinkedField,
  header: TableCellData,
  performanceStandardRule: Field['performanceStandardRules'][string] | undefined,
  noteOf: (hiddenCount: number) => string,
): EventColumn {
  const show = (value: EventValue | undefined) => {
    if (isEmpty(value)) return { value: '' }
    return {
      value: fieldValue2TextConverter({ value, formItemType, properties }),
      statusColor: getPerformanceStandardColor({ formItemType, performanceStandardRule, value, isTable }),
      leftIcon: UPLOAD_FIELD_TYPES.includes(formItemType) ? ('paperclip' as const) : undefined,
    }
  }
  const rowsOf = ({ values }: EmbeddedEventValue) => {
    const value = values[escapedName(name)]
    if (!isList(value)) return undefined
    return value.slice(0, value.findLastIndex((row) => row !== '' && row !== undefined) + 1)
  }
  return {
    header,
    heightOf: (record) => rowsOf(record)?.length ?? 1,
    cellOf(record, { line, lineCount }) {
      const rows = rowsOf(record)
      if (!rows) return show(line === 0 ? record.values[escapedName(name)] : '')
      const isCut = line === lineCount - 1 && rows.length > lineCount
      return isCut ? { value: noteOf(rows.length - line), textStyle: NOTE_STYLE } : show(rows[line])
    },
  }
}
