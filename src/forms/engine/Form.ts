/*
 * Turns the simplified definition into the sections, fields and tables that the rest of the app
 * reads. The constructor builds the sections first, then gathers their fields and tables, and
 * hands itself to each section as the context its fields work with. What depends on the signed-in
 * user comes later through `openIn`, and the fields reach it by way of `owner`. Translation keys
 * are worked out when asked for.
 */
import { type Field, type FormContext, type FieldOwner } from './Field'
import { unreadColumn, unreadRow } from './entryFormat'
import { escapedName } from './escapedName'
import type { getFormProperties } from './formProperties'
import type { SimpleFormJSON } from './SimpleFormJSON'
import { type FormTable, Section, sectionToTables, type WholeTable } from './Section'
import {
  convertFormToInstructionsKey,
  convertFormToKey,
  convertFormToSaveOptionKey,
  withKeysOfTheirOwn,
} from './translationKeys'

export interface FormUse {
  /** False for a form that is only shown. */
  isWritable?: boolean
  /** What the signed-in user is. */
  userACoach?: boolean
  /**
   * Counts as true when left out, unlike `userACoach`.
   */
  userAnAthlete?: boolean
}

/** A form as the server defines it. Nothing in it changes while somebody fills it in. */
export class Form implements FormContext {
  readonly id: number
  readonly name: string
  /** How it is shown, saved and locked. */
  readonly settings: ReturnType<typeof getFormProperties>
  readonly properties: SimpleFormJSON['properties']
  readonly validationData: SimpleFormJSON['validationData']
  readonly names: ReadonlySet<string>
  readonly columnNames: ReadonlySet<string>
  readonly unshownFields: SimpleFormJSON['unshownFields']
  readonly tableColumns: SimpleFormJSON['tableColumns']
  readonly isWritable: boolean
  readonly userIsACoach: boolean
  readonly userIsAnAthlete: boolean
  readonly sections: readonly Section[]
  readonly formFields: readonly Field[]
  readonly tables: readonly WholeTable[]
  private translatable: FormContext['translatableNames'] | undefined
  private openedIn: FieldOwner | undefined

  constructor(
    { sections, validationData, names, columnNames, unshownFields, tableColumns, ...settings }: SimpleFormJSON,
    { isWritable = true, userACoach = false, userAnAthlete = true }: FormUse = {},
  ) {
    this.id = settings.id
    this.name = settings.name
    // Whatever the constructor doesn't take out by name, including the id, name and properties.
    this.settings = settings
    this.properties = settings.properties
    this.validationData = validationData
    this.names = new Set(names)
    this.columnNames = new Set(columnNames)
    this.unshownFields = unshownFields
    this.tableColumns = tableColumns
    this.isWritable = isWritable
    this.userIsACoach = userACoach
    this.userIsAnAthlete = userAnAthlete
    // The sections receive a form that is still being built: `formFields` isn't set yet, so
    // reading `translatableNames` in their constructors would throw.
    this.sections = sections.map((section) => new Section(section, this))
    this.formFields = this.sections.flatMap(({ fields }) => fields)
    // Needs `tableColumns`, which `withUnread` reads, to be set already.
    this.tables = this.sections.flatMap(sectionToTables).map((table) => this.withUnread(table))
  }

  /** The state of the form while it is open. A definition that nobody has opened has none. */
  get owner() {
    if (!this.openedIn) throw new Error(`The form "${this.name}" isn't open`)
    return this.openedIn
  }

  /**
   * A later call replaces the owner, and fields see the new one at once because they ask the form
   * each time.
   */
  openIn(owner: FieldOwner) {
    this.openedIn = owner
  }

  /**
   * Kept after the first request, which is sound because the names never change.
   */
  get translatableNames() {
    return (this.translatable ??= {
      fields: withKeysOfTheirOwn(this.formFields.map(({ name }) => name)),
      sections: withKeysOfTheirOwn(this.sections.map(({ name }) => name)),
    })
  }

  get translationKeys() {
    const { name, saveAndLockText, instructions } = this.settings
    // Only the default text becomes the plural; the key still comes from the name. A missing or
    // empty plural falls back to the name.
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

  /**
   * Adds the keys for what couldn't be read in a table. A group of columns counts as a whole once
   * one of its names is shown: with the groups [A, B] and [C], a table showing only B gets the
   * keys of A and B, then one for its rows.
   */
  private withUnread({ fields }: FormTable): WholeTable {
    const shown = new Set(fields.map(({ name }) => name))
    const columns = this.tableColumns.filter((names) => names.some((name) => shown.has(name))).flat()
    return { fields, unreadKeys: [...columns.map(unreadColumn), unreadRow({ fields })].map(escapedName) }
  }
}
