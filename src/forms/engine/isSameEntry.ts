import type { EventJSON } from '@/api'

import { type EntryField, toValues } from './entryFormat'
import { getDateTimeFromJSON } from './eventFields'
import type { EventValue } from './Event'
import { isFilledByItself, UPLOAD_FIELD_TYPES } from './FormItemTypes'
import { isEmpty, isList } from './values'

/**
 * Whether the server's entry is the one that was sent: the same person, times and typed values. What the server works
 * out itself doesn't count, nor do files, whose ids are new at each try.
 */
export function isSameEntry(sent: EventJSON, stored: EventJSON, formFields: readonly EntryField[]) {
  return (
    hasSameStart(sent, stored) &&
    Number(getDateTimeFromJSON(sent.value).finishTime) === Number(getDateTimeFromJSON(stored.value).finishTime) &&
    differingFields(sent, stored, formFields).length === 0
  )
}

/** Whether they are about the same person and time, by the texts, which mean the same clock time on both sides. */
export const hasSameStart = (sent: EventJSON, stored: EventJSON) =>
  Number(sent.value.userId) === Number(stored.value.userId) &&
  Number(getDateTimeFromJSON(sent.value).startTime) === Number(getDateTimeFromJSON(stored.value).startTime)

/** The fields that somebody fills in and that the two entries hold differently. */
export function differingFields(one: EventJSON, other: EventJSON, formFields: readonly EntryField[]) {
  const typed = formFields.filter(
    ({ formItemType = '' }) =>
      !isFilledByItself(formItemType) && !UPLOAD_FIELD_TYPES.some((type) => type === formItemType),
  )
  const [values, otherValues] = [one, other].map((json) => toValues({ json, formFields: typed })?.values)
  return typed.filter(({ name }) => !areSame(values?.[name], otherValues?.[name]))
}

/** Servers leave out empty rows at the end of a table. */
function areSame(one: EventValue | undefined, other: EventValue | undefined): boolean {
  if (!isList(one) && !isList(other)) return one === other || (isEmpty(one) && isEmpty(other))
  const [rows, otherRows] = [isList(one) ? one : [one], isList(other) ? other : [other]]
  return Array.from({ length: Math.max(rows.length, otherRows.length) }).every((_, row) =>
    areSame(rows[row], otherRows[row]),
  )
}
