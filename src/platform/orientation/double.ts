/*
 * Simulates a screen with two variables: the direction it has and the one the app allows. Both
 * locks go through `turnDevice`, which also stands for the user turning the phone, so listeners
 * hear of either.
 */
import { createEvent } from '../event'

import type { Orientation, ScreenOrientation } from './contract'

export * from './contract'

const turn = createEvent<ScreenOrientation>()

let current: ScreenOrientation = 'portrait'
/** What the app allows at this moment. */
export let allowedOrientation: ScreenOrientation | 'all' = 'all'

export const orientation: Orientation = {
  get current() {
    return current
  },
  lockPortrait() {
    // Has to come first, because `turnDevice` ignores a direction that isn't allowed.
    allowedOrientation = 'portrait'
    turnDevice('portrait')
  },
  lockLandscape() {
    allowedOrientation = 'landscape'
    turnDevice('landscape')
  },
  allowAll() {
    // The screen stays as it is until the next turn.
    allowedOrientation = 'all'
  },
  get isLocked() {
    return allowedOrientation !== 'all'
  },
  onChange: turn.subscribe,
}

/** The screen follows only where the app allows it. */
export function turnDevice(to: ScreenOrientation) {
  if (to === current || (allowedOrientation !== 'all' && allowedOrientation !== to)) return
  current = to
  turn.fire(to)
}
