import { compareStructural, reaction } from 'mobx'

import { type FormValues, isList } from '@/forms/engine'

import { clearUnofferedOptions } from './clearUnofferedOptions'
import type { ReadyForm } from './ReadyForm'

/**
 * After every change the form is checked, choices that are no longer offered go, and what is calculated from the change
 * follows. What a calculation has written starts no other one. Ends when the returned function is called.
 */
export function followChanges({ viewModel, form, calculator }: ReadyForm) {
  let before: FormValues = { ...form.values }
  return reaction(
    () => ({ ...form.values }),
    (values) => {
      const previous = before
      before = values
      const changedKeys = Object.keys(values).filter((key) => !compareStructural(previous[key], values[key]))
      if (changedKeys.length === 0) return
      clearUnofferedOptions(viewModel, form)
      form.validateForm()
      const enteredKeys = changedKeys.filter((key) => !viewModel.fieldsToBeCalculated.includes(key))
      if (enteredKeys.length === 0) return
      const { isGroupEntry } = viewModel.params
      calculator.plan(isGroupEntry ? onlyAthlete(enteredKeys.map((key) => [previous[key], values[key]])) : undefined)
    },
  )
}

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
