import { storedCookies } from '@/platform/cookies/double'
import { storedCredentials } from '@/platform/credentials/double'
import { storedTexts, watchStores } from '@/platform/key-value/double'
import { storedFiles } from '@/platform/transfer/double'
import type { StoredFile } from '@/storage'

/** What a phone keeps while the app isn't running. */
const STORES: readonly Map<string, unknown>[] = [storedTexts, storedCredentials, storedCookies, storedFiles]

/** Where pickers leave what they give. The system clears it sooner or later. */
export const PICKED = '/cache/picked'

const isStoredFile = (value: unknown): value is StoredFile => typeof value === 'object' && value !== null

/** Keeps what the app has written, up to the moment at which the app is swiped away. */
export class SimulatedDevice {
  /** Of the phone that nobody holds. */
  private others = STORES.map(() => new Map<string, unknown>())
  private kept: { texts: typeof storedTexts; files: typeof storedFiles } | null = null
  private readonly onKill: () => void

  constructor(onKill: () => void) {
    this.onKill = onKill
    storedTexts.clear()
    storedFiles.clear()
    watchStores()
  }

  /** Copies of files that nothing on the phone names, but for their own records. */
  get strayCopies() {
    const texts = [...storedTexts.values()].flatMap((store) => Array.from(store))
    const isNamed = (name: string) => texts.some(([key, text]) => !key.startsWith('file/') && text.includes(name))
    return [...storedFiles.keys()].filter((path) => {
      if (!path.includes('/kept-files/') || isNamed(path)) return false
      // What has arrived goes by the server's name.
      const stored: unknown = JSON.parse(texts.find(([key]) => key.endsWith(path))?.[1] ?? 'null')
      return !isStoredFile(stored) || !isNamed(`${stored.id}|${stored.name}`)
    })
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

  /** It has no room for the last of so many more texts, and for the next one it has. */
  refuseAfter(texts: number) {
    let left = texts
    watchStores((change) => {
      if (change === 'set') left -= 1
      if (left > 0) return
      watchStores()
      throw new Error('There is no room')
    })
  }

  get isKilled() {
    return this.kept !== null
  }

  kill() {
    if (this.kept) return
    const texts = new Map(Array.from(storedTexts, ([name, store]) => [name, new Map(store)]))
    this.kept = { texts, files: new Map(storedFiles) }
    this.onKill()
  }

  /** Whatever the app seemed to write after its end was never written. */
  restart() {
    watchStores()
    if (!this.kept) return
    storedTexts.clear()
    for (const [name, store] of this.kept.texts) storedTexts.set(name, store)
    storedFiles.clear()
    for (const [path, content] of this.kept.files) if (!path.startsWith(PICKED)) storedFiles.set(path, content)
    this.kept = null
  }
}
