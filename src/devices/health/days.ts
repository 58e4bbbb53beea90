import {
  addDays,
  differenceInCalendarDays,
  isEqual,
  isSameDay,
  set,
  startOfDay,
  subDays,
  subMilliseconds,
} from 'date-fns'

import type { EventJSON } from '@/api'
import type { Period } from '@/platform/health'

import type { Day } from './forms'

const DAY = 24 * 60 * 60_000

/** From this hour on, most of the day's data is there. */
export const EVENING = 23

/** When the last one began. */
export function lastEvening() {
  const today = set(startOfDay(new Date()), { hours: EVENING })
  return today.getTime() <= Date.now() ? today : subDays(today, 1)
}

/** So many days back from today, and today. A site's offset may add a day and never takes one away. */
export function lastDays(days: number, offset: number): Period {
  const now = new Date()
  // Where clocks are put back at midnight, the day's last hour comes twice.
  const to = subMilliseconds(startOfDay(addDays(now, 1)), 1)
  return { from: startOfDay(subDays(now, days).getTime() - Math.max(offset, 0)), to }
}

/** How many days back from today something reaches that has gone on since then. */
export const daysSince = (time: number) =>
  Math.max(Math.ceil((Date.now() - time) / DAY), differenceInCalendarDays(Date.now(), time))

/** The calendar days of a period, which begins with one. */
export function daysOf({ from, to }: Period) {
  const days: Day[] = []
  for (let start = from; start < to;) {
    // Where clocks are changed at midnight, a day begins at one.
    const next = startOfDay(addDays(start, 1))
    days.push({ from: start, to: next < to ? next : to })
    start = next
  }
  return days
}

/** Whether it still begins at a midnight here. */
export const isWholeDay = ({ from }: Day) => isEqual(startOfDay(from), from)

/**
 * Where the server may have the records of a period: its times are off by the offset, and people travel. Nights count from
 * the day before, which has 25 hours when clocks are put back.
 */
export function searchRange({ from, to }: Period, offset: number) {
  const margin = 2 * DAY + Math.abs(offset)
  return [from.getTime() - margin, to.getTime() + margin] as const
}

/** A day's record begins at a midnight. After a flight west that falls on the day before, but its middle doesn't. */
export function isRecordOf({ from }: Day, { value }: EventJSON, offset: number) {
  const start = Number(value.startTime)
  const finish = Number(value.finishTime) || start
  return isSameDay((start + finish) / 2 - offset, from)
}
