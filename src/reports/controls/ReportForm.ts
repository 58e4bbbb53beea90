import { when } from 'mobx'

import { type FormSchema, FormType } from '@/api'
import type { useForms } from '@/forms/entry'
import { type FilterableField, schemaFields } from '@/forms/filters'
import { askServer, type Connection } from '@/offline'
import { Fetched, observeFields } from '@/state'

export interface ReportFormParts {
  readonly forms: Pick<
    ReturnType<typeof useForms>,
    'allEventForms' | 'allProfileForms' | 'eventForms' | 'getFormById' | 'profileForms'
  >
  readonly offline: Connection
}

/** What the form of a report can be asked for. */
export class ReportForm {
  private readonly found = new Fetched<FormSchema>('[REPORTS]')
  // Without a first value it would not be observable, and whoever watches `isEventForm` would not hear of it.
  private formId: number | null = null
  private readonly parts: ReportFormParts

  constructor(parts: ReportFormParts) {
    this.parts = parts
    observeFields(this, { except: ['found', 'parts'] })
  }

  /** Null until it is known. */
  get schema() {
    return this.found.value
  }

  /** Why it could not be fetched, if so. */
  get failure() {
    return this.found.failure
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
    this.formId = formId ?? null
    this.found.clear()
    if (formId === undefined) return
    const { forms, offline } = this.parts
    await this.found.fetch(async () => {
      // A report can open sooner than the lists of forms are there.
      await when(() => forms.eventForms !== null && forms.profileForms !== null)
      const type = this.isEventForm ? FormType.EVENT : FormType.PROFILE
      const schema = await askServer(offline, forms.getFormById(type, formId))
      if (!schema) throw new Error('The server knows no form with this id')
      return schema
    })
  }
}
