import type { FormValues, SaveSettings } from '@/forms/engine'

import type { ReadyForm } from './ReadyForm'
import type { SaveOptionKey } from './saveOptions'

type SaveResult = { errors: Record<string, string> } | { savedValues: FormValues }

/**
 * Saves what the form holds, with what is still being typed and the sums that follow from it. Gives what is wrong with
 * the entry if it can't be saved as it is; rejects when the server or the device doesn't take it.
 */
export async function saveEntry(
  { viewModel, form, calculator }: ReadyForm,
  key: SaveOptionKey,
  settings: SaveSettings,
): Promise<SaveResult> {
  form.setSubmitting(true)
  try {
    form.flush()
    await calculator.settle()
    form.touchAll()
    const errors = form.validateForm()
    if (Object.keys(errors).length > 0) return { errors }

    const savedValues = { ...form.values }
    const entry = viewModel.draftEvent
    const wasLocked = entry.locked
    if (key === 'saveAndLock') viewModel.setEventLocked(true)
    try {
      await viewModel.handleSave(savedValues, settings)
    } catch (error) {
      // Otherwise a later save by another option would lock the entry for good.
      entry.setLocked(wasLocked)
      throw error
    }
    form.startFrom(savedValues)
    return { savedValues }
  } finally {
    form.setSubmitting(false)
  }
}
