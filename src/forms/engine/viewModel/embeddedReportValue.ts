import type { ReportData } from '@/api'

import { parseTime, toDisplayDateFormat } from '../entryTimes'
import type { EmbeddedReportValue } from '../Event'

/**
 * A report's rows, put together by the records that they belong to; the earliest record comes first. `dateFormat` is how
 * the server writes dates for the account.
 */
export function getEmbeddedReportValue(
  { ids, rows }: Partial<ReportData>,
  dateFormat: string | undefined,
): EmbeddedReportValue[] | undefined {
  if (!ids) return undefined
  const rowsOfRecords = new Map<number, string[][]>()
  ids.forEach((id, index) => {
    const row = rows?.[index]
    const others = rowsOfRecords.get(id)
    if (row && others) others.push(row)
    else if (row) rowsOfRecords.set(id, [row])
  })

  const pattern = toDisplayDateFormat(dateFormat || 'dd-MM-yyyy')
  return [...rowsOfRecords]
    .map(([eventId, values]) => {
      const eventDateString = values[0]?.[0] ?? ''
      const eventDate = parseTime(eventDateString, pattern)?.getTime() ?? null
      return { eventId, eventDate, eventDateString, values }
    })
    .toSorted((first, second) => (first.eventDate ?? Infinity) - (second.eventDate ?? Infinity) || 0)
}
