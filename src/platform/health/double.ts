/*
 * Gives all who import it the same store to fill and query.
 */
import { ScriptedHealthStore } from './ScriptedHealthStore'

export * from './contract'

export const health = new ScriptedHealthStore()
