import { storedTexts, watchStores } from '@/platform/key-value/double'

const copyOf = (texts: typeof storedTexts) => new Map(Array.from(texts, ([name, store]) => [name, new Map(store)]))

/** Keeps what the app has written, up to the moment at which the app is swiped away. */
export class SimulatedDevice {
  private kept: typeof storedTexts | null = null
  private readonly onKill: () => void

  constructor(onKill: () => void) {
    this.onKill = onKill
    storedTexts.clear()
    watchStores()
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
