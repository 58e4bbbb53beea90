const settled = (work: Promise<unknown>) =>
  work.then(
    () => {},
    () => {},
  )

/** Lets work that must not overlap begin one after the other, in the order in which it was asked for. */
export class Turns {
  private last: Promise<unknown> = Promise.resolve()
  private leftover: Promise<unknown> = Promise.resolve()

  take<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.last.then(work)
    this.last = settled(turn).then(() => this.leftover)
    return turn
  }

  /** For what its own turn no longer waits for: the next one does. */
  leave(work: Promise<unknown>) {
    this.leftover = settled(work)
  }
}
