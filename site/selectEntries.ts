import type { EventJSONValue } from '../src/api/records.ts'
import type { Entries } from './organisation.ts'

interface Selection {
  formId?: number
  userIds?: readonly number[]
  /** The first and the last moment at which an entry may start. */
  start?: number
  end?: number
}

/** Some of the entries on a shelf, newest first. */
export const selectEntries = (
  entries: Entries,
  { formId, userIds, start = -Infinity, end = Infinity }: Selection,
): EventJSONValue[] =>
  [...entries.values()]
    .filter(
      (entry) =>
        (formId === undefined || Number(entry.formId) === formId) &&
        (userIds === undefined || userIds.includes(Number(entry.userId))) &&
        Number(entry.startTime) >= start &&
        Number(entry.startTime) <= end,
    )
    .toSorted((one, other) => Number(other.startTime) - Number(one.startTime) || Number(other.id) - Number(one.id))
