/*
 * Gives the root back unchanged, so tests never look for updates.
 */
import type { WithUpdates } from './contract'

export * from './contract'

export const withUpdates: WithUpdates = (root) => root
