import type { Permissions } from './contract'

export * from './contract'

/** A browser asks by itself. */
export const permissions: Permissions = {
  isGranted: async () => true,
  request: async () => true,
}
