import type { ReportData } from '@/api'
import { defaultStorage } from '@/storage'

import { parseTime, toDisplayDateFormat } from '../entryTimes'
import type { EmbeddedReportValue } from '../Event'

/** A report's rows, put together by the records that they belong to; the earliest record comes first. */
export function getEmbeddedReportValue({ ids, rows }: Partial<ReportData>): EmbeddedReportValue[] | undefined {
  if (!ids) return undefined
  const rowsOfRecords = new Map<number, string[][]>()
  ids.forEach((id, index) => {
    const row = rows?.[index]
    const others = rowsOfRecords.get(id)
    if (row && others) others.push(row)
    else if (row) rowsOfRecords.set(id, [row])
  })

  const account = defaultStorage.get('accounts')?.find(({ active }) => active)
  const dateFormat = toDisplayDateFormat(account?.preferredDateFormat || 'dd-MM-yyyy')
  return [...rowsOfRecords]
    .map(([eventId, values]) => {
      const eventDateString = values[0]?.[0] ?? ''
      const eventDate = parseTime(eventDateString, dateFormat)?.getTime() ?? null
      return { eventId, eventDate, eventDateString, values }
    })
    .toSorted((first, second) => (first.eventDate ?? Infinity) - (second.eventDate ?? Infinity) || 0)
}
