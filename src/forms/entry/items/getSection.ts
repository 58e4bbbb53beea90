import { type Field, groupsToShow, type Section } from '@/forms/engine'

/** The table that columns make up which follow each other. */
export interface TableItem {
  /** The name of the first column. */
  key: string
  section: Section
  fields: readonly Field[]
  /** The table's settings are those of its first column. */
  masterFieldSettings: Field['properties']
  /** From 1 on, in a section with several tables. */
  tableCount: number | undefined
}

export type SectionItem = Field | TableItem

export const isTableItem = (item: SectionItem): item is TableItem => 'masterFieldSettings' in item

/** What a section shows, in its order. */
export function getSection(section: Section, isGroupEntry: boolean): SectionItem[] {
  const groups = groupsToShow(section, isGroupEntry)
  const hasSeveralTables = groups.filter(([first]) => first.isTable).length > 1
  let tableCount = 0
  return groups.map((fields) => {
    const [first] = fields
    if (!first.isTable) return first
    if (hasSeveralTables) tableCount++
    return {
      key: first.name,
      section,
      fields,
      masterFieldSettings: first.properties,
      tableCount: tableCount || undefined,
    }
  })
}
