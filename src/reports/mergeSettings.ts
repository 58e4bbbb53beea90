import { compareStructural } from 'mobx'

import { isRecord, readList, type ReportSettings } from '@/api'
import { mergeUnnamed } from '@/state'

interface Versions<Value> {
  /** As it was before anybody changed it. */
  before: Value
  own: Value
  others: Value
}

/** Nobody wants a part of them, and a report without people is about everybody. */
const WHOLE = new Set(['dateSelection', 'selectedUserIds', 'sortBy'])

/**
 * A saved report that two people have changed, each in a copy of their own. Columns, filters and options count one by one.
 * Where both have changed the same, the own change counts.
 */
export function mergeSettings({ before, own, others }: Versions<ReportSettings>): ReportSettings {
  // An option that a report doesn't name is off.
  const off = Object.fromEntries(Object.entries(own.properties).filter(([, value]) => value === 'false'))
  const withOptions = (settings: ReportSettings) => ({ ...settings, properties: { ...off, ...settings.properties } })
  const known = withOptions(others)
  return { ...known, ...mergeMembers({ before: withOptions(before), own, others: known }) }
}

type Members = Readonly<Record<string, unknown>>

/** Those that are changed here, with what others have made of them. */
function mergeMembers({ before, own, others }: Versions<Members>): Members {
  const changed = Object.keys(own).filter((name) => !compareStructural(own[name], before[name]))
  return Object.fromEntries(
    changed.map((name) => [
      name,
      WHOLE.has(name) ? own[name] : merge({ before: before[name], own: own[name], others: others[name] }),
    ]),
  )
}

function merge({ before, own, others }: Versions<unknown>): unknown {
  if (!isRecord(own) || !isRecord(others)) return own
  if (Array.isArray(own)) {
    return mergeItems({ before: readList(before), own: readList(own), others: readList(others) })
  }
  return { ...others, ...mergeMembers({ before: isRecord(before) ? before : {}, own, others }) }
}

function mergeItems({ before, own, others }: Versions<readonly unknown[]>) {
  const known = new Map([...others, ...before, ...own].map((item) => [readItem(item).meaning, item]))
  // Where two say the same, neither is a change.
  const settle = (items: readonly unknown[]) => items.map((item) => known.get(readItem(item).meaning))
  const lists = { before: settle(before), own: settle(own), others: settle(others) }
  return mergeUnnamed(lists, (item) => readItem(item).field)
}

/**
 * The name of a column, or a filter. Once somebody has had its sheet open, a filter also holds what is known of its field, in
 * their language.
 */
function readItem(item: unknown) {
  const { fieldName, formId, operator, value } = Object(item)
  const field = fieldName ? `${formId} ${fieldName}` : JSON.stringify(item)
  return { field, meaning: [field, operator, value].join(' ') }
}
