import { reaction, when } from 'mobx'

import { track } from '@/analytics'
import {
  appFailure,
  FormType,
  IEventService,
  IProfileService,
  IReportService,
  isRefusal,
  type PerformanceStandard,
  readList,
  readNumber,
  readRecord,
  readText,
  type ReportSettings,
  ReportSettingsPageType,
  type SavedReportName,
  type UserRecord,
} from '@/api'
import { getPerformanceStandards, sortStrings } from '@/forms/engine'
import type { FormViewParams } from '@/navigation'
import { askServer, type Connection } from '@/offline'
import { Fetched, observeFields } from '@/state'

import { changeSettings, DEFAULT_LIMIT_WEB, type SettingsChanges } from './reportSettings'
import { readReportPage, RunReport, settingsForRun } from './RunReport'
import { findUserForm, type UserForms } from './userForms'

/** What analytics hears of a report: how much it asks for, and neither about whom nor what. */
const sizeOf = ({ filters }: ReportSettings, people: readonly number[]) => ({
  filterCount: filters?.filters.length ?? 0,
  peopleCount: people.length,
})

export interface ReportsParts {
  readonly auth: { readonly isAuthed: boolean }
  readonly forms: UserForms
  readonly groups: {
    readonly athletesInCurrentGroup: readonly { readonly id: number }[] | null
    readonly currentGroup: object | null
    readonly currentGroupFailure: unknown
    readonly isRefreshingGroups: boolean
    fetchCurrentGroup: () => Promise<void>
    followCurrentGroup: () => Promise<void>
  }
  readonly offline: Connection & { readonly isAuthedOffline: boolean }
  readonly user: {
    readonly user: Pick<UserRecord, 'id'> | null
    readonly applicationId: number | null
    getRole: () => 'coach' | 'athlete'
  }
}

const REPORT_GONE = appFailure('AppException', { subType: 'ReportGoneException' })

type Names = Fetched<readonly SavedReportName[]>

/** The user's reports by name, and what the server does with reports. The one on the screen is an `OpenReport`. */
export class ReportsStore {
  private readonly saved: Names = new Fetched('[REPORTS]')
  private readonly frontPage: Names = new Fetched('[REPORTS]')
  private readonly standards = new Fetched<readonly PerformanceStandard[]>('[REPORTS]')
  private readonly parts: ReportsParts | null

  /** Without its parts it has no reports. */
  constructor(parts: ReportsParts | null) {
    this.parts = parts
    observeFields(this, { except: ['saved', 'frontPage', 'standards', 'parts'] })
  }

  /** By name, like the other lists of reports; null until they are fetched. */
  get savedReports() {
    return this.saved.value
  }

  get frontPageReports() {
    return this.frontPage.value
  }

  /** Both lists together; null while there is neither. */
  get reports(): readonly SavedReportName[] | null {
    if (!this.savedReports && !this.frontPageReports) return null
    return byName([...(this.frontPageReports ?? []), ...(this.savedReports ?? [])])
  }

  /** While both lists are on their way. */
  get isRefreshing() {
    return this.saved.isRunning && this.frontPage.isRunning
  }

  /** Why one of the lists could not be fetched the last time, if so. */
  get failure() {
    return this.saved.failure ?? this.frontPage.failure
  }

  /** Null until they are fetched. */
  get performanceStandards() {
    return this.standards.value
  }

  async fetchReports() {
    await this.askForNames((list, ask) => list.fetchOnce(ask))
  }

  /** The same for whoever reads the lists already. */
  async renewReports() {
    await this.askForNames((list, ask) => list.renew(ask))
  }

  /** Why they aren't there, if somebody has asked for them. */
  get standardsFailure() {
    return this.performanceStandards ? null : this.standards.failure
  }

  async fetchPerformanceStandards() {
    const { parts } = this
    if (parts) await this.standards.fetchOnce(() => askServer(parts.offline, getPerformanceStandards()))
  }

  getPerformanceStandardsByFormId(formId: number | undefined) {
    return this.performanceStandards?.filter((standard) => standard.formId === formId) ?? []
  }

  /** The settings of a new report, or others with some changes, in the name of the signed-in user. */
  createReportSettings(changes: SettingsChanges) {
    const { user, applicationId } = this.parts?.user ?? {}
    return changeSettings({ applicationId: applicationId ?? undefined, userId: user?.id, ...changes })
  }

  /** Whom a report is about now: of those chosen the ones in the current group, or else all of the group. */
  peopleOf({ selectedUserIds = [] }: Pick<ReportSettings, 'selectedUserIds'>) {
    const athletes = this.parts?.groups.athletesInCurrentGroup
    if (!athletes?.length) return selectedUserIds
    const group = athletes.map(({ id }) => id)
    const members = new Set(group)
    const present = selectedUserIds.filter((id) => members.has(id))
    return present.length > 0 ? present : group
  }

  async fetchReportBySettings(settings: ReportSettings): Promise<RunReport> {
    // Every page is about the same people, whatever group is the current one by then.
    const people = await this.findPeople(settings)
    const fetchPage = (page: number) => this.runStored(settingsForRun(settings, people, page))
    try {
      const firstPage = await fetchPage(0)
      track('Report Run', { reportName: settings.reportName || 'Unknown', ...sizeOf(settings, people) })
      return new RunReport(firstPage, fetchPage)
    } catch (error) {
      if (isRefusal(error) && (await this.hasSomebodyLeft(people))) return this.fetchReportBySettings(settings)
      throw error
    }
  }

  async findSavedReport(id: number) {
    let failure: unknown = REPORT_GONE
    try {
      const settings = await this.askForSaved(id)
      if (settings) return settings
    } catch (error) {
      if (!isRefusal(error)) throw error
      failure = error
    }
    // The list that still names it may be older.
    await this.renewReports()
    throw this.reports?.some((report) => report.id === id) ? failure : REPORT_GONE
  }

  /** The same for somebody who has it open; null once it was deleted. */
  async findStored(id: number) {
    return this.askForSaved(id).catch((error: unknown) => {
      if (isRefusal(error)) return null
      throw error
    })
  }

  /** Gives the id of the saved report. The lists of names don't know it yet. */
  async saveReport(settings: ReportSettings, page: ReportSettingsPageType, updatesExisting: boolean) {
    const record: ReportSettings = {
      ...settings,
      saved: true,
      id: updatesExisting ? settings.id : -1,
      properties: { ...settings.properties, page: '0', limit: String(DEFAULT_LIMIT_WEB) },
    }
    track('Saving Report', { reportName: record.reportName, ...sizeOf(record, this.peopleOf(record)) })
    return this.store(record, page)
  }

  /** Where an existing report is stored. The lists here may be older, and whoever got a link to it isn't its owner. */
  async findPageTypeById(id: number, ownerId = this.parts?.user.user?.id) {
    const page = ReportSettingsPageType.REPORTS_PAGE
    const names = ownerId === undefined ? [] : await this.askForNamesOf(ownerId, page)
    return names.some((report) => report.id === id) ? page : ReportSettingsPageType.FRONT_PAGE
  }

  isUniqueReportName(name: string) {
    return !this.reports?.some((report) => report.name === name)
  }

  /** What opens the record behind a row; null when the user may not open it. */
  async findRecord(id: number, formType: FormType = FormType.EVENT): Promise<FormViewParams | null> {
    if (!this.parts) return null
    const { forms, offline, user } = this.parts
    const isProfile = formType === FormType.PROFILE
    const record = await this.ask(async () =>
      isProfile ? IProfileService.find(id) : (await IEventService.findById(id))?.value,
    )
    const [formId, userId] = [readNumber(record?.formId), readNumber(record?.userId)]
    const form = formId === null ? undefined : await askServer(offline, findUserForm(forms, formType, formId))
    if (!form || userId === null) return null
    if (userId !== user.user?.id && user.getRole() !== 'coach') return null
    return {
      formId: form.id,
      formName: form.name,
      formType,
      formIsReadOnly: Boolean(form.isReadOnly),
      userId,
      // Everybody has one profile of a form.
      ...(!isProfile && { eventId: id }),
      clickedThroughFrom: 'report',
    }
  }

  /** For a screen that shows reports: fetches the lists now and at each sign-in, until the returned function is called. */
  follow() {
    return reaction(
      () => this.parts?.auth.isAuthed,
      (isAuthed) => {
        if (!isAuthed) return
        // The standards colour what an open report shows.
        void this.fetchReports().then(() => this.fetchPerformanceStandards())
      },
      { fireImmediately: true },
    )
  }

  /** Forgets the lists at the end of each session, until the returned function is called. */
  start() {
    const { auth, offline } = this.parts ?? {}
    const stops = [
      reaction(
        () => auth?.isAuthed,
        (isAuthed) => {
          if (!isAuthed) for (const list of [this.saved, this.frontPage]) list.clear()
        },
      ),
      // A report stays on the screen when the connection goes, and so do its colours.
      reaction(
        () => auth?.isAuthed || offline?.isAuthedOffline,
        (isSignedIn) => isSignedIn || this.standards.clear(),
      ),
    ]
    return () => stops.forEach((stop) => stop())
  }

  /** A report can open sooner than the group is there: it would be about nobody, and look empty. */
  private async findPeople(settings: ReportSettings) {
    const { groups } = this.parts ?? {}
    if (groups && !groups.currentGroup) {
      // Whoever tries again wants the group, too.
      if (groups.currentGroupFailure) await groups.fetchCurrentGroup()
      await when(() => groups.currentGroup !== null || !groups.isRefreshingGroups)
    }
    const people = this.peopleOf(settings)
    if (people.length === 0 && groups?.currentGroupFailure) throw groups.currentGroupFailure
    return people
  }

  /** Since the group was fetched. The server gives no report about somebody whom it doesn't know any more. */
  private async hasSomebodyLeft(people: readonly number[]) {
    const { groups } = this.parts ?? {}
    await groups?.followCurrentGroup()
    const athletes = groups?.athletesInCurrentGroup
    return athletes?.length ? people.some((id) => athletes.every((athlete) => athlete.id !== id)) : false
  }

  private async askForNames(fetch: (list: Names, ask: () => Promise<readonly SavedReportName[]>) => Promise<unknown>) {
    if (!this.parts?.user.user) return
    const { id } = this.parts.user.user
    await Promise.all([
      fetch(this.saved, () => this.askForNamesOf(id, ReportSettingsPageType.REPORTS_PAGE)),
      fetch(this.frontPage, () => this.askForNamesOf(id, ReportSettingsPageType.FRONT_PAGE)),
    ])
  }

  private async askForNamesOf(userId: number, page: ReportSettingsPageType) {
    const applicationId = this.parts?.user.applicationId ?? undefined
    return readNames(await this.ask(() => IReportService.findNamesOfSavedReports(userId, applicationId, page)))
  }

  private async askForSaved(id: number): Promise<ReportSettings | null> {
    const settings = await this.ask(() => IReportService.findSavedReport(id))
    if (!settings) return null
    // What is empty may be missing.
    const { properties, selectedUserIds } = settings
    return { ...settings, properties: { ...properties }, selectedUserIds: selectedUserIds ?? [] }
  }

  private async runStored(settings: ReportSettings) {
    const id = await this.store(settings, ReportSettingsPageType.REPORTS_PAGE)
    const reply = await this.ask(() => IEventService.runReportWithReportSettingsId(id))
    return readReportPage(reply?.value)
  }

  private async store(settings: ReportSettings, page: ReportSettingsPageType) {
    const id = readNumber(await this.ask(() => IReportService.save(settings, page)))
    if (id === null) throw new Error('The server has not stored the report')
    return id
  }

  private async ask<Answer>(request: () => Promise<Answer>) {
    if (!this.parts) throw new Error('There are no reports outside their holder')
    return askServer(this.parts.offline, request())
  }
}

const byName = (reports: readonly SavedReportName[]) =>
  reports.toSorted((one, other) => sortStrings(one.name, other.name))

function readNames(reply: unknown) {
  if (reply && !Array.isArray(reply)) throw new Error('The server gave no list of reports')
  const named = readList(reply).flatMap((value): SavedReportName[] => {
    const { id, name } = readRecord<SavedReportName>(value)
    const [number, text] = [readNumber(id), readText(name)]
    return number && text ? [{ ...readRecord(value), id: number, name: text }] : []
  })
  return byName(named)
}
