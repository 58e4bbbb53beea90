import { type Field, type FormContext, type FieldOwner } from './Field'
import { unreadColumn } from './entryFormat'
import { escapedName } from './escapedName'
import type { SimpleFormJSON } from './SimpleFormJSON'
import { recordOf } from './recordOf'
import { type FormTable, Section, sectionToTables, type WholeTable } from './Section'
import {
  convertFormToInstructionsKey,
  convertFormToKey,
  convertFormToSaveOptionKey,
  withKeysOfTheirOwn,
} from './translationKeys'

export interface FormSettings {
  /** False for a form that is only shown. */
  isWritable?: boolean
  /** What the signed-in user is. */
  userACoach?: boolean
  userAnAthlete?: boolean
}

/** A form as the server defines it. Nothing in it changes while somebody fills it in. */
export class Form extends recordOf<Omit<SimpleFormJSON, 'sections'>>() implements FormContext {
  readonly isWritable: boolean
  readonly userIsACoach: boolean
  readonly userIsAnAthlete: boolean
  readonly sections: readonly Section[]
  readonly formFields: readonly Field[]
  readonly tables: readonly WholeTable[]
  private names: FormContext['translatableNames'] | undefined
  private openedIn: FieldOwner | undefined

  constructor({ sections, ...members }: SimpleFormJSON, settings: FormSettings = {}) {
    super(members)
    this.isWritable = settings.isWritable ?? true
    this.userIsACoach = settings.userACoach ?? false
    this.userIsAnAthlete = settings.userAnAthlete ?? true
    this.sections = sections.map((section) => new Section(section, this))
    this.formFields = this.sections.flatMap(({ fields }) => fields)
    this.tables = this.sections.flatMap(sectionToTables).map((table) => this.withUnread(table))
  }

  /** The state of the form while it is open. A definition that nobody has opened has none. */
  get owner() {
    if (!this.openedIn) throw new Error(`The form "${this.name}" isn't open`)
    return this.openedIn
  }

  openIn(owner: FieldOwner) {
    this.openedIn = owner
  }

  get translatableNames() {
    return (this.names ??= {
      fields: withKeysOfTheirOwn(this.formFields.map(({ name }) => name)),
      sections: withKeysOfTheirOwn(this.sections.map(({ name }) => name)),
    })
  }

  get translationKeys() {
    const { name, saveAndLockText, instructions } = this
    const isHealthForm = name.includes('HealthKit')
    return {
      name: { key: convertFormToKey(name), default: (isHealthForm && this.properties['form-plural']) || name },
      ...(saveAndLockText && {
        saveAndLockText: { key: convertFormToSaveOptionKey(name, 'saveAndLock'), default: saveAndLockText },
      }),
      ...(instructions && {
        instructions: { key: convertFormToInstructionsKey(name), default: instructions },
      }),
    }
  }

  private withUnread({ fields }: FormTable): WholeTable {
    const shown = new Set(fields.map(({ name }) => name))
    const columns = this.tableColumns.filter((names) => names.some((name) => shown.has(name))).flat()
    return { fields, unreadKeys: columns.map((name) => escapedName(unreadColumn(name))) }
  }
}
