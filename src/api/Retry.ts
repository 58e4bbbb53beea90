const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 5 * 60_000

/** Tries something again after a pause. A server that fails is left alone for longer each time. */
export class Retry {
  private readonly act: () => void
  private readonly firstPause: number
  private timer: ReturnType<typeof setTimeout> | undefined
  private pause: number

  constructor(act: () => void, firstPause = FIRST_PAUSE) {
    this.act = act
    this.firstPause = firstPause
    this.pause = firstPause
  }

  again() {
    clearTimeout(this.timer)
    this.timer = setTimeout(this.act, this.pause)
    this.pause = Math.min(2 * this.pause, LONGEST_PAUSE)
  }

  /** The next pause is the shortest one again. */
  stop() {
    clearTimeout(this.timer)
    this.pause = this.firstPause
  }
}
