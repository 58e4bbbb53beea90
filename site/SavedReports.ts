import type { ReportSettings, SavedReportName } from '../src/api/records.ts'
import type { StoredReport } from './data/reports.ts'
import { RpcException } from './refusals.ts'

const FIRST_REPORT_ID = 8_001

/** The settings that the app has stored, each on one of the pages that list reports. */
export class SavedReports {
  readonly #stored = new Map<number, StoredReport>()

  constructor(reports: readonly StoredReport[]) {
    for (const { settings, page } of reports) this.save(settings, page)
  }

  /** Gives the id. Settings without a known one are new. */
  save(settings: ReportSettings, page: number): number {
    const id = this.#stored.has(settings.id) ? settings.id : FIRST_REPORT_ID + this.#stored.size
    this.#stored.set(id, { settings: { ...settings, id }, page })
    return id
  }

  find(id: number): ReportSettings {
    const report = this.#stored.get(id)
    if (!report) throw new RpcException('NoSuchReportException', `There is no report ${id}`)
    return report.settings
  }

  /** Those that somebody has named. Every run stores its settings, too. */
  names(userId: number, page: number): SavedReportName[] {
    return [...this.#stored.values()]
      .filter((report) => report.page === page && report.settings.saved && report.settings.userId === userId)
      .map(({ settings }) => ({ id: settings.id, name: settings.reportName }))
  }
}
