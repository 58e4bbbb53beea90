import { Field, type FormContext } from './Field'
import type { ApplicableWhen } from './FormDefinition'
import type { SimpleSection } from './SimpleFormJSON'
import { convertSectionToInstructionsKey, convertSectionToKey, type TranslationKeyWithDefault } from './translationKeys'

export class Section {
  readonly name: string | null
  /** May hold HTML. */
  readonly instructions: string | null
  readonly applicableWhen: ApplicableWhen | null
  readonly properties: SimpleSection['properties']
  readonly fields: readonly Field[]
  private readonly form: FormContext
  private keys: { name?: TranslationKeyWithDefault; instructions?: TranslationKeyWithDefault } | undefined

  constructor({ name, instructions, applicableWhen, properties, fields }: SimpleSection, form: FormContext) {
    this.name = name
    this.instructions = instructions
    this.applicableWhen = applicableWhen
    this.properties = properties
    this.fields = fields.map((field) => new Field(field, form, properties['Restriction.Policies']))
    this.form = form
  }

  get formName() {
    return this.form.name
  }

  get translationKeys() {
    return (this.keys ??= this.makeKeys())
  }

  private makeKeys() {
    const { formName, name, instructions } = this
    const hasKey = !name || this.form.translatableNames.sections.has(name)
    return {
      ...(name && { name: { key: hasKey ? convertSectionToKey(formName, name) : '', default: name } }),
      ...(instructions && {
        instructions: { key: hasKey ? convertSectionToInstructionsKey(formName, name) : '', default: instructions },
      }),
    }
  }
}

export interface FormTable {
  fields: readonly Field[]
}

/** A table, and the form keys of what its rows may hold that the app can't show or read. Few entries have any of it. */
export interface WholeTable extends FormTable {
  unreadKeys: readonly string[]
}

/** Table fields that follow each other are the columns of one table. */
export function sectionToTables({ fields }: Pick<Section, 'fields'>): FormTable[] {
  return groupColumns(fields)
    .filter(([first]) => first.isTable)
    .map((columns) => ({ fields: columns }))
}

export type FieldGroup = readonly [Field, ...Field[]]

/** A plain field is a group of its own, and the columns of a table are one. */
export function groupColumns(fields: readonly Field[]): FieldGroup[] {
  const groups: [Field, ...Field[]][] = []
  for (const field of fields) {
    const last = groups.at(-1)
    if (field.isTable && last?.[0].isTable) last.push(field)
    else groups.push([field])
  }
  return groups
}
