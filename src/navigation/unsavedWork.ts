/** By the keys of the routes on which it stands, since when, in milliseconds. */
const holders = new Map<string, number>()
const waiting = new Set<() => void>()
let afterDiscard: (() => void) | null = null

/** What somebody has typed on a screen and not saved yet. Nothing that can wait covers it. */
export const unsavedWork = {
  get exists() {
    return holders.size > 0
  },

  beginningOn(routeKey: string) {
    return holders.get(routeKey)
  },

  /** Until the returned function is called. */
  hold(routeKey: string) {
    holders.set(routeKey, Date.now())
    return () => {
      holders.delete(routeKey)
      if (holders.size > 0) return
      afterDiscard = null
      for (const goOn of waiting) goOn()
      waiting.clear()
    }
  },

  /** Resolves once nothing is left of it. */
  async whenGone() {
    if (holders.size > 0) await new Promise<void>((goOn) => void waiting.add(goOn))
  },

  /** For who has just been kept from leaving it: `step` follows if the user discards this work, and else never. */
  onDiscard(step: () => void) {
    afterDiscard = step
  },

  /** What has waited for the user's answer, and waits no longer. */
  takeNext() {
    const step = afterDiscard
    afterDiscard = null
    return step
  },
}
