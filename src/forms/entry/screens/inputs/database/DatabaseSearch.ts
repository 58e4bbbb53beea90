import { type FormSchema, logFailure } from '@/api'
import { Fetched, observeFields } from '@/state'

import type { DatabaseSource } from './DatabaseSource'
import type { Suggestion } from './databaseValue'

/** Shorter texts fit nearly everything, but for those of Japanese, Chinese and Korean: two signs are a whole name there. */
const LONG_ENOUGH = /...|[\u3040-\uD7A3]/
const queryOf = (text: string) => (LONG_ENOUGH.test(text.trim()) ? text.trim() : '')
const LIMITS = { all: 20, found: 1000 }

/** The records that a database offers for what is searched. */
export class DatabaseSearch {
  /** Of the database's own form; without it, records can be chosen and not looked into. */
  schema: FormSchema | null = null
  /** What is searched; empty for all records. */
  query: string
  /** What has no form is no database, or none that is kept on this device. */
  private isMissing = false
  private readonly found = new Fetched<readonly Suggestion[]>('[DATABASE]')
  private readonly source: DatabaseSource

  /** `text` is what is searched first. */
  constructor(source: DatabaseSource, text = '') {
    this.source = source
    this.query = queryOf(text)
    observeFields(this, { except: ['found', 'query', 'source'] })
  }

  get suggestions() {
    return this.found.value ?? NO_SUGGESTIONS
  }

  get isLoading() {
    return this.found.isRunning
  }

  /** The database can't be searched until somebody tries again. */
  get hasFailed() {
    return this.isMissing || this.found.failure !== null
  }

  async start() {
    this.isMissing = false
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

  private fetch() {
    const { query, source } = this
    return this.found.fetch(() => source.suggest(query, query ? LIMITS.found : LIMITS.all))
  }

  private takeSchema(schema: FormSchema | null | undefined) {
    this.schema = schema ?? null
    this.isMissing = !schema
  }
}

const NO_SUGGESTIONS: readonly Suggestion[] = []
