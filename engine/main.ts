/*
 * Puts a global goog.module.get in place that hands out the engine's parts by name, and undefined
 * for a name that MODULES lacks.
 */
import * as dateFormatter from './dates.ts'
import { JSCalculatorHelper } from './JSCalculatorHelper.ts'
import * as numberFormatter from './numbers.ts'

/** The page asks for the engine's parts by these names. */
const MODULES: Readonly<Record<string, unknown>> = {
  'com.form.gwt.server.JSInteropNumberFormatter$impl': numberFormatter,
  'com.form.gwt.server.JSInteropDateFormatter$impl': dateFormatter,
  'com.form.gwt.client.form.view.binder.calculations.JSCalculatorHelper$impl': JSCalculatorHelper,
}

// Replaces a goog that is already there as a whole.
Object.assign(globalThis, { goog: { module: { get: (name: string) => MODULES[name] } } })
