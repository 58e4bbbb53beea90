/*
 * Sorts field types into the categories that report filters go by. A type's name leads to the kind
 * of value it holds, and that kind to its category.
 */
import { numbered } from '@/api'

import { fieldType, type ValueKind } from './FormItemTypes'

/** What reports can ask of a field: their filters depend on it. */
export const FormItemCategory = numbered(
  'UNKNOWN',
  'REFERENCE',
  'INTEGER',
  'OPTION',
  'REAL',
  'CALCULATIONS',
  'CHARACTER',
  'HISTORICAL_CALCULATION',
  'FILE',
  'VIDEO',
  'NAME_ID',
  'DATE',
  'TIME',
  'BODY_DIAGRAMS',
  'OSICS_DIAGRAMS',
)

/**
 * Keyed by every `ValueKind`, so a new kind won't compile until it has a category here.
 */
const CATEGORIES: Readonly<Record<ValueKind, number>> = {
  text: FormItemCategory.CHARACTER,
  number: FormItemCategory.REAL,
  wholeNumber: FormItemCategory.INTEGER,
  duration: FormItemCategory.REAL,
  date: FormItemCategory.DATE,
  time: FormItemCategory.TIME,
  choice: FormItemCategory.OPTION,
  choices: FormItemCategory.CHARACTER,
  record: FormItemCategory.REFERENCE,
  person: FormItemCategory.NAME_ID,
  people: FormItemCategory.NAME_ID,
  file: FormItemCategory.CHARACTER,
  files: FormItemCategory.UNKNOWN,
  image: FormItemCategory.CHARACTER,
  video: FormItemCategory.CHARACTER,
  signature: FormItemCategory.CHARACTER,
  areas: FormItemCategory.OPTION,
  osicsInjuries: FormItemCategory.CHARACTER,
  osiicsInjuries: FormItemCategory.UNKNOWN,
}

export function formItemTypeCategory(type: string) {
  // The server compares a time that was entered as the text that it is.
  if (type === 'Time') return FormItemCategory.CHARACTER
  // "Linked Option" holds a `choice` and gives OPTION. "Linked Time" still gives TIME, as only the
  // exact name "Time" is caught above. A name without a row ends as UNKNOWN.
  const kind = fieldType(type)?.holds
  return kind ? CATEGORIES[kind] : FormItemCategory.UNKNOWN
}
