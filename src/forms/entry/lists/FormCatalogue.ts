import type { FormSummary as ServerSummary } from '@/api'
import { groupByCategory, isForEntry, isList, isTokenForm, listForms } from '@/forms/engine'
import { Fetched, observeFields } from '@/state'

type FetchSummaries = () => Promise<readonly ServerSummary[] | null | undefined>

async function readSummaries(fetchSummaries: FetchSummaries) {
  const summaries = (await fetchSummaries()) ?? []
  if (!isList(summaries)) throw new TypeError('The answer is no list of forms')
  return summaries
}

/** The signed-in user's forms of one kind, as the server lists them. Their names are in the app's language. */
export class FormCatalogue {
  private readonly fetched = new Fetched<readonly ServerSummary[]>('[FORMS]')

  constructor() {
    observeFields(this, { except: ['fetched'] })
  }

  /** The forms for entry by category; null until the server has been asked for them. */
  get groups() {
    return this.isKnown || this.failure ? groupByCategory(this.visible) : null
  }

  /** By name. */
  get all() {
    return this.listed.filter((form) => !isTokenForm(form))
  }

  get tokenForms() {
    return this.listed.filter(isTokenForm)
  }

  /** Those that the user may fill in by hand. */
  get visible() {
    return this.all.filter(isForEntry)
  }

  /** The server has given the list: an empty one is no failure. */
  get isKnown() {
    return this.fetched.value !== null
  }

  get isRefreshing() {
    return this.fetched.isRunning
  }

  /** Why the last request failed. What was there before it stays. */
  get failure() {
    return this.fetched.failure
  }

  refresh(fetchSummaries: FetchSummaries) {
    return this.fetched.fetchOnce(() => readSummaries(fetchSummaries))
  }

  /** The same for whoever reads the list already. */
  renew(fetchSummaries: FetchSummaries) {
    return this.fetched.renew(() => readSummaries(fetchSummaries))
  }

  clear() {
    this.fetched.clear()
  }

  private get listed() {
    return listForms(this.fetched.value ?? [])
  }
}
