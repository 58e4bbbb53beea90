import { when } from 'mobx'

import { type FormSchema, FormType, logFailure } from '@/api'
import type { useForms } from '@/forms/entry'
import { type FilterableField, schemaFields } from '@/forms/filters'
import { askServer, type Connection } from '@/offline'
import { observeFields } from '@/state'

export interface ReportFormParts {
  readonly forms: Pick<
    ReturnType<typeof useForms>,
    'allEventForms' | 'allProfileForms' | 'eventForms' | 'getFormById' | 'profileForms'
  >
  readonly offline: Connection
}

/** What the form of a report can be asked for. */
export class ReportForm {
  /** Null until it is known. */
  schema: FormSchema | null = null
  /** Why they could not be fetched, if so. */
  failure: unknown = null
  // Without a first value it would not be observable, and whoever watches `isEventForm` would not hear of it.
  private formId: number | null = null
  private readonly parts: ReportFormParts

  constructor(parts: ReportFormParts) {
    this.parts = parts
    observeFields(this, { except: ['parts'] })
  }

  /** Null until they are known. */
  get fields(): readonly FilterableField[] | null {
    return this.schema && schemaFields(this.schema)
  }

  /** So is one that no list has, for such a list may have failed. */
  get isEventForm() {
    const { allEventForms, allProfileForms } = this.parts.forms
    const isOurs = ({ id }: { id: number }) => id === this.formId
    return allEventForms.some(isOurs) || !allProfileForms.some(isOurs)
  }

  /** The newest form counts. It never rejects. */
  async load(formId: number | undefined) {
    this.begin(formId)
    if (formId === undefined) return
    const { forms, offline } = this.parts
    try {
      // A report can open sooner than the lists of forms are there.
      await when(() => forms.eventForms !== null && forms.profileForms !== null)
      const type = this.isEventForm ? FormType.EVENT : FormType.PROFILE
      const schema = await askServer(offline, forms.getFormById(type, formId))
      if (!schema) throw new Error('The server knows no form with this id')
      if (this.formId === formId) this.take(schema)
    } catch (error) {
      logFailure('[REPORTS]', error)
      if (this.formId === formId) this.fail(error)
    }
  }

  private begin(formId: number | undefined) {
    this.formId = formId ?? null
    this.schema = null
    this.failure = null
  }

  private take(schema: FormSchema) {
    this.schema = schema
  }

  private fail(failure: unknown) {
    this.failure = failure
  }
}
