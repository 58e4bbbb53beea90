import { when } from 'mobx'

import { FormType } from '@/api'
import type { FormSummary } from '@/forms/engine'

export interface UserForms {
  /** Null until there has been an answer. */
  readonly eventForms: readonly unknown[] | null
  readonly profileForms: readonly unknown[] | null
  readonly eventFailure: unknown
  readonly profileFailure: unknown
  readonly allEventForms: readonly FormSummary[]
  readonly allProfileForms: readonly FormSummary[]
}

/** Nothing for a form that the user doesn't have. A list that isn't there yet, or could not be fetched, doesn't say so. */
export async function findUserForm(forms: UserForms, type: FormType, id: number) {
  const [groups, all, failure] =
    type === FormType.PROFILE
      ? (['profileForms', 'allProfileForms', 'profileFailure'] as const)
      : (['eventForms', 'allEventForms', 'eventFailure'] as const)
  await when(() => forms[groups] !== null)
  const form = forms[all].find((candidate) => candidate.id === id)
  if (!form && forms[failure]) throw forms[failure]
  return form
}
