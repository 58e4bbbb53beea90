const holders = new Set<object>()
let afterDiscard: (() => void) | null = null

/** What somebody has typed on a screen and not saved yet. Nothing that can wait covers it. */
export const unsavedWork = {
  get exists() {
    return holders.size > 0
  },

  /** Until the returned function is called. */
  hold() {
    const holder = {}
    holders.add(holder)
    return () => void holders.delete(holder)
  },

  /** For who has just been kept from leaving it: `step` follows if the user discards the work, and else never. */
  onDiscard(step: () => void) {
    afterDiscard = step
  },

  /** What the user has answered. */
  end(isDiscarded: boolean) {
    const step = afterDiscard
    afterDiscard = null
    if (isDiscarded) step?.()
  },
}
