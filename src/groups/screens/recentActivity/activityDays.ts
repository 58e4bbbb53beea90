import { eachDayOfInterval, isWithinInterval, startOfDay } from 'date-fns'

import type { EventSummaryItem, Period } from '../../EventSummaryStore'

export interface ActivityDay {
  /** Null for entries outside the period, which a server in another time zone may send. */
  day: Date | null
  entries: readonly EventSummaryItem[]
}

/** The days of a period, newest first. So are the entries of each, which the server lists oldest first, unless users prefer that. */
export function activityDays(
  summaries: readonly EventSummaryItem[],
  { start, finish }: Period,
  isOldestFirst = false,
): ActivityDay[] {
  const entries = isOldestFirst ? summaries : summaries.toReversed()
  const others = entries.filter(({ startTime }) => !isWithinInterval(startTime, { start, end: finish }))
  const byDay = new Map<number, EventSummaryItem[]>()
  for (const entry of entries) {
    const day = startOfDay(entry.startTime).getTime()
    byDay.set(day, [...(byDay.get(day) ?? []), entry])
  }
  const days = eachDayOfInterval({ start, end: finish })
    .toReversed()
    .map((day) => ({ day, entries: byDay.get(day.getTime()) ?? [] }))
  return others.length > 0 ? [{ day: null, entries: others }, ...days] : days
}
