import { logFailure } from '@/api'
import { observeFields } from '@/state'

/** What the server lists for the signed-in user. A list that could not be fetched is not an empty one. */
export class FetchedList<Item> {
  /** Null until there has been an answer. */
  items: readonly Item[] | null = null
  /** Why the last request failed, if so. What was there before it stays. */
  failure: unknown = null
  private running: Promise<void> | null = null

  constructor() {
    observeFields(this)
  }

  get isRefreshing() {
    return this.running !== null
  }

  /** One request at a time: who asks meanwhile waits for its answer. It never rejects. */
  refresh(fetchItems: () => Promise<readonly Item[]>) {
    if (this.running) return this.running
    const running: Promise<void> = fetchItems().then(
      (items) => this.take(running, items),
      (error: unknown) => this.fail(running, error),
    )
    this.running = running
    return running
  }

  /** An answer that is still on its way is for whoever asked, and nobody else gets it. */
  clear() {
    this.running = null
    this.failure = null
    this.items = null
  }

  private take(running: Promise<void>, items: readonly Item[]) {
    if (this.running !== running) return
    this.running = null
    this.failure = null
    this.items = items
  }

  private fail(running: Promise<void>, error: unknown) {
    logFailure('[REPORTS]', error)
    if (this.running !== running) return
    this.running = null
    this.failure = error
  }
}
