import { compareShallow, observable, reaction, when } from 'mobx'

import { type FormSchema, FormType, isRefusal, isSilence, logFailure, Retry } from '@/api'
import { observeFields } from '@/state'

import type { OfflineForm } from '@/storage'

import type { OfflineStore } from '../OfflineStore'
import { CopySource } from './CopySource'
import type { FileCopies } from './FileCopies'
import type { KeptForms } from './KeptForms'

const DOWNLOADS_AT_ONCE = 10

/** A device that never loses its connection learns of changed forms, too: it may lose it tomorrow. */
const REFRESH_PAUSE = 6 * 60 * 60_000

/** Fetches copies of forms, and brings them up to date. */
export class FormDownloads {
  readonly loading = observable.set<number>()
  /** The forms whose last download failed. */
  readonly failed = observable.set<number>()
  private isRefreshing = false
  private readonly nextRefresh = new Retry(() => void this.refresh())
  private readonly kept: KeptForms
  private readonly files: FileCopies
  private readonly offline: OfflineStore

  constructor(kept: KeptForms, files: FileCopies, offline: OfflineStore) {
    this.kept = kept
    this.files = files
    this.offline = offline
    observeFields(this, { except: ['loading', 'failed', 'nextRefresh', 'kept', 'files', 'offline'] })
  }

  /**
   * Refreshes whenever the server can be asked again, and when the user has chosen another language, once `isFree` says
   * that nothing more urgent is going on.
   */
  start(isFree: () => boolean) {
    const timer = setInterval(() => void this.refresh(), REFRESH_PAUSE)
    const stops = [
      reaction(
        () => this.kept.account,
        () => this.forget(),
      ),
      reaction(
        () => [this.offline.mayDownload && this.kept.account, this.offline.user?.user.language] as const,
        ([account]) => {
          this.nextRefresh.stop()
          if (account) void when(() => isFree() && !this.isRefreshing).then(() => this.refresh())
        },
        { equals: compareShallow, fireImmediately: true },
      ),
    ]
    return () => {
      clearInterval(timer)
      this.forget()
      stops.forEach((stop) => stop())
    }
  }

  /** Several at a time. Never rejects: each form is kept, or it has failed. */
  async download(ids: readonly number[]) {
    const waiting = ids.filter((id) => !this.loading.has(id))
    for (const id of waiting) {
      this.loading.add(id)
      this.failed.delete(id)
    }
    const source = this.openSource()
    const fetchNext = async () => {
      for (let id = waiting.shift(); id !== undefined; id = waiting.shift()) await this.downloadForm(id, source)
    }
    await Promise.all(Array.from({ length: Math.min(DOWNLOADS_AT_ONCE, waiting.length) }, fetchNext))
  }

  /** What is still on its way won't be kept. */
  cancel() {
    this.loading.clear()
  }

  /** A copy goes only when a newer one has come, or when the form is no longer the user's. */
  async refresh() {
    if (this.isRefreshing || !this.offline.mayDownload || this.kept.forms.length === 0) return
    const isOpen = this.kept.whileOpen()
    const source = this.openSource()
    this.isRefreshing = true
    try {
      const formIds = await source.fetchFormIds()
      if (isOpen()) this.kept.remove((id) => !formIds.has(id))
      let isComplete = true
      for (const { id } of this.kept.forms) {
        // The way home leads from Wi-Fi to mobile data.
        if (!this.offline.mayDownload) isComplete = false
        else if (isOpen()) isComplete = (await this.refreshForm(id, source, isOpen)) && isComplete
      }
      if (isOpen()) this.endRefresh(isComplete)
    } catch (error) {
      logFailure('[OFFLINE] Bringing the forms up to date', error)
      if (isOpen()) this.endRefresh(false)
    }
  }

  private endRefresh(isComplete: boolean) {
    this.isRefreshing = false
    if (isComplete) this.nextRefresh.stop()
    else this.nextRefresh.again()
  }

  private async downloadForm(id: number, source: CopySource) {
    const isOpen = this.kept.whileOpen()
    const isWanted = () => isOpen() && this.loading.has(id)
    try {
      await this.fetchWithLinked(await source.fetchSchema(FormType.EVENT, id), source, isWanted)
    } catch (error) {
      logFailure(`[OFFLINE] The form ${id}`, error)
      if (isWanted()) this.failed.add(id)
    }
    if (isWanted()) this.loading.delete(id)
  }

  /** Tells whether nothing is left to try again. Rejects when the server is silent: then no other form can be had. */
  private async refreshForm(id: number, source: CopySource, isOpen: () => boolean) {
    const findCopy = () => this.kept.forms.find((form) => form.id === id)
    const isWanted = () => isOpen() && findCopy() !== undefined
    try {
      const schema = await source.fetchSchema(FormType.EVENT, id)
      await this.fetchWithLinked(schema, source, isWanted, findCopy())
      return true
    } catch (error) {
      if (isSilence(error)) throw error
      logFailure(`[OFFLINE] The form ${id}`, error)
      return isRefusal(error)
    }
  }

  /** The linked forms come first: without them, it would only seem to work without a connection. */
  private async fetchWithLinked(schema: FormSchema, source: CopySource, isWanted: () => boolean, copy?: OfflineForm) {
    for (const linked of await source.fetchLinkedForms(schema)) {
      if (!this.kept.forms.some(({ id }) => id === linked.id)) await this.fetch(linked, source, isWanted)
    }
    await this.fetch(schema, source, isWanted, copy)
  }

  /** Of a form that is the same as its copy, only the databases and codes are new. */
  private async fetch(schema: FormSchema, source: CopySource, isWanted: () => boolean, copy?: OfflineForm) {
    const [form, { databaseIds, databases }, injuryCodes] = await Promise.all([
      source.fetchForm(schema, copy),
      source.fetchDatabases(schema),
      source.fetchInjuryCodes(schema),
    ])
    if (!isWanted()) return
    this.kept.keep({ form, databaseIds, databases, injuryCodes })
    this.files.add(databases)
  }

  private openSource() {
    return new CopySource(this.offline, this.offline.user?.user)
  }

  private forget() {
    this.loading.clear()
    this.failed.clear()
    this.nextRefresh.stop()
    this.isRefreshing = false
  }
}
