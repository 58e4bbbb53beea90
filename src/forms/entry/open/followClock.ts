import { isToday } from 'date-fns'

import { nearestQuarter } from '@/forms/engine'
import { lifecycle } from '@/platform/lifecycle'

import { startWith } from './followConditions'
import type { ReadyForm } from './ReadyForm'

const MINUTE = 60_000

/**
 * Whoever opens a form in the evening and fills it in the next morning means the morning. So a new entry that nobody has
 * touched starts anew when the app comes back to the front, and with the day on a tablet that is always on. `onStart` is told
 * of that. Ends when the returned function is called.
 */
export function followClock(ready: ReadyForm, isSaving: () => boolean, onStart: () => void) {
  const renew = async () => {
    if (!isSaving() && (await startAnew(ready))) onStart()
  }
  const stop = lifecycle.onStateChange((state) => state === 'active' && void renew())
  const clock = setInterval(() => !isToday(ready.viewModel.openedEvent.startTime) && void renew(), MINUTE)
  return () => {
    stop()
    clearInterval(clock)
  }
}

/** With the time and the dates of now. Tells whether it did. */
async function startAnew({ viewModel, form, calculator }: ReadyForm) {
  const { isNewEvent, isProfileForm, openedEvent, fieldsToBeCalculated } = viewModel
  const isOutdated = Number(openedEvent.startTime) !== Number(nearestQuarter(new Date()))
  // The server can have it without an answer, or some entries of a group.
  const { ids, unproven } = viewModel.sentEntries.note
  const hasLeft = ids.size + unproven.length > 0
  if (!isNewEvent || hasLeft || isProfileForm || form.dirty || !isOutdated) return false
  viewModel.setupNewEvent()
  const calculated = new Set(fieldsToBeCalculated)
  startWith(
    { viewModel, form },
    Object.entries(viewModel.getInitialValues()).filter(([key]) => !calculated.has(key)),
  )
  form.startFrom(form.all)
  await calculator.calculateFields()
  for (const key of calculated) form.keepAsStored(key)
  return true
}
