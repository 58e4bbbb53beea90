import { type FormSchema, FormType, IFormService, isRefusal } from '@/api'
import { Form, isStillFor, klFormToSimpleJSON } from '@/forms/engine'
import type { OfflineEntryError, OfflineQueueEntry } from '@/storage'

import { missing } from '../failures'
import { openFormOf, readEvent } from './queuedEntry'

/** Whether the server still takes entries of the forms that they were made with. It is asked once for each form. */
export class FormCheck {
  private readonly formIds: ReadonlySet<number>
  private readonly schemas = new Map<number, FormSchema>()

  private constructor(formIds: ReadonlySet<number>) {
    this.formIds = formIds
  }

  /** Rejects when the user's forms can't be had: that isn't the same as no forms. */
  static async begin() {
    const forms = await IFormService.getSummaryList(FormType.EVENT)
    if (!Array.isArray(forms)) throw missing('The list of forms')
    return new FormCheck(new Set(forms.map(({ id }) => id)))
  }

  /**
   * The form as it is now, or why it doesn't take the entry any more. Rejects when the form can't be had. Staff may have
   * extended it by fields that the app doesn't show, and filled them in.
   */
  async findForm(entry: OfflineQueueEntry): Promise<FormSchema | OfflineEntryError> {
    const { formId } = entry
    if (formId === null || !this.formIds.has(formId)) return 'noPermission'
    try {
      const schema = this.schemas.get(formId) ?? (await IFormService.getById(FormType.EVENT, formId))
      if (!schema) throw missing(`The form ${formId}`)
      this.schemas.set(formId, schema)
      const form = new Form(klFormToSimpleJSON(schema))
      return isStillFor(readEvent(entry).values, openFormOf(entry), form) ? schema : 'schemaMismatch'
    } catch (error) {
      // Only the list of forms tells whether the user has lost the right to one. So this is tried again.
      throw isRefusal(error) ? missing(`The form ${formId}`) : error
    }
  }
}
