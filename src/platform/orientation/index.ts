/*
 * Locks the screen's direction through Expo, but reads the direction from the shape of the window.
 * The two are tracked apart: `isLocked` tells what the app last asked for, while `current` and
 * `onChange` follow what the window really does.
 */
import * as ScreenOrientation from 'expo-screen-orientation'
import { Dimensions } from 'react-native'

import type { Orientation, ScreenOrientation as Direction } from './contract'

export * from './contract'

let isLocked = false

function lock(to: ScreenOrientation.OrientationLock) {
  isLocked = to !== ScreenOrientation.OrientationLock.ALL
  // Browsers and some tablets allow no lock; the screen then simply turns with the device.
  ScreenOrientation.lockAsync(to).catch(() => {})
}

/**
 * A square window counts as portrait.
 */
const directionOf = ({ width, height }: { width: number; height: number }): Direction =>
  width > height ? 'landscape' : 'portrait'

const currentDirection = () => directionOf(Dimensions.get('window'))

export const orientation: Orientation = {
  get current() {
    return currentDirection()
  },
  lockPortrait: () => lock(ScreenOrientation.OrientationLock.PORTRAIT_UP),
  lockLandscape: () => lock(ScreenOrientation.OrientationLock.LANDSCAPE),
  allowAll: () => lock(ScreenOrientation.OrientationLock.ALL),
  get isLocked() {
    return isLocked
  },

  onChange(listener) {
    let last = currentDirection()
    const subscription = Dimensions.addEventListener('change', () => {
      const now = currentDirection()
      // The window can change its size without turning: from 400 by 800 to 400 by 700 it stays
      // portrait, and the listener hears nothing.
      if (now === last) return
      last = now
      listener(now)
    })
    return () => subscription.remove()
  },
}
