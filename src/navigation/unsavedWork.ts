/** The keys of the routes on which it stands. */
const holders = new Set<string>()
const waiting = new Set<() => void>()
let afterDiscard: (() => void) | null = null

/** What somebody has typed on a screen and not saved yet. Nothing that can wait covers it. */
export const unsavedWork = {
  get exists() {
    return holders.size > 0
  },

  isOn(routeKey: string) {
    return holders.has(routeKey)
  },

  /** Until the returned function is called. */
  hold(routeKey: string) {
    holders.add(routeKey)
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
