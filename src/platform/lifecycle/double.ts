import { createEvent } from '../event'

import { BackPresses } from './BackPresses'
import type { AppState, Lifecycle } from './contract'

export * from './contract'

const stateChange = createEvent<AppState>()
const backPresses = new BackPresses()

export const splash = { isHeld: false }
export const script = { restarts: 0 }

let current: AppState = 'active'

export const lifecycle: Lifecycle = {
  get state() {
    return current
  },
  onStateChange: stateChange.subscribe,
  onHardwareBack: backPresses.onHardwareBack,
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

/** The app has ended: nothing of it hears of the next state. */
export const endListening = stateChange.forget

/** While no window is open: the topmost one would get the press. Gives whether a handler took it. */
export const pressHardwareBack = () => backPresses.press()
