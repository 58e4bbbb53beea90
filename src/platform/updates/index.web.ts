import type { WithUpdates } from './contract'

export * from './contract'

/** A browser loads the newest version anyway. */
export const withUpdates: WithUpdates = (root) => root
