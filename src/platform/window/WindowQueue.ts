type Place = () => void

/** Who may open a window over the same screen, or inside the same window: one after the other. */
export class WindowQueue {
  private places: readonly Place[] = []
  private readonly tellOccupied: (isOccupied: boolean) => void

  constructor(tellOccupied: (isOccupied: boolean) => void = () => {}) {
    this.tellOccupied = tellOccupied
  }

  /** Calls `open` when it's its turn, which can be at once. */
  join(open: () => void) {
    const place = () => open()
    this.places = [...this.places, place]
    if (this.isFirst(place)) place()
    this.tellOccupied(true)
    return place
  }

  isFirst(place: Place) {
    return this.places[0] === place
  }

  leave(place: Place) {
    const wasFirst = this.isFirst(place)
    this.places = this.places.filter((other) => other !== place)
    if (wasFirst) this.places[0]?.()
    this.tellOccupied(this.places.length > 0)
  }
}
