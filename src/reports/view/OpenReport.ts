import { compareStructural, reaction } from 'mobx'

import { type DateSelection, type PerformanceStandardRule, type ReportSettings, ReportSettingsPageType } from '@/api'
import { columnType, sortRows } from '@/components'
import { toDisplayDateFormat } from '@/forms/engine'
import { Fetched, observeFields } from '@/state'

import type { ReportForm } from '../controls/ReportForm'
import { mergeSettings } from '../mergeSettings'
import {
  DEFAULT_LOADING_LIMIT,
  formIdOf,
  MOST_APPROPRIATE_STANDARD,
  namesOf,
  NO_STANDARD,
  SaveReportType,
  type SettingsChanges,
  standardIdOf,
} from '../reportSettings'
import type { ReportsStore } from '../ReportsStore'
import { type ReportRow, type RunReport, settingsForRun } from '../RunReport'

/** What the route says: the id of a saved report, or the settings of one that isn't saved yet. */
export interface ReportRequest {
  id?: number | undefined
  name?: string | undefined
  settings?: ReportSettings | undefined
}

interface OpenReportParts {
  /** Its fields tell what the columns hold. */
  readonly form: Pick<ReportForm, 'fields'>
  readonly accounts: { readonly currentAccount: { preferredDateFormat?: string | undefined } | null }
  readonly groups: { readonly defaultPerformanceStandards: Readonly<Record<string, number>> }
  readonly offline: { readonly isOfflineMode: boolean; readonly hasSession: boolean }
  readonly reports: ReportsStore
}

const ALL_HISTORY: DateSelection = { type: 'historyselectionmodel', value: { maximumResults: -1 } }

export interface Sorting {
  /** The place of the column. */
  column: number
  ascending: boolean
}

/** A run that went well. */
interface Run {
  /** As they were asked for: a run itself is for the people who are in the group now. */
  settings: ReportSettings
  report: RunReport
}

/** One report on the screen. Whatever fails, its last good run stays, and what was asked for is there for another try. */
export class OpenReport {
  /** Of the saved report; nothing for one that isn't saved. */
  id: number | undefined
  name: string | undefined
  /** Nothing when the rows stand in no order that the user knows. */
  sorting: Sorting | null = null
  private readonly runs = new Fetched<Run>('[REPORTS]')
  /** Changes whose run has brought nothing yet. */
  private asked: ReportSettings | null = null
  /** Somebody reads what is there while the newest run is under way. */
  private isBehind = false
  /** What leaving would not lose. */
  private savedSettings: ReportSettings | null = null
  /** Whom the saved report is about. That can be others than those on the screen. */
  private savedPeople: number[] | undefined
  private readonly request: ReportRequest
  private readonly parts: OpenReportParts

  constructor(request: ReportRequest, parts: OpenReportParts) {
    this.id = request.id
    this.name = request.name
    this.request = request
    this.parts = parts
    observeFields(this, { except: ['runs', 'savedPeople', 'request', 'parts'] })
  }

  get isLoading() {
    return this.runs.isRunning
  }

  /** Somebody waits for the newest run. */
  get isAwaited() {
    return this.isLoading && !(this.isBehind && this.report)
  }

  /** Why the newest run failed, if so. */
  get failure() {
    return this.runs.failure
  }

  /** Whether there is anything to run. */
  get isValid() {
    return this.request.id !== undefined || this.request.settings !== undefined
  }

  get settings() {
    return this.runs.value?.settings ?? null
  }

  /** What the next change starts from: nobody enters anything twice because a run has failed. */
  get draft() {
    return this.asked ?? this.settings
  }

  get report() {
    return this.runs.value?.report ?? null
  }

  /** Leaving loses changes. A report that was never shown has none. */
  get isChanged() {
    return !compareStructural(this.savedSettings, this.settings)
  }

  get dateSelection() {
    return datesOf(this.settings)
  }

  get draftDates() {
    return datesOf(this.draft)
  }

  get formId() {
    return this.settings ? formIdOf(this.settings) : undefined
  }

  /** Whom the report is about. */
  get people() {
    return this.settings ? this.parts.reports.peopleOf(this.settings) : []
  }

  get draftPeople() {
    return this.draft ? this.parts.reports.peopleOf(this.draft) : []
  }

  get rows(): readonly ReportRow[] {
    const { report, sorting } = this
    if (!report) return []
    if (!sorting || this.isSortedByServer) return report.rows
    return sortRows(report.rows, sorting.ascending, this.typeOf(sorting.column), sorting.column, this.datePattern)
  }

  /** By the name of the column, those that colour its cells. */
  get rules(): Readonly<Record<string, PerformanceStandardRule>> {
    const { performanceStandards } = this.parts.reports
    return performanceStandards?.find(({ id }) => id === Number(this.standardId))?.rules ?? {}
  }

  /** Why the cells lack the colours that they should have. */
  get rulesFailure() {
    return this.standardId === undefined ? null : this.parts.reports.standardsFailure
  }

  /** Runs the report now, or as soon as there is a connection or a new session, until the returned function is called. */
  start() {
    const { offline } = this.parts
    return reaction(
      () => [offline.isOfflineMode, offline.hasSession],
      ([isOffline]) => {
        if (isOffline) return
        if (!this.report) void this.refresh()
        else if (this.failure) void this.renew()
      },
      { equals: compareStructural, fireImmediately: true },
    )
  }

  /** Runs the report as it stands here, whose rows and order stay, or once more what has failed. */
  refresh() {
    const { reports } = this.parts
    const { id, settings } = this.request
    const known = (this.failure ? this.draft : this.settings) ?? settings
    if (known) return this.run(async () => known)
    return id === undefined ? Promise.resolve() : this.run(() => reports.findSavedReport(id))
  }

  /** Runs it for somebody who reads it meanwhile. */
  async renew() {
    if (this.isLoading) return
    const run = this.refresh()
    this.isBehind = true
    await run
  }

  /** Runs the report with other settings. Before its first good run there is nothing to change. */
  async apply(changes: SettingsChanges) {
    if (!this.draft) return
    const settings = this.change(this.draft, changes)
    this.asked = settings
    await this.run(async () => settings)
  }

  /** Runs the report for those of the group who are ticked. Unchanged ticks leave it about people of other groups, too. */
  choosePeople(ids: readonly number[]) {
    const { reports } = this.parts
    const people = this.draftPeople
    const isSame = ids.length === people.length && ids.every((id) => people.includes(id))
    const everybody = reports.peopleOf({ selectedUserIds: [] })
    return this.apply(isSame ? {} : { selectedUserIds: namesOf(ids, everybody) })
  }

  /** The other direction if the report is sorted by the column already. */
  async sortBy(column: number) {
    const { report, sorting } = this
    const columnName = report?.columns[column]
    if (!report || columnName === undefined || this.parts.offline.isOfflineMode) return
    const ascending = column === sorting?.column && !sorting.ascending
    if (report.isComplete) this.sorting = { column, ascending }
    else await this.apply({ sortBy: [{ columnName, ascending }] })
  }

  /** Whoever doesn't want to wait any longer keeps what was there before. */
  giveUp() {
    this.runs.giveUp()
  }

  /** Rejects when the report could not be saved. An update keeps what others have changed in it meanwhile. */
  async save(reportName: string, type: SaveReportType) {
    const { reports } = this.parts
    const { id, name, savedSettings, settings } = this
    if (!settings) throw new Error('A report that has not been shown has nothing to save')
    const selectedUserIds = this.peopleToSave(settings, type)
    const updates = type === SaveReportType.UPDATE_EXISTING && id !== undefined
    const stored = updates ? await reports.findStored(id) : null
    const own = this.change(settings, { ...(stored && ownerOf(stored)), id, reportName, selectedUserIds })
    const before = { ...own, ...savedSettings, reportName: name ?? '', selectedUserIds: this.savedPeople ?? [] }
    const record = stored ? mergeSettings({ before, own, others: { ...stored, id: own.id } }) : own
    const page = stored ? await reports.findPageTypeById(own.id, stored.userId) : pageOf(type)
    try {
      this.adoptSaved(await reports.saveReport(record, page, stored !== null), record.reportName, settings)
      this.savedPeople = selectedUserIds
    } finally {
      // Where only the answer was lost, the report is there, and its name is taken for another try.
      void reports.fetchReports()
    }
    const [there, here] = [record, own].map((shown) => settingsForRun(shown, reports.peopleOf(shown), 0))
    if (!compareStructural(there, here)) void this.showSaved(record)
  }

  /** The last row in sight, counted from 1. The rows after those that there are come in time. */
  showRows(lastVisibleRow: number) {
    const { report } = this
    if (!report || this.isLoading || this.parts.offline.isOfflineMode) return
    if (lastVisibleRow >= report.requestedRowCount - DEFAULT_LOADING_LIMIT) void report.fetchNextPage()
  }

  private get isSortedByServer() {
    const [first] = this.settings?.sortBy ?? []
    const { report, sorting } = this
    return first?.ascending === sorting?.ascending && first?.columnName === report?.columns[sorting?.column ?? -1]
  }

  /** The sorting as settings hold it. */
  private get sortedBy() {
    const { report, sorting } = this
    const columnName = sorting && report?.columns[sorting.column]
    return columnName ? [{ columnName, ascending: sorting.ascending }] : undefined
  }

  private get datePattern() {
    return toDisplayDateFormat(this.parts.accounts.currentAccount?.preferredDateFormat || 'dd-MM-yyyy')
  }

  private typeOf(column: number) {
    const { columns = [], rows = [] } = this.report ?? {}
    const name = columns[column]
    const field = this.parts.form.fields?.find((known) => known.name === name)
    return columnType(
      rows.map(({ cells }) => cells[column] ?? ''),
      // The day of each entry.
      name === 'Date' ? name : field?.formItemType,
    )
  }

  /** The one that the group uses for the form, where the report leaves it to that; nothing without any. */
  private get standardId() {
    const id = this.settings ? standardIdOf(this.settings) : NO_STANDARD
    const standards = this.parts.groups.defaultPerformanceStandards
    const chosen = id === MOST_APPROPRIATE_STANDARD ? (standards[this.formId ?? ''] ?? NO_STANDARD) : id
    return chosen === NO_STANDARD ? undefined : chosen
  }

  private change(settings: ReportSettings, changes: SettingsChanges) {
    const { sortedBy: sortBy } = this
    return this.parts.reports.createReportSettings({ currentReportSettings: settings, sortBy, ...changes })
  }

  /** An update keeps those of the saved report, unless others have been chosen since. */
  private peopleToSave({ selectedUserIds }: ReportSettings, type: SaveReportType) {
    if (type === SaveReportType.SAVED_ALL) return []
    // Where nobody of them is in the group, it is about everybody.
    if (type !== SaveReportType.UPDATE_EXISTING) return this.people.filter((id) => selectedUserIds?.includes(id))
    return selectedUserIds === this.savedSettings?.selectedUserIds ? this.savedPeople : selectedUserIds
  }

  private async run(findSettings: () => Promise<ReportSettings>) {
    const { offline, reports } = this.parts
    if (offline.isOfflineMode) return
    this.isBehind = false
    // What was missing comes with the next try.
    if (reports.standardsFailure) void reports.fetchPerformanceStandards()
    await this.runs.fetch(
      async () => {
        const settings = await findSettings()
        const report = await reports.fetchReportBySettings(settings)
        if (this.report && this.settings === settings) await report.catchUpWith(this.report)
        return { settings, report }
      },
      (run) => this.take(run),
    )
  }

  private take(run: Run) {
    if (run.settings === this.asked) this.asked = null
    const kept = this.settings === run.settings ? this.sortedBy : undefined
    if (!this.savedSettings) {
      this.savedSettings = run.settings
      this.savedPeople = run.settings.selectedUserIds
    }
    const [first] = kept ?? run.settings.sortBy ?? []
    const column = run.report.columns.indexOf(first?.columnName ?? '')
    this.sorting = column < 0 ? null : { column, ascending: first?.ascending ?? false }
  }

  /** With the changes of others, which nobody has seen here. */
  private async showSaved(saved: ReportSettings) {
    const run = this.run(async () => saved)
    this.isBehind = true
    await run
    if (this.settings !== saved) return
    this.savedSettings = saved
    this.savedPeople = saved.selectedUserIds
  }

  private adoptSaved(id: number, name: string, settings: ReportSettings) {
    this.id = id
    this.name = name
    this.savedSettings = settings
  }
}

/** A saved report may say nothing of dates. It is about all that has been then, until somebody chooses some. */
const datesOf = (settings: ReportSettings | null): DateSelection | undefined =>
  settings ? (settings.dateSelection ?? ALL_HISTORY) : undefined

const ownerOf = ({ applicationId, userId }: ReportSettings) => ({ applicationId, userId })

const pageOf = (type: SaveReportType) =>
  type === SaveReportType.FRONT_PAGE ? ReportSettingsPageType.FRONT_PAGE : ReportSettingsPageType.REPORTS_PAGE
