/*
 * Holds cookies in a map in memory, which tests can fill or inspect directly.
 */
import type { CookieStore } from './contract'

export * from './contract'

/** By origin, then by name. */
export const storedCookies = new Map<string, Record<string, string>>()

const originOf = (address: string) => new URL(address).origin

export const cookies: CookieStore = {
  get: async (address) => ({ ...storedCookies.get(originOf(address)) }),
  async set(address, name, value) {
    // Builds a new record: with a=1 stored, setting b to 2 leaves both.
    storedCookies.set(originOf(address), { ...storedCookies.get(originOf(address)), [name]: value })
    return true
  },
  clear: async () => storedCookies.clear(),
}
