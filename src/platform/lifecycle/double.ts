import { createEvent } from '../event'

import type { AppState, Lifecycle } from './contract'

export * from './contract'

const stateChange = createEvent<AppState>()
let backHandlers: readonly (() => boolean)[] = []

export const splash = { isHeld: false }
export const script = { restarts: 0 }

let current: AppState = 'active'

export const lifecycle: Lifecycle = {
  get state() {
    return current
  },
  onStateChange: stateChange.subscribe,
  onHardwareBack(handler) {
    backHandlers = [handler, ...backHandlers]
    return () => {
      backHandlers = backHandlers.filter((known) => known !== handler)
    }
  },
  holdSplash() {
    splash.isHeld = true
  },
  hideSplash() {
    splash.isHeld = false
  },
  restart() {
    script.restarts++
  },
}

export function changeAppState(state: AppState) {
  current = state
  stateChange.fire(state)
}

/** Gives whether a handler took the press. */
export const pressHardwareBack = () => backHandlers.some((handler) => handler())
