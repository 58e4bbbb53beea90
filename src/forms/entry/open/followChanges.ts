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
      const enteredKey = changedKeys.find((key) => !viewModel.fieldsToBeCalculated.includes(key))
      if (enteredKey === undefined) return
      calculator.plan(
        viewModel.params.isGroupEntry ? findFirstDifferenceIndex(previous[enteredKey], values[enteredKey]) : undefined,
      )
    },
  )
}

/** The athlete whose value changed; -1 for what all athletes share, as the time of the entry. */
function findFirstDifferenceIndex(previous: unknown, next: unknown) {
  const before = isList(previous) ? previous : []
  const after = isList(next) ? next : []
  const longer = before.length > after.length ? before : after
  return longer.findIndex((_, index) => before[index] !== after[index])
}
