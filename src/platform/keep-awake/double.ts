/*
 * Notes in `screen` whether the screen is held on, for tests.
 */
import type { KeepAwake } from './contract'

export * from './contract'

export const screen = { isHeldOn: false }

export const keepAwake: KeepAwake = {
  start: () => void (screen.isHeldOn = true),
  end: () => void (screen.isHeldOn = false),
}
