import type { CurrentStorage, OfflineForm, OSIICSEntry } from '@/storage'

import type { FetchedDatabase } from './CopySource'
import { inUse, withDatabases, withoutForms } from './keptDatabases'
import { readCopy } from './readCopy'

/** What is fetched of a form at one time. */
export interface FetchedForm {
  form: OfflineForm
  /** The databases that its fields choose from. */
  databaseIds: readonly number[]
  /** Those of them that could be had. */
  databases: readonly FetchedDatabase[]
  /** Those that the server offers, if one of its fields asks for them. */
  injuryCodes: readonly OSIICSEntry[]
}

/** Copies of older versions may lack their text: their download had failed. */
const isWhole = ({ schema }: OfflineForm) => Boolean(schema) && schema !== 'null'

/**
 * The copies of forms and databases in the settings of the account that is open. They are there as soon as it opens, and
 * gone when it closes.
 */
export class KeptForms {
  private readonly current: CurrentStorage

  constructor(current: CurrentStorage) {
    this.current = current
  }

  /** Whose copies these are; null while nobody is signed in. */
  get account() {
    return this.current.openSettings?.storage ?? null
  }

  get forms() {
    return (this.current.kept?.offlineFormData ?? []).filter(isWhole)
  }

  get databases() {
    return inUse(this.current.kept?.offlineDatabases ?? [])
  }

  /** Gives whether the account is still open. What is answered later than that is for nobody. */
  whileOpen() {
    const { account } = this
    return () => account !== null && this.account === account
  }

  /** In the place of the copy that there is. */
  keep({ form, databaseIds, databases, injuryCodes }: FetchedForm) {
    const { forms } = this
    const index = forms.findIndex(({ id }) => id === form.id)
    const fetched = databases.map(({ copy }) => copy)
    this.current.keep({
      offlineFormData: index === -1 ? [...forms, form] : forms.with(index, form),
      offlineDatabases: withDatabases(this.databases, { formId: form.id, ids: databaseIds, fetched }),
      ...(injuryCodes.length > 0 && { offlineOSIICSDatabase: injuryCodes }),
    })
  }

  /** With the databases and linked forms that only they use. */
  remove(isGone: (formId: number) => boolean) {
    if (!this.forms.some(({ id }) => isGone(id))) return
    const left = this.forms.filter(({ id }) => !isGone(id))
    const linkedIds = new Set(left.flatMap((form) => readCopy(form).linkedFormIds.filter((id) => id !== form.id)))
    const used = left.filter((form) => !readCopy(form).isForLinksOnly || linkedIds.has(form.id))
    this.current.keep({
      offlineFormData: used,
      offlineDatabases: withoutForms(this.databases, (formId) => !used.some(({ id }) => id === formId)),
    })
  }
}
