import { storedCookies } from '@/platform/cookies/double'
import { storedCredentials } from '@/platform/credentials/double'
import { storedTexts, watchStores } from '@/platform/key-value/double'

const copyOf = (texts: typeof storedTexts) => new Map(Array.from(texts, ([name, store]) => [name, new Map(store)]))

/** What a phone keeps while the app isn't running. */
const STORES: readonly Map<string, unknown>[] = [storedTexts, storedCredentials, storedCookies]

/** Keeps what the app has written, up to the moment at which the app is swiped away. */
export class SimulatedDevice {
  /** Of the phone that nobody holds. */
  private others = STORES.map(() => new Map<string, unknown>())
  private kept: typeof storedTexts | null = null
  private readonly onKill: () => void

  constructor(onKill: () => void) {
    this.onKill = onKill
    storedTexts.clear()
    watchStores()
  }

  /** The same people have two of them. The app mustn't run. */
  exchange() {
    const held = STORES.map((store) => new Map(store))
    for (const [index, store] of STORES.entries()) {
      store.clear()
      for (const [name, value] of this.others[index] ?? []) store.set(name, value)
    }
    this.others = held
  }

  /** The app ends before the last of so many more changes. */
  killAfter(changes: number) {
    let left = changes
    watchStores(() => {
      left -= 1
      if (left === 0) this.kill()
    })
  }

  get isKilled() {
    return this.kept !== null
  }

  kill() {
    if (this.kept) return
    this.kept = copyOf(storedTexts)
    this.onKill()
  }

  /** Whatever the app seemed to write after its end was never written. */
  restart() {
    watchStores()
    if (!this.kept) return
    storedTexts.clear()
    for (const [name, store] of this.kept) storedTexts.set(name, store)
    this.kept = null
  }
}
