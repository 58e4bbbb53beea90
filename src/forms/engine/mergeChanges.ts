import { compareStructural } from 'mobx'

import { mergeLists } from '@/state'

import { isUnreadRow } from './entryFormat'
import type { EventValue } from './Event'
import type { Form } from './Form'
import { CELLS, type ListFormat, listFormatOf } from './listFormats'
import { missingIn, textOf } from './mergeRows'
import { type Columns, mergeTables, rowsOf, type TableVersions, type Values } from './mergeTables'
import { isEmpty, isList } from './values'

/** Several people can change an entry at the same time. */
interface Versions {
  /** As it was before anybody changed it. */
  before: Values
  /** What has been here since then, the newest last. What was sent and never answered counts, too. */
  here: readonly Values[]
  /** As the server has it now. */
  there: Values
  /** How many of those here were typed after the server's: without it, the newest alone. Where both differ, the newer counts. */
  newerCount?: number
}

/**
 * What the newest version here has to take over so that nobody's changes are lost. What is calculated is nobody's change:
 * it has to follow from the result.
 *
 * Nobody knows whether what was sent without an answer has arrived, so it is merged first, and what was typed since then
 * over that. What others have entered in place of a value that was sent is newer than that, in either case. Where they seem
 * to have left a value as it was, they may also have changed it back: what was sent counts, as it would be lost for good.
 */
export function mergeChanges(form: Pick<Form, 'formFields' | 'tables'>, versions: Versions) {
  const { before, here, there, newerCount = 1 } = versions
  const parts = partsOf(form)
  const known = [before, ...here.slice(0, -1)]
  const arrived = findArrived(parts, known, there)
  let taken: Record<string, EventValue | Date> = {}
  let others = there
  for (const [index, own] of here.entries()) {
    if (index < arrived) continue
    const [isNewer, isSent] = [index >= here.length - newerCount, index < here.length - 1]
    taken = takeOver(parts, { former: known[index] ?? before, own, others, isNewer, isSent })
    others = { ...own, ...taken }
  }
  return taken
}

/** What people enter, by form key. */
function partsOf({ formFields, tables }: Pick<Form, 'formFields' | 'tables'>) {
  const plainKeys = formFields
    .filter(({ isTable, isEmbedded, isCalculated }) => !isTable && !isEmbedded && !isCalculated)
    .map(({ safeName }) => safeName)
  const allColumns = tables.map(({ fields, unreadKeys }): Columns => {
    const keysOf = (isCalculated: boolean) =>
      fields.filter((field) => field.isCalculated === isCalculated).map(({ safeName }) => safeName)
    return { entered: [...keysOf(false), ...unreadKeys], calculated: keysOf(true) }
  })
  const unreadRows = tables.flatMap(({ unreadKeys }) => unreadKeys.filter(isUnreadRow))
  const formats = new Map([
    ...formFields.map((field) => [field.safeName, listFormatOf(field)] as const),
    ...unreadRows.map((key) => [key, CELLS] as const),
  ])
  return { keys: ['__startTime', '__finishTime', ...plainKeys], allColumns, formats }
}

type Parts = ReturnType<typeof partsOf>

/** The place of the version that the server has got last, as far as that can be told. */
function findArrived({ keys, allColumns }: Parts, known: readonly Values[], there: Values) {
  /** How much of another version isn't in this one. */
  const missing = (version: Values, other: Values) =>
    allColumns.reduce(
      (sum, columns) => sum + missingIn(rowsOf(columns, version), rowsOf(columns, other)),
      keys.filter((key) => !isSame(version[key], other[key])).length,
    )
  // What the server has tells how much has arrived; what it lacks tells less, as it may have been deleted since.
  const [nearest] = known.toSorted(
    (one, other) => missing(one, there) - missing(other, there) || missing(there, one) - missing(there, other),
  )
  return known.findIndex((version) => version === nearest)
}

interface TwoVersions extends TableVersions {
  isNewer: boolean
}

/** What the own version has to take over of another one. */
function takeOver({ keys, allColumns, formats }: Parts, { isNewer, ...versions }: TwoVersions) {
  const { former, own, others } = versions
  const merge = <Value>(key: string, formerValue: Value, ownValue: Value, othersValue: Value) => {
    if (isSame(othersValue, formerValue)) return ownValue
    if (isSame(ownValue, formerValue)) return othersValue
    const format = formats.get(key)
    const merged = format && mergeTexts(format, formerValue, ownValue, othersValue)
    return merged ?? (isNewer ? ownValue : othersValue)
  }
  const fields = keys.flatMap((key) => {
    const value = merge(key, former[key], own[key], others[key])
    return isSame(value, own[key]) ? [] : [[key, value ?? null]]
  })
  return Object.assign(Object.fromEntries(fields), mergeTables(allColumns, versions, merge))
}

/**
 * Files, choices and areas of the body stand in one text: what counts is which of them each has added or removed. Nothing
 * where a value is no text, or where only one can count.
 */
function mergeTexts({ read, write, isProse = false }: ListFormat, ...values: readonly unknown[]) {
  const texts = values.map((value) => (isEmpty(value) ? '' : value))
  if (!texts.every((text) => typeof text === 'string')) return undefined
  const [before = [], own = [], others = []] = texts.map(read)
  if (isProse && before.some((item) => !own.includes(item) && !others.includes(item))) return undefined
  const merged = mergeLists({ before, own, others })
  // Each text stays as it is, to the letter, while nothing comes into it.
  return texts.slice(1).find((text) => compareStructural(read(text), merged)) ?? write(merged)
}

function isSame(one: unknown, other: unknown): boolean {
  if (isList(one) && isList(other)) {
    return one.length === other.length && one.every((part, index) => isSame(part, other[index]))
  }
  return isEmpty(one) || isEmpty(other) ? isEmpty(one) && isEmpty(other) : textOf(one) === textOf(other)
}
