/*
 * One scripted radio, shared by everything that imports this module.
 */
import { ScriptedRadio } from './ScriptedRadio'

export * from './contract'

export const bluetooth = new ScriptedRadio()
