import type { SavedReportName } from '@/api'
import { createHolder } from '@/state'

/** The user's reports. Still to be built: there are none. */
interface Reports {
  /** By name; null until they are fetched. */
  reports: readonly SavedReportName[] | null
}

const NO_REPORTS: Reports = { reports: null }

export const [ReportsProvider, useReports] = createHolder({ outside: NO_REPORTS, create: () => NO_REPORTS })
