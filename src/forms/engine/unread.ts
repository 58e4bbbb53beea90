import type { EventJSON } from '@/api'

import { DATE_FORMAT_STRING, hasText, unreadColumn, unreadRow } from './entryFormat'
import type { EventRecord, EventValues } from './Event'
import type { Form } from './Form'
import { isFilledByItself } from './FormItemTypes'
import type { FormTable } from './Section'
import { isEmpty, isList, valueUnder } from './values'

/** What an entry holds that the app can't show or read, so that whoever corrects it deletes nothing of it. */

type Rows = EventJSON['value']['rows']
type Texts = Record<string, string>

/** The server adds some texts to the first row, and the entry's times are written anew with each save. */
const isAddedByItself = (name: string) => name === 'entered-by-user' || /^_[a-z]+_$/.test(name)

export function withUnread(event: EventRecord, rows: Rows, form: Form): EventRecord {
  const { unread, unreadRows, cells } = findFormer(rows, form)
  Object.assign(unread, unreadFields(event.values, rows, form))
  return {
    ...event,
    values: { ...event.values, ...unreadCells(event.values, rows, form), ...cells },
    ...(Object.keys(unread).length > 0 && { unread }),
    ...(Object.keys(unreadRows).length > 0 && { unreadRows }),
  }
}

function unreadFields(values: EventValues, { 0: first }: Rows, { formFields, unshownFields }: Form) {
  const unreadNames = formFields
    .filter(
      ({ name, formItemType, isTable }) =>
        !isTable && !isFilledByItself(formItemType) && valueUnder(values, name) === null,
    )
    .map(({ name }) => name)
  const texts = [...unshownFields, ...unreadNames]
    .flatMap((name) => [name, `${name}${DATE_FORMAT_STRING}`])
    .map((name) => [name, valueUnder(first, name)] as const)
  return Object.fromEntries(texts.filter(([, text]) => text))
}

/** Of the tables, by `unreadColumn`. */
function unreadCells(values: EventValues, rows: Rows, { formFields, tableColumns }: Form): EventValues {
  const calculated = new Set(
    formFields.filter(({ formItemType }) => isFilledByItself(formItemType)).map(({ name }) => name),
  )
  const columns = tableColumns
    .flat()
    .filter((name) => !calculated.has(name))
    .map((name) => {
      const read = valueUnder(values, name)
      const texts = Array.from({ length: rowCountOf(rows) }, (_, row) => {
        const text = valueUnder(rows[row], name)
        return hasText(text) && (!isList(read) || isEmpty(read[row])) ? text : ''
      })
      return [unreadColumn(name), texts] as const
    })
  return Object.fromEntries(columns.filter(([, texts]) => texts.some(Boolean)))
}

/**
 * What stands under names that the form doesn't have: its fields were renamed, or taken away. In a table it has to follow its
 * row. Where nobody can tell which table's row that is, it keeps its place.
 */
function findFormer(rows: Rows, form: Form) {
  const unread: Texts = {}
  const unreadRows: Record<string, Texts> = {}
  const rowsOfTables = new Map<FormTable, Texts[]>()
  // In the same order each time: a row is known by its text.
  for (const [name, texts] of [...formerTexts(rows, form)].toSorted(([one], [other]) => (one < other ? -1 : 1))) {
    const places = [...texts.keys()]
    const [table, another] = form.tables.filter((candidate) => places.every((row) => isFilledAt(candidate, rows[row])))
    for (const [row, text] of texts) {
      if (places.length === 1 && row === 0) unread[name] = text
      else if (!table || another) (unreadRows[row] ??= {})[name] = text
      else {
        const known = rowsOfTables.get(table) ?? Array.from({ length: rowCountOf(rows) }, () => ({}))
        rowsOfTables.set(table, known)
        Object.assign(known[row] ?? {}, { [name]: text })
      }
    }
  }
  const cells = [...rowsOfTables].map(([table, known]) => [
    unreadRow(table),
    known.map((texts) => (Object.keys(texts).length > 0 ? JSON.stringify(texts) : '')),
  ])
  return { unread, unreadRows, cells: Object.fromEntries(cells) }
}

/** By name and row. */
function formerTexts(rows: Rows, { names, columnNames }: Form) {
  const found = new Map<string, Map<number, string>>()
  for (const [row, cells] of Object.entries(rows)) {
    const known = row === '0' ? names : columnNames
    for (const [name, text] of Object.entries(cells)) {
      const field = name.endsWith(DATE_FORMAT_STRING) ? name.slice(0, -DATE_FORMAT_STRING.length) : name
      if (!hasText(text) || known.has(field) || isAddedByItself(name)) continue
      found.set(name, (found.get(name) ?? new Map<number, string>()).set(Number(row), text))
    }
  }
  return found
}

const isFilledAt = ({ fields }: FormTable, row: Rows[string] | undefined) =>
  fields.some(({ name, isCalculated }) => !isCalculated && hasText(valueUnder(row, name)))

const rowCountOf = (rows: Rows) => Math.max(...Object.keys(rows).map(Number)) + 1
