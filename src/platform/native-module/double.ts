/*
 * Keeps former credentials in a map and the opt-out in an object, both exported so that a caller
 * can prepare and inspect what the module's methods read and change.
 */
import type { FormerCredentials, KelvoraModule } from './contract'

export * from './contract'

/** What former apps left, by app. */
export const formerCredentials = new Map<string, FormerCredentials>()
export const nativeState = { optOut: false }

export const kelvoraModule: KelvoraModule = {
  getCredentials: async (app) => formerCredentials.get(app) ?? null,
  async removeCredentials(app) {
    formerCredentials.delete(app)
  },
  setNativeOptOut(optOut) {
    nativeState.optOut = optOut
  },
}
