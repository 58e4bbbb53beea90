import type { Field } from './Field'
import { fieldType, type ValueKind } from './FormItemTypes'
import { formItemTypeProperties } from './FormItemTypesUtil'
import { readRows, writeRows } from './rowsValue'

/** How the text of a field holds several things. */
export interface ListFormat {
  read: (text: string) => readonly string[]
  write: (items: readonly string[]) => string
  /** Where both have rewritten the same, only one of them can count. */
  isProse?: boolean
}

/** A file is an id and a name, with a "|" between them and behind each pair but the last. */
export const readFilePairs = (text: string): string[] => text.match(/[^|]+\|[^|]+/g) ?? []

const write = (items: readonly string[]) => items.join('|')
const TEXTS: ListFormat = { read: (text) => text.split('|').filter(Boolean), write }
const ROWS: ListFormat = { read: readRows, write: writeRows }
const LINES: ListFormat = {
  read: (text) => (text ? text.split('\n') : []),
  write: (lines) => lines.join('\n'),
  isProse: true,
}

/** What a table's row has under names that the form doesn't know (`unreadRow`). */
export const CELLS: ListFormat = {
  read: (text) => (text ? Object.entries(JSON.parse(text)).map((cell) => JSON.stringify(cell)) : []),
  write: (cells) => (cells.length > 0 ? JSON.stringify(Object.fromEntries(cells.map((cell) => JSON.parse(cell)))) : ''),
}

const FORMATS: Partial<Record<ValueKind, ListFormat>> = {
  choices: TEXTS,
  people: TEXTS,
  files: { read: readFilePairs, write },
  areas: ROWS,
  osicsInjuries: ROWS,
  osiicsInjuries: ROWS,
}

/** Nothing for a field that takes only one. */
export function listFormatOf({
  formItemType,
  isTable,
  properties,
}: Pick<Field, 'formItemType' | 'isTable' | 'properties'>) {
  // Several people write their notes into one field, each below the others'.
  if (formItemType === 'Paragraph Text' && !isTable) return LINES
  const kind = fieldType(formItemType)?.holds
  const maximum =
    kind === 'files'
      ? Number(properties['max-files-count'])
      : maxItems(properties['maxiumumn-number-items'], formItemType)
  return kind && maximum !== 1 ? FORMATS[kind] : undefined
}

/** Of areas and injuries. The number may be followed by a word: "2 areas". */
export function maxItems(text: string | null | undefined, formItemType: string | undefined) {
  const maximum = Number.parseInt(text ?? '', 10)
  if (!Number.isNaN(maximum)) return maximum
  const { isBodyAreaField, isOSICSField } = formItemTypeProperties(formItemType)
  if (isBodyAreaField) return 1
  return isOSICSField ? 3 : Number.NaN
}
