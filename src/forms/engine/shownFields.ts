import type { Field } from './Field'
import { conditionalFilter } from './matchesCriteria'
import { type FieldGroup, groupColumns, type Section } from './Section'

/** What decides which parts of a form are shown. */
export interface Showing {
  readonly values: Readonly<Record<string, unknown>>
  readonly isGroupEntry: boolean
}

/** The athletes of a group share one grid and differ in their answers, so there everything applies. */
export const applies = ({ applicableWhen }: Section | Field, { values, isGroupEntry }: Showing) =>
  isGroupEntry || conditionalFilter(values, applicableWhen)

const isHidden = ({ properties }: Field) => properties.visibility === 'Hidden'

const askedBy = ({ applicableWhen }: Section | Field) =>
  (applicableWhen?.filters ?? []).flatMap(({ fieldName }) => (typeof fieldName === 'string' ? [fieldName] : []))

/**
 * The fields that a form asks for under a condition, with what tells whether it holds for the answers of one person.
 * Nobody is asked for hidden ones: forms calculate with them.
 */
export function conditionalFields(sections: readonly Section[]) {
  const columns = new Set(
    sections.flatMap(({ fields }) => fields.filter(({ isTable }) => isTable)).map(({ name }) => name),
  )
  return sections.flatMap((section) =>
    section.fields.flatMap((field) => {
      // What one row of a table says is no rule for a whole column, which shows in any case.
      const isByRow = field.isTable && askedBy(field).some((name) => columns.has(name))
      const parts = isByRow ? [section] : [section, field]
      if (isHidden(field) || !parts.some(({ applicableWhen }) => applicableWhen?.filters.length)) return []
      return {
        field,
        /** The names of the fields that the condition asks. */
        decidedBy: parts.flatMap(askedBy),
        isAsked: (values: Showing['values']) => parts.every((part) => applies(part, { values, isGroupEntry: false })),
      }
    }),
  )
}

/** The fields of a section without those that the form hides from everybody, whatever stands in the entry. */
function fieldsToShow({ fields }: Pick<Section, 'fields'>, isGroupEntry: boolean) {
  return fields.filter((field) => {
    const { properties, isTable } = field
    if (field.isEmbeddedReport && !field.embeddedReportData) return false
    // A hidden column stays with its table, whose calculations may need it.
    if (!isGroupEntry) return !isHidden(field) || isTable
    return (
      !isHidden(field) &&
      properties['show-in-group-mode'] !== 'No' &&
      field.formItemType !== 'Related Event Summary' &&
      !field.isEmbedded
    )
  })
}

/**
 * The same, with the columns of a table together, unless all of them are hidden. Two tables stay two when nothing shows
 * between them: a row of one has nothing to do with that of the other.
 */
export function groupsToShow(section: Pick<Section, 'fields'>, isGroupEntry: boolean) {
  const toShow = new Set(fieldsToShow(section, isGroupEntry))
  return groupColumns(section.fields).flatMap((group): FieldGroup[] => {
    const [first, ...others] = group.filter((field) => toShow.has(field))
    return first && group.some((field) => !isHidden(field)) ? [[first, ...others]] : []
  })
}

/** The plain fields and tables that a section shows, with their places among all of its items. */
export function shownItems(section: Section, showing: Showing) {
  return groupsToShow(section, showing.isGroupEntry).flatMap((fields, itemIndex) => {
    const [first] = fields
    // A table shows, whatever its columns do.
    return first.isTable || applies(first, showing) ? [{ fields, itemIndex }] : []
  })
}

/** The names of all fields that the user sees now, on the screen or not. Nobody could mend what is wrong in another. */
export function visibleFieldNames(sections: readonly Section[], showing: Showing): ReadonlySet<string> {
  const names = new Set<string>()
  for (const section of sections) {
    if (!applies(section, showing)) continue
    for (const field of shownItems(section, showing).flatMap(({ fields }) => fields)) {
      if (!isHidden(field) && applies(field, showing)) names.add(field.name)
    }
  }
  return names
}
