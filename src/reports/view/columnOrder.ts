import type { ReportSettings } from '@/api'
import { device } from '@/platform/device'

import { REPORT_PROPERTIES } from '../reportSettings'

/** As the server calls them. */
const [DATE, ABOUT, BY] = ['Date', 'About', 'by']

/**
 * In which order the screen shows the columns. A phone has room for the day, the name and one column more: that is one
 * of the fields, and what else is known of the entries stands behind them.
 */
export function columnOrder(
  columns: readonly string[],
  { formIDToFieldName, properties }: Pick<ReportSettings, 'formIDToFieldName' | 'properties'>,
) {
  const places = columns.map((_, place) => place)
  if (device.isTablet) return places
  const fields = new Set(Object.values(formIDToFieldName ?? {}).flat())
  const showsAll = properties[REPORT_PROPERTIES.INCLUDE_WHOLE_RECORD] === 'true'
  const rankOf = (place: number) => {
    const name = columns[place] ?? ''
    if (name === DATE || name === ABOUT) return 0
    return name !== BY && (showsAll || fields.has(name)) ? 1 : 2
  }
  return places.toSorted((one, other) => rankOf(one) - rankOf(other))
}
