/*
 * Accepts the handlers but never calls them, and reports itself as available.
 */
import type { BackgroundFetch } from './contract'

export * from './contract'

export const backgroundFetch: BackgroundFetch = {
  configure: async () => {},
  finish: () => {},
  status: async () => 'available',
}
