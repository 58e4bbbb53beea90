import { compareStructural } from 'mobx'

import { logFailure } from '@/api'

import { observeFields } from './observeFields'

/**
 * What the server has given last, and whether it is asked again. Only the newest answer counts: an older one may come
 * later. When there is none, what was there before stays, and `failure` says why until somebody tries again.
 */
export class Fetched<Value> {
  /** Null until there has been an answer. */
  value: Value | null = null
  /** Why the last request failed, if so. */
  failure: unknown = null
  private running: Promise<unknown> | null = null
  private readonly tag: string

  /** `tag` stands before its failures in the log. */
  constructor(tag: string) {
    this.tag = tag
    observeFields(this, { except: ['tag'] })
  }

  get isRunning() {
    return this.running !== null
  }

  /**
   * Asks, also while somebody waits for an older answer. `take` gets the answer if it counts, just before it takes the
   * place of the last one. It never rejects: it gives the failure, if there is one that counts.
   */
  fetch(request: () => Promise<Value>, take?: (value: Value) => void) {
    const running: Promise<unknown> = request()
      .then((value) => this.arrive(running, value, take))
      .catch((error: unknown) => this.fail(running, error))
    this.running = running
    this.failure = null
    return running
  }

  /** One request at a time: who asks meanwhile waits for its answer. */
  fetchOnce(request: () => Promise<Value>, take?: (value: Value) => void) {
    return this.running ?? this.fetch(request, take)
  }

  /**
   * Asks while somebody reads what is there: nothing shows the request or its failure, and an answer that says the same
   * moves nothing. Where there is nothing to read, it's a request like any other.
   */
  async renew(request: () => Promise<Value>) {
    const { value } = this
    if (this.running || this.failure !== null || value === null) {
      await this.fetchOnce(request)
      return
    }
    try {
      const newest = await request()
      // Somebody may have asked by themselves meanwhile, or left.
      if (this.value === value && !this.running && !compareStructural(newest, value)) this.adopt(newest)
    } catch (error) {
      logFailure(this.tag, error)
    }
  }

  /** Nobody waits for the answer any more. What was there before stays. */
  giveUp() {
    this.running = null
  }

  /** An answer that is still on its way is for whoever asked, and nobody else gets it. */
  clear() {
    this.running = null
    this.failure = null
    this.value = null
  }

  private adopt(value: Value) {
    this.value = value
  }

  private arrive(running: Promise<unknown>, value: Value, take?: (value: Value) => void) {
    if (this.running !== running) return null
    take?.(value)
    this.running = null
    this.value = value
    return null
  }

  private fail(running: Promise<unknown>, error: unknown) {
    logFailure(this.tag, error)
    if (this.running !== running) return null
    this.running = null
    this.failure = error
    return error
  }
}
