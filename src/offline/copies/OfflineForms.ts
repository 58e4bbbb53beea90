import { reaction } from 'mobx'

import { isRecord, type UserRecord } from '@/api'
import { type FormSummary, groupByCategory, isForEntry, listForms } from '@/forms/engine'
import { i18n } from '@/i18n'
import { observeFields } from '@/state'
import type { CurrentStorage, OSIICSEntry } from '@/storage'

import type { OfflineStore } from '../OfflineStore'
import { FileCopies } from './FileCopies'
import { FormDownloads } from './FormDownloads'
import { KeptForms } from './KeptForms'
import { readCopy } from './readCopy'

/** What the device keeps of forms and people for working without a connection. */
export class OfflineForms {
  private readonly current: CurrentStorage
  private readonly kept: KeptForms
  private readonly downloads: FormDownloads
  private readonly offline: OfflineStore

  constructor(current: CurrentStorage, offline: OfflineStore) {
    this.current = current
    this.kept = new KeptForms(current)
    this.downloads = new FormDownloads(this.kept, new FileCopies(current, this.kept, offline), offline)
    this.offline = offline
    observeFields(this, { except: ['current', 'kept', 'downloads', 'offline'] })
  }

  start(isFree: () => boolean) {
    const stops = [
      this.downloads.start(isFree),
      reaction(
        () => this.offline.isOfflineMode && this.kept.account,
        (account) => account && this.addTexts(),
        { fireImmediately: true },
      ),
    ]
    return () => stops.forEach((stop) => stop())
  }

  get databases() {
    return this.kept.databases
  }

  /** By name, those that the server would list. */
  get allOfflineEventForms() {
    const singleEntryIds = this.current.kept?.offlineSingleEntryFormIds ?? []
    const listed = this.kept.forms.map(readCopy).filter(({ isForLinksOnly }) => !isForLinksOnly)
    return listForms(
      listed.map(({ summary }) =>
        Object.assign({}, summary, { groupEntryEnabled: !singleEntryIds.includes(summary.id) }),
      ),
    )
  }

  /** Those that can be filled in by hand, by category. */
  get offlineEventForms() {
    return groupByCategory(this.allOfflineEventForms.filter(isForEntry))
  }

  /** The user's favourites, in their order, with or without a connection. */
  get offlineFavoriteEvents() {
    return this.findSummaries(this.offline.user?.user.favoriteEvents ?? [])
  }

  /** The forms that a coach has chosen for kiosk mode, in their order. */
  get offlineKioskEvents() {
    return this.findSummaries((this.current.openSettings?.settings.account.kioskFormIds ?? []).map(Number))
  }

  getOfflineForm(formId: number) {
    return this.kept.forms.find(({ id }) => id === formId) ?? null
  }

  isFormDownloaded(formId: number) {
    return this.getOfflineForm(formId) !== null
  }

  /** Whether a form is being downloaded: this one or, without an id, any. */
  isOfflineFormLoading(formId?: number) {
    const { loading } = this.downloads
    return formId === undefined ? loading.size > 0 : loading.has(formId)
  }

  hasDownloadFailed(formId: number) {
    return this.downloads.failed.has(formId)
  }

  /** Whether it could be downloaded shows in what is kept. */
  saveOfflineFormData(formId: number) {
    return this.saveAllOfflineFormData([{ id: formId }])
  }

  saveAllOfflineFormData(forms: readonly { id: number }[]) {
    return this.downloads.download(forms.map(({ id }) => id).filter((id) => !this.isFormDownloaded(id)))
  }

  removeOfflineFormData(formId: number) {
    this.kept.remove((id) => id === formId)
  }

  removeAllOfflineFormData() {
    this.downloads.cancel()
    this.kept.remove(() => true)
  }

  getDatabaseById(databaseId: number | string) {
    return this.databases.find(({ id }) => id === Number(databaseId))
  }

  getDatabaseRecordById(databaseId: number | string, recordId: number | string) {
    return this.getDatabaseById(databaseId)?.records.find(({ id }) => id === Number(recordId))
  }

  getDatabasesByFormId(formId: number) {
    return this.databases.filter(({ formsInUse }) => formsInUse.includes(formId))
  }

  /** The pair of a copy on this device, for a file of a database's record. */
  getFileCopy(pair: string) {
    return this.current.kept?.offlineFiles[pair]
  }

  /** The server's codes of injuries and illnesses, as they were last fetched. */
  get osiicsDatabase() {
    return this.current.kept?.offlineOSIICSDatabase ?? []
  }

  setOSIICSDatabase(offlineOSIICSDatabase: readonly OSIICSEntry[]) {
    this.current.keep({ offlineOSIICSDatabase })
  }

  getAthleteFromOfflineGroup(userId: number): UserRecord | null {
    const athlete = this.current.kept?.offlineAthletesInCurrentGroup?.find(({ id }) => id === userId)
    return athlete ? { username: '', ...athlete } : null
  }

  private findSummaries(ids: readonly number[]): FormSummary[] {
    return ids.flatMap((id) => this.allOfflineEventForms.find((form) => form.id === id) ?? [])
  }

  /** Where the server can't be asked for them, lists read the names of forms in the user's language from the copies. */
  private addTexts() {
    const texts: Record<string, Record<string, unknown>> = {}
    for (const { translations } of this.kept.forms) {
      const { locale, translations: reply } = translations ? JSON.parse(translations) : {}
      if (typeof locale === 'string' && isRecord(reply?.map)) texts[locale] = { ...texts[locale], ...reply.map }
    }
    for (const [locale, added] of Object.entries(texts)) i18n.addResources(locale, added)
  }
}
