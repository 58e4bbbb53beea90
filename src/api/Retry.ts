const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 5 * 60_000

/** Tries something again after a pause. A server that fails is left alone for longer each time. */
export class Retry {
  private readonly act: () => void
  private timer: ReturnType<typeof setTimeout> | undefined
  private pause = FIRST_PAUSE

  constructor(act: () => void) {
    this.act = act
  }

  again() {
    clearTimeout(this.timer)
    this.timer = setTimeout(this.act, this.pause)
    this.pause = Math.min(2 * this.pause, LONGEST_PAUSE)
  }

  /** The next pause is the shortest one again. */
  stop() {
    clearTimeout(this.timer)
    this.pause = FIRST_PAUSE
  }
}
