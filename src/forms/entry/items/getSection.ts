import {
  escapedName,
  type Field,
  type FormViewModel,
  groupColumns,
  type Section,
  sectionToTables,
} from '@/forms/engine'
import type { I18n } from '@/i18n'

import { createTranslatorFunction } from '../createTranslatorFunction'
import { embeddedEventProperties, embeddedReportProperties } from './embeddedProperties'

/** A field with all that its input needs. Its values are those of the form when it opened: they don't change. */
export type FieldItem = ReturnType<typeof toFieldItem>

/** The table that columns make up which follow each other. */
export interface TableItem {
  /** The name of the first column. */
  key: string
  sectionName: string | null
  isTable: true
  fields: readonly FieldItem[]
  /** The table's settings are those of its first column. */
  masterFieldSettings: Field['properties']
  readOnly: boolean
  /** From 1 on, in a section with several tables. */
  tableCount: number | undefined
}

export type SectionItem = FieldItem | TableItem

export const isTableItem = (item: SectionItem): item is TableItem => 'masterFieldSettings' in item

interface SectionOptions {
  /** The entry can only be looked at. */
  isPreview: boolean
  viewModel: Pick<FormViewModel, 'i18n' | 'params'>
}

/** What a section shows, in its order. */
export function getSection(section: Section, { isPreview, viewModel }: SectionOptions): SectionItem[] {
  const hasSeveralTables = sectionToTables(section).length > 1
  const toItem = (field: Field) => toFieldItem(field, section, isPreview, viewModel.i18n)
  let tableCount = 0
  return groupColumns(fieldsToShow(section, viewModel.params.isGroupEntry)).map((group) => {
    const [first] = group
    if (!first.isTable) return toItem(first)
    if (hasSeveralTables) tableCount++
    return {
      key: first.name,
      sectionName: section.name,
      isTable: true,
      fields: group.map(toItem),
      masterFieldSettings: first.properties,
      readOnly: isPreview,
      tableCount: tableCount || undefined,
    }
  })
}

/** Without those that the form hides from everybody, whatever else stands in the entry. */
export function fieldsToShow({ fields }: Pick<Section, 'fields'>, isGroupEntry: boolean) {
  return fields.filter((field) => {
    const { properties, isTable } = field
    if (field.isEmbeddedReport && !field.embeddedReportData) return false
    // A hidden column stays with its table, whose calculations may need it.
    if (!isGroupEntry) return properties.visibility !== 'Hidden' || isTable
    return (
      properties.visibility !== 'Hidden' &&
      properties['show-in-group-mode'] !== 'No' &&
      field.formItemType !== 'Related Event Summary' &&
      !field.isEmbedded
    )
  })
}

function toFieldItem(field: Field, section: Section, isPreview: boolean, i18n: I18n) {
  const translate = createTranslatorFunction(i18n)
  const { name, instructions } = field.translationKeys
  return {
    // oxlint-disable-next-line typescript/no-misused-spread -- the field's data, without its methods
    ...field,
    sectionName: section.name,
    key: field.name,
    /** Where the form holds its value. */
    safeName: escapedName(field.name),
    translationName: translate(name),
    /** May hold HTML. */
    translationInstructions: instructions ? translate(instructions) : field.instructions,
    readOnly: isPreview,
    canBeEntered: field.canBeEntered,
    entryIsRestricted: field.entryIsRestricted,
    isConditionalQuestion: field.isConditionalQuestion,
    parsedConditionalOptions: field.parsedConditionalOptions,
    convertOptionToTranslationKey: (option: string) => field.convertOptionToTranslationKey(option),
    ...(field.isEmbeddedEvent && { embeddedEventProperties: embeddedEventProperties(field) }),
    ...(field.isEmbeddedReport && { embeddedReportProperties: embeddedReportProperties(field) }),
  }
}
