import { compareStructural, reaction } from 'mobx'

import { isList } from '@/forms/engine'

import { clearUnofferedOptions } from './clearUnofferedOptions'
import { followConditions } from './followConditions'
import type { ReadyForm } from './ReadyForm'

/**
 * After every change the form is checked, answers go that are no longer asked for, choices go that are no longer offered,
 * and what is calculated from the change follows. What a calculation has written starts no other one. Ends when the
 * returned function is called.
 */
export function followChanges({ viewModel, form, calculator }: ReadyForm) {
  const calculated = new Set(viewModel.fieldsToBeCalculated)
  const stopConditions = followConditions({ viewModel, form })
  const stopChanges = reaction(
    () => form.all,
    (values, previous) => {
      const changedKeys = Object.keys(values).filter((key) => isChange(previous[key], values[key]))
      if (changedKeys.length === 0) return
      clearUnofferedOptions(viewModel, form)
      form.validateForm()
      const enteredKeys = changedKeys.filter((key) => !calculated.has(key))
      if (enteredKeys.length === 0) return
      const { isGroupEntry } = viewModel.params
      calculator.plan(isGroupEntry ? onlyAthlete(enteredKeys.map((key) => [previous[key], values[key]])) : undefined)
    },
  )
  return () => {
    stopConditions()
    stopChanges()
  }
}

const isChange = (before: unknown, after: unknown) => before !== after && !compareStructural(before, after)

/** The one athlete whose values changed. Nothing when several did, or what all of them share, as the time of the entry. */
function onlyAthlete(changes: readonly (readonly [before: unknown, after: unknown])[]) {
  const changed = new Set(
    changes.flatMap(([before, after]) => {
      if (!isList(before) || !isList(after)) return [undefined]
      return after.flatMap((own, athlete) => (own === before[athlete] ? [] : [athlete]))
    }),
  )
  const [athlete] = changed
  return changed.size === 1 ? athlete : undefined
}
