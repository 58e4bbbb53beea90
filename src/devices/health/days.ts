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

/**
 * Where the server may have the records of a period: its times are off by the offset, and people travel. Nights count from
 * the day before, which has 25 hours when clocks are put back.
 */
export function searchRange({ from, to }: Period, offset: number) {
  const margin = 2 * DAY + Math.abs(offset)
  return [from.getTime() - margin, to.getTime() + margin] as const
}

/** An entry finishes so long before its day does. */
const REST = 15 * 60_000

/** In milliseconds. */
export interface Span {
  start: number
  end: number
}

interface StoredSpan extends Span {
  record?: EventJSON | undefined
}

export const isMidnight = (time: Date | number) => isEqual(startOfDay(time), time)

const isWhole = ({ start, end }: Span) => end - start > DAY / 2

/** How much of one lies in the other. */
export const overlap = (one: Span, other: Span) =>
  Math.max(0, Math.min(one.end, other.end) - Math.max(one.start, other.start))

/**
 * The days of a period, which begins with one. Whoever flies takes other midnights along: days that are stored keep their own,
 * and those around them begin and end there. So nothing that was measured counts twice, or moves to another day.
 */
export function daysOf({ from, to }: Period, records: readonly EventJSON[] = [], offset = 0) {
  // Where clocks are changed at midnight, a day begins at one.
  const endOf = (start: number) => Math.min(startOfDay(addDays(start, 1)).getTime(), to.getTime())
  const stored = records.map((record): StoredSpan => {
    const start = Number(record.value.startTime) - offset
    const finish = Number(record.value.finishTime) - offset
    return { start, end: isMidnight(start) ? endOf(start) : finish + REST, record }
  })

  const days: StoredSpan[] = []
  // Of two records of a day the first counts.
  for (const span of stored) {
    if (isWhole(span) && days.every((day) => overlap(day, span) <= DAY / 2)) days.push(span)
  }
  const isCovered = (day: Span) =>
    days.reduce((covered, other) => covered + overlap(day, other), 0) > (day.end - day.start) / 2
  for (let start = from.getTime(); start < to.getTime(); start = startOfDay(addDays(start, 1)).getTime()) {
    // Somebody may have given a day's record other times.
    const { record } = stored.find((span) => !isWhole(span) && isSameDay(span.start, start)) ?? {}
    const day = { start, end: endOf(start), record }
    if (!isCovered(day)) days.push(day)
  }
  days.sort((one, other) => one.start - other.start)

  const beginningOf = (index: number) => Math.max(days[index]?.start ?? to.getTime(), days[index - 1]?.end ?? 0)
  return days
    .map(({ start, end, record }, index) => ({
      startTime: new Date(start),
      finishTime: new Date(end - REST),
      record,
      samples: { from: new Date(beginningOf(index)), to: new Date(beginningOf(index + 1)) },
    }))
    .filter(({ samples }) => samples.to > from && samples.from < to)
}
