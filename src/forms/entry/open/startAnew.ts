import { nearestQuarter } from '@/forms/engine'

import { setUnaskedAside } from './followConditions'
import type { ReadyForm } from './ReadyForm'

/**
 * Whoever opens a form in the evening and fills it in the next morning means the morning: a new entry that nobody has
 * touched begins once more, with the time and the dates of now.
 */
export async function startAnew({ viewModel, form, calculator }: ReadyForm) {
  const { isNewEvent, isProfileForm, openedEvent, fieldsToBeCalculated } = viewModel
  const isOutdated = Number(openedEvent.startTime) !== Number(nearestQuarter(new Date()))
  if (!isNewEvent || isProfileForm || form.dirty || !isOutdated) return
  viewModel.setupNewEvent()
  const calculated = new Set(fieldsToBeCalculated)
  form.setFieldValues(Object.entries(viewModel.getInitialValues()).filter(([key]) => !calculated.has(key)))
  setUnaskedAside({ viewModel, form })
  form.startFrom(form.all)
  await calculator.calculateFields()
  for (const key of calculated) form.keepAsStored(key)
}
