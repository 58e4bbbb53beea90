import { reaction, runInAction } from 'mobx'

import { type Field, fieldType, type FormViewModel, isEmpty, visibleFieldNames } from '@/forms/engine'

import type { FormState } from '../values'

interface OpenAnswers {
  viewModel: FormViewModel
  form: FormState
}

const findAsked = ({ viewModel: { selectedForm, params }, form }: OpenAnswers) =>
  visibleFieldNames(selectedForm.sections, { values: form.values, isGroupEntry: params.isGroupEntry })

/** What people enter here. Linked entries are no answers, and nobody takes out what others alone may enter. */
const isAnswer = ({ formItemType, isEmbedded, canBeEntered, entryIsRestricted }: Field) =>
  !fieldType(formItemType)?.from && !isEmbedded && canBeEntered && !entryIsRestricted

/**
 * A question counts as unanswered once a change has ended the condition under which it is asked; its answer comes back
 * with the condition. What was hidden when the form opened stays as it was stored. Ends when the returned function is
 * called.
 */
export function followConditions(open: OpenAnswers) {
  const { form } = open
  const answers = open.viewModel.selectedForm.formFields.filter(isAnswer)
  let asked = findAsked(open)

  const follow = () => {
    // What is still being typed belongs to the question that goes.
    form.flush()
    // Answers decide on further questions. Each turns once at most, or two that rule each other out would never rest.
    const turned = new Set<Field>()
    for (;;) {
      const now = findAsked(open)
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
  return reaction(
    () => findAsked(open),
    () => runInAction(follow),
  )
}

/** What a new entry takes over from the one before waits, too, until it is asked for. */
export function setUnaskedAside(open: OpenAnswers) {
  const { form, viewModel } = open
  if (!viewModel.initialLastEvent) return
  const asked = findAsked(open)
  for (const field of viewModel.selectedForm.formFields) {
    const { defaultsToLastKnownValue, name, properties, safeName } = field
    const isTakenOver = defaultsToLastKnownValue && isAnswer(field) && properties.visibility !== 'Hidden'
    if (isTakenOver && !asked.has(name) && ![form.valueAt(safeName)].flat().every(isEmpty)) form.setAside(safeName)
  }
}
