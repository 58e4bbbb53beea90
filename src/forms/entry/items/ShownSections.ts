import { makeAutoObservable } from 'mobx'

import type { Field, FormViewModel, Section } from '@/forms/engine'

import { createTranslatorFunction } from '../createTranslatorFunction'
import { conditionalFilter, type FormState } from '../values'
import { getSection, isTableItem, type SectionItem } from './getSection'

interface SectionsSource {
  readonly viewModel: FormViewModel
  readonly form: Pick<FormState, 'values'>
  /** The entry can only be looked at. */
  readonly isPreview: boolean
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
  item: SectionItem
}

/** What is drawn as one piece. */
export type SectionRow = ItemRow | { kind: 'top' | 'bottom'; key: string; section: SectionEntry }

/** The sections and fields that the form shows for what it holds now. A change that shows or hides nothing changes nothing here. */
export class ShownSections {
  private readonly source: SectionsSource
  private readonly sections: readonly ShownSection[]

  constructor(source: SectionsSource) {
    this.source = source
    this.sections = source.viewModel.selectedForm.sections.map(
      (section, index) => new ShownSection(source, section, index),
    )
    makeAutoObservable<this, 'source' | 'sections'>(this, { source: false, sections: false })
  }

  get sectionData(): readonly SectionEntry[] {
    const { isGroupEntry } = this.source.viewModel.params
    return this.shown.map(({ entry }) => entry).filter(({ data }) => !isGroupEntry || data.length > 0)
  }

  get rows(): readonly SectionRow[] {
    return this.shown.flatMap(({ entry, visibleItems }, sectionIndex): SectionRow[] => [
      { kind: 'top', key: `${entry.key} top`, section: entry },
      ...visibleItems.map(({ item, itemIndex }) => ({
        kind: 'item' as const,
        key: `${entry.key} ${itemIndex} ${item.key}`,
        item,
        sectionIndex,
        itemIndex,
      })),
      { kind: 'bottom', key: `${entry.key} bottom`, section: entry },
    ])
  }

  private get shown() {
    return this.sections.filter(({ isShown }) => isShown)
  }
}

class ShownSection {
  private readonly source: SectionsSource
  private readonly section: Section
  private readonly index: number

  constructor(source: SectionsSource, section: Section, index: number) {
    this.source = source
    this.section = section
    this.index = index
    makeAutoObservable<this, 'source' | 'section' | 'index'>(this, { source: false, section: false, index: false })
  }

  get isShown() {
    return this.holds(this.section)
  }

  get entry(): SectionEntry {
    const { name, instructions } = this.section.translationKeys
    const translate = createTranslatorFunction(this.source.viewModel.i18n)
    return {
      name: name ? translate(name) : '',
      instructions: instructions && translate(instructions),
      data: getSection(this.section, this.source),
      key: `${this.section.name}-${this.index}`,
    }
  }

  /** A table shows, whatever its columns do. */
  get visibleItems() {
    return this.entry.data.flatMap((item, itemIndex) =>
      isTableItem(item) || this.holds(item) ? [{ item, itemIndex }] : [],
    )
  }

  private holds({ applicableWhen }: Pick<Field, 'applicableWhen'>) {
    const { viewModel, form } = this.source
    return viewModel.params.isGroupEntry || conditionalFilter(form.values, applicableWhen ?? {})
  }
}
