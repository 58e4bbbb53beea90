import { type FormSchema, logFailure } from '@/api'
import { observeFields } from '@/state'

import type { DatabaseSource } from './DatabaseSource'
import type { Suggestion } from './databaseValue'

/** Shorter texts fit nearly everything. */
const SHORTEST_QUERY = 3
const queryOf = (text: string) => (text.trim().length < SHORTEST_QUERY ? '' : text.trim())
const LIMITS = { all: 20, found: 1000 }

/** The records that a database offers for what is searched. */
export class DatabaseSearch {
  suggestions: readonly Suggestion[] = []
  isLoading = false
  /** The database can't be searched until somebody tries again. */
  hasFailed = false
  /** Of the database's own form; without it, records can be chosen and not looked into. */
  schema: FormSchema | null = null
  private readonly source: DatabaseSource
  private query: string
  private newest: object | null = null

  /** `text` is what is searched first. */
  constructor(source: DatabaseSource, text = '') {
    this.source = source
    this.query = queryOf(text)
    observeFields(this, { except: ['newest', 'query', 'source'] })
  }

  async start() {
    this.hasFailed = false
    void this.fetch()
    try {
      this.takeSchema(await this.source.getSchema())
    } catch (error) {
      logFailure('[DATABASE]', error)
    }
  }

  search(text: string) {
    const query = queryOf(text)
    if (query === this.query) return
    this.query = query
    void this.fetch()
  }

  /** Only the newest answer counts: an older one may come later. */
  private async fetch() {
    const { query, source } = this
    const run = {}
    this.newest = run
    this.isLoading = true
    try {
      const suggestions = await source.suggest(query, query ? LIMITS.found : LIMITS.all)
      if (this.newest === run) this.end(suggestions)
    } catch (error) {
      logFailure('[DATABASE]', error)
      if (this.newest === run) this.end(null)
    }
  }

  private end(suggestions: readonly Suggestion[] | null) {
    this.isLoading = false
    this.hasFailed ||= suggestions === null
    this.suggestions = suggestions ?? []
  }

  private takeSchema(schema: FormSchema | null | undefined) {
    this.schema = schema ?? null
    // What has no form is no database, or none that is kept on this device.
    this.hasFailed ||= !schema
  }
}
