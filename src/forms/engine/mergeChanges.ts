import { compareStructural } from 'mobx'

import { mergeLists } from '@/state'

import type { EventValue } from './Event'
import type { Form } from './Form'
import { type ListFormat, listFormatOf } from './listFormats'
import { missingIn, textOf } from './mergeRows'
import { type Columns, mergeTables, rowsOf, type Values } from './mergeTables'
import { isEmpty, isList } from './values'

/** Several people can change an entry at the same time. */
interface Versions {
  /** As it was before anybody changed it. */
  before: Values
  /** What has been here since then, the newest last. What was sent and never answered counts, too. */
  here: readonly Values[]
  /** As the server has it now. */
  there: Values
  /** Whether the newest version here was made after the server's. That decides where both have changed the same. */
  isNewer: boolean
}

/**
 * What the newest version here has to take over so that nobody's changes are lost. What is calculated is nobody's change:
 * it has to follow from the result.
 */
export function mergeChanges({ formFields, tables }: Pick<Form, 'formFields' | 'tables'>, versions: Versions) {
  const { before, here, there, isNewer } = versions
  const newest = here.at(-1) ?? before
  const plainKeys = formFields
    .filter(({ isTable, isEmbedded, isCalculated }) => !isTable && !isEmbedded && !isCalculated)
    .map(({ safeName }) => safeName)
  const keys = ['__startTime', '__finishTime', ...plainKeys]
  const allColumns = tables.map(({ fields, unreadKeys }): Columns => {
    const keysOf = (isCalculated: boolean) =>
      fields.filter((field) => field.isCalculated === isCalculated).map(({ safeName }) => safeName)
    return { entered: [...keysOf(false), ...unreadKeys], calculated: keysOf(true) }
  })

  /** How much of another version isn't in this one. */
  const missing = (version: Values, other: Values) =>
    allColumns.reduce(
      (sum, columns) => sum + missingIn(rowsOf(columns, version), rowsOf(columns, other)),
      keys.filter((key) => !isSame(version[key], other[key])).length,
    )
  // What was sent from here is nobody else's change, even if the answer never came.
  const sent = here.slice(0, -1)
  const isFromHere = (key: string) => sent.some((version) => isSame(version[key], there[key]))
  // What the server has tells how much has arrived; what it lacks tells less, as it may have been deleted since.
  const [base = before] = [before, ...sent].toSorted(
    (one, other) => missing(one, there) - missing(other, there) || missing(there, one) - missing(there, other),
  )

  const formats = new Map(formFields.map((field) => [field.safeName, listFormatOf(field)]))
  const merge = <Value>(key: string, former: Value, own: Value, others: Value, known: readonly Value[] = [former]) => {
    const format = formats.get(key)
    const merged = format && mergeTexts(format, known, own, others)
    if (merged !== undefined) return merged
    if (isSame(others, former)) return own
    return isSame(own, former) || !isNewer ? others : own
  }
  const taken: Record<string, EventValue | Date> = {}
  for (const key of keys) {
    const known = [before, ...sent].map((version) => version[key])
    const value = merge(key, isFromHere(key) ? there[key] : base[key], newest[key], there[key], known)
    if (!isSame(value, newest[key])) taken[key] = value ?? null
  }
  return Object.assign(taken, mergeTables(allColumns, { base, sent, own: newest, others: there }, merge))
}

/**
 * Files, choices and areas of the body stand in one text: what counts is which of them each has added or removed. What a
 * known version has told the server is nobody else's change. Nothing where a value is no text, or where only one can count.
 */
function mergeTexts(
  { read, write, isProse = false }: ListFormat,
  versions: readonly unknown[],
  own: unknown,
  others: unknown,
) {
  const texts = [own, others, ...versions].map((value) => (isEmpty(value) ? '' : value))
  if (!texts.every((text) => typeof text === 'string')) return undefined
  const [ownText = '', othersText = '', ...knownTexts] = texts
  // The same line can stand in a note twice, so one that only one of them has changed is taken as it is.
  if (knownTexts.includes(othersText)) return ownText
  if (knownTexts.every((text) => text === ownText)) return othersText
  const [ownItems = [], othersItems = [], ...known] = texts.map(read)
  const isKnown = (item: string) => {
    const isIn = (items: readonly string[]) => items.includes(item)
    return isIn(othersItems) ? known.some(isIn) : known.every(isIn)
  }
  const before = [...new Set(known.flat())].filter(isKnown)
  if (isProse && before.some((item) => !ownItems.includes(item) && !othersItems.includes(item))) return undefined
  const merged = mergeLists({ before, own: ownItems, others: othersItems })
  // Each text stays as it is, to the letter, while nothing comes into it.
  return [ownText, othersText].find((text) => compareStructural(read(text), merged)) ?? write(merged)
}

function isSame(one: unknown, other: unknown): boolean {
  if (isList(one) && isList(other)) {
    return one.length === other.length && one.every((part, index) => isSame(part, other[index]))
  }
  return isEmpty(one) || isEmpty(other) ? isEmpty(one) && isEmpty(other) : textOf(one) === textOf(other)
}
