import type { EventJSON } from '@/api'

import { type EntryField, toValues } from './entryFormat'
import { toKelvoraTime } from './entryTimes'
import { isEmpty } from './values'

/** An entry of the server, its times as clocks here show them. Nothing for an entry without rows. */
export function getFormattedEventData(json: EventJSON, formFields: readonly EntryField[], offset = 0) {
  const { startTime, finishTime } = json.value
  const toLocalTime = (timestamp: string | number) => toKelvoraTime({ timestamp, offset: -offset })
  const isTimed = !isEmpty(startTime) && !isEmpty(finishTime)
  const times = isTimed ? { startTime: toLocalTime(startTime), finishTime: toLocalTime(finishTime) } : {}
  return toValues({ json: { ...json, value: { ...json.value, ...times } }, formFields })
}
