import { reaction, runInAction } from 'mobx'

import { type Field, fieldType, type FormViewModel, visibleFieldNames } from '@/forms/engine'

import type { FormState } from '../values'

/** What people enter here. Linked entries are no answers, and nobody takes out what others alone may enter. */
const isAnswer = ({ formItemType, isEmbedded, canBeEntered, entryIsRestricted }: Field) =>
  !fieldType(formItemType)?.from && !isEmbedded && canBeEntered && !entryIsRestricted

/**
 * A question counts as unanswered once a change has ended the condition under which it is asked; its answer comes back
 * with the condition. What was hidden when the form opened stays as it was stored. Ends when the returned function is
 * called.
 */
export function followConditions({ viewModel, form }: { viewModel: FormViewModel; form: FormState }) {
  const { selectedForm, params } = viewModel
  const findAsked = () =>
    visibleFieldNames(selectedForm.sections, { values: form.values, isGroupEntry: params.isGroupEntry })
  const answers = selectedForm.formFields.filter(isAnswer)
  let asked = findAsked()

  const follow = () => {
    // What is still being typed belongs to the question that goes.
    form.flush()
    // Answers decide on further questions. Each turns once at most, or two that rule each other out would never rest.
    const turned = new Set<Field>()
    for (;;) {
      const now = findAsked()
      const turning = answers.filter((field) => !turned.has(field) && asked.has(field.name) !== now.has(field.name))
      asked = now
      if (turning.length === 0) return
      for (const field of turning) {
        turned.add(field)
        if (now.has(field.name)) form.takeBack(field.safeName)
        else form.setAside(field.safeName)
      }
    }
  }
  return reaction(findAsked, () => runInAction(follow))
}
