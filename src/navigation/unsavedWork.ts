const holders = new Set<object>()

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
}
