type Place = () => void

/** Who may open a window over the same screen, or inside the same window: one after the other. */
export class WindowQueue {
  private places: readonly Place[] = []

  /** Calls `open` when it's its turn, which can be at once. */
  join(open: () => void) {
    const place = () => open()
    this.places = [...this.places, place]
    if (this.isFirst(place)) place()
    return place
  }

  isFirst(place: Place) {
    return this.places[0] === place
  }

  leave(place: Place) {
    const wasFirst = this.isFirst(place)
    this.places = this.places.filter((other) => other !== place)
    if (wasFirst) this.places[0]?.()
  }
}
