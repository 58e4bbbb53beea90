import { type FormSummary as ServerSummary, logFailure } from '@/api'
import { type FormCategoryGroup, type FormSummary, groupByCategory, isForEntry, listForms } from '@/forms/engine'
import { observeFields } from '@/state'

/** The signed-in user's forms of one kind, as the server lists them. */
export class FormCatalogue {
  /** The forms for entry by category; null until they are fetched. */
  groups: readonly FormCategoryGroup[] | null = null
  /** By name. */
  all: readonly FormSummary[] = []
  /** Those that the user may fill in by hand. */
  visible: readonly FormSummary[] = []
  /** The server has given the list: an empty one is no failure. */
  isKnown = false
  isRefreshing = false
  /** Why the last request failed. What was there before it stays. */
  failure: unknown = null
  private summaries: readonly ServerSummary[] = []
  private run: object | null = null

  constructor() {
    observeFields(this, { except: ['run', 'summaries'] })
  }

  /** One request at a time. */
  async refresh(fetchSummaries: () => Promise<readonly ServerSummary[] | null | undefined>) {
    if (this.run) return
    const run = {}
    this.start(run)
    // Whoever signs in after the user who asked gets forms of their own.
    const isWanted = () => this.run === run
    try {
      const summaries = (await fetchSummaries()) ?? []
      if (isWanted()) this.take(summaries)
    } catch (error) {
      logFailure('[FORMS]', error)
      if (isWanted()) this.fail(error)
    }
  }

  /** The forms' names in the app's language have changed. */
  translate() {
    if (this.summaries.length > 0) this.list(this.summaries)
  }

  clear() {
    this.run = null
    this.isRefreshing = false
    this.failure = null
    this.isKnown = false
    this.groups = null
    this.all = []
    this.visible = []
    this.summaries = []
  }

  private start(run: object) {
    this.run = run
    this.isRefreshing = true
    this.failure = null
  }

  private fail(failure: unknown) {
    this.run = null
    this.isRefreshing = false
    this.failure = failure
    this.groups ??= []
  }

  private take(summaries: readonly ServerSummary[]) {
    // A text in place of the list ends here, before anything is changed.
    this.list(summaries)
    this.run = null
    this.isKnown = true
    this.isRefreshing = false
  }

  private list(summaries: readonly ServerSummary[]) {
    this.all = listForms(summaries)
    this.summaries = summaries
    this.visible = this.all.filter(isForEntry)
    this.groups = groupByCategory(this.visible)
  }
}
