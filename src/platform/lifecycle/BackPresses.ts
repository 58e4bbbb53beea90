import type { Lifecycle } from './contract'

/** Who takes a press of Android's back button, as React Native has it: the newest is asked first. */
export class BackPresses {
  private handlers: readonly (() => boolean)[] = []

  readonly onHardwareBack: Lifecycle['onHardwareBack'] = (handler) => {
    this.handlers = [handler, ...this.handlers]
    return () => {
      this.handlers = this.handlers.filter((known) => known !== handler)
    }
  }

  /** Gives whether a handler took the press. */
  press() {
    return this.handlers.some((handler) => handler())
  }
}
