import { when } from 'mobx'

import type { FormSummary } from '@/forms/engine'

export interface EventForms {
  /** Null until there has been an answer. */
  readonly eventForms: readonly unknown[] | null
  readonly eventFailure: unknown
  getFormSummaryById: (id: number) => FormSummary | undefined
}

/** Nothing for a form that the user doesn't have. A list that isn't there yet, or could not be fetched, doesn't say so. */
export async function findEventForm(forms: EventForms, id: number) {
  await when(() => forms.eventForms !== null)
  const form = forms.getFormSummaryById(id)
  if (!form && forms.eventFailure) throw forms.eventFailure
  return form
}
