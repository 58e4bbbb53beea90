/*
 * Reports no biometrics, and accordingly no prompt ever recognises anybody.
 */
import type { Biometrics } from './contract'

export * from './contract'

export const biometrics: Biometrics = {
  available: async () => null,
  prompt: async () => false,
}
