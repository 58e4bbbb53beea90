import {
  applies,
  createTranslatorFunction,
  type Field,
  type FormViewModel,
  type Section,
  shownItems,
} from '@/forms/engine'
import { observeFields } from '@/state'

import type { FormState } from '../values'
import { getSection, type SectionItem } from './getSection'

interface SectionsSource {
  readonly viewModel: FormViewModel
  readonly form: Pick<FormState, 'values'>
}

/** A section as it stands on the screen. */
export interface SectionEntry {
  name: string
  /** May hold HTML. */
  instructions: string | undefined
  data: readonly SectionItem[]
  key: string
}

/** Where an item stands among the shown sections. */
export interface ItemLocation {
  sectionIndex: number
  itemIndex: number
}

export interface ItemRow extends ItemLocation {
  kind: 'item'
  key: string
  /** One, or the columns of a table. */
  fields: readonly [Field, ...Field[]]
  section: ShownSection
}

/** What is drawn as one piece. What it needs for that is worked out only then. */
export type SectionRow = ItemRow | { kind: 'top' | 'bottom'; key: string; section: ShownSection }

/** The sections and fields that the form shows for what it holds now. Changes that show or hide nothing don't matter here. */
export class ShownSections {
  private readonly sections: readonly ShownSection[]

  constructor(source: SectionsSource) {
    const { sections } = source.viewModel.selectedForm
    this.sections = sections.map((section, index) => new ShownSection(source, section, index))
    observeFields(this, { except: ['sections'] })
  }

  get rows(): readonly SectionRow[] {
    return this.shown.flatMap((section, sectionIndex): SectionRow[] => [
      { kind: 'top', key: `${section.key} top`, section },
      ...section.items.map(({ fields, itemIndex }): ItemRow => ({
        kind: 'item',
        key: `${section.key} ${itemIndex} ${fields[0].name}`,
        fields,
        section,
        sectionIndex,
        itemIndex,
      })),
      { kind: 'bottom', key: `${section.key} bottom`, section },
    ])
  }

  /** The first row with an error, if the given ones have a row. */
  indexOfError(errors: Readonly<Record<string, string>>) {
    return this.indexOf(({ safeName }) => safeName in errors)
  }

  /** The first row with such a field; -1 when none shows. */
  indexOf(isWanted: (field: Field) => boolean) {
    return this.rows.findIndex((row) => row.kind === 'item' && row.fields.some(isWanted))
  }

  /** The first row whose instructions have a part of that name; -1 when none has. */
  indexOfPart(name: string) {
    const hasPart = (text = '') => text.includes(`="${name}"`) || text.includes(`='${name}'`)
    return this.rows.findIndex((row) =>
      row.kind === 'item'
        ? row.fields.some(({ translationKeys }) => hasPart(translationKeys.instructions?.default))
        : row.kind === 'top' && hasPart(row.section.entry.instructions),
    )
  }

  /** In the order of the form. */
  get shown() {
    return this.sections.filter(({ isShown }) => isShown)
  }
}

export class ShownSection {
  readonly key: string
  private readonly source: SectionsSource
  private readonly section: Section

  constructor(source: SectionsSource, section: Section, index: number) {
    this.key = `${section.name}-${index}`
    this.source = source
    this.section = section
    observeFields(this, { except: ['key', 'source', 'section'] })
  }

  /** A group entry has no use for a section without fields. */
  get isShown() {
    return applies(this.section, this.showing) && (!this.showing.isGroupEntry || this.items.length > 0)
  }

  get entry(): SectionEntry {
    const { name, instructions } = this.section.translationKeys
    const translate = createTranslatorFunction(this.source.viewModel.i18n)
    return {
      name: name ? translate(name) : '',
      instructions: instructions && translate(instructions),
      data: getSection(this.section, this.showing.isGroupEntry),
      key: this.key,
    }
  }

  get items() {
    return shownItems(this.section, this.showing)
  }

  private get showing() {
    const { form, viewModel } = this.source
    return { values: form.values, isGroupEntry: viewModel.params.isGroupEntry }
  }
}
