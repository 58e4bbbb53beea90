import { observeFields } from '@/state'

/** Why a form, or one of its entries, has not arrived. */
export interface FormFailure {
  formName: string
  failure: unknown
}

/** A text is shown as it is. */
export type SyncError = string | FormFailure

export const NOTHING_CHOSEN = 'Please select at least one data point to sync.'

/** What people have to know of the last syncs. */
export class SyncErrors {
  list: readonly SyncError[] = []

  constructor() {
    observeFields(this)
  }

  setErrors = (errors: readonly SyncError[]) => {
    this.list = errors
  }

  /** Lists a text once, or takes it off the list. */
  setError = (text: string, remove = false) => {
    const others = this.list.filter((error) => error !== text)
    if (remove) this.list = others
    else if (others.length === this.list.length) this.list = [...this.list, text]
  }

  fail(formName: string, failure: unknown) {
    this.list = [...this.list, { formName, failure }]
  }

  /** The form is tried anew, or somebody else has signed in. */
  forget(formName?: string) {
    this.list = this.list.filter(
      (error) => typeof error === 'string' || (formName !== undefined && error.formName !== formName),
    )
  }
}
