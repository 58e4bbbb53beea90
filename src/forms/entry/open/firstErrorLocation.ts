import { escapedName } from '@/forms/engine'

import { isTableItem, type ItemLocation, type SectionEntry } from '../items'

/** Where the first field stands that has an error, as the form orders them. */
export function firstErrorLocation(
  errors: Readonly<Record<string, string>>,
  fieldNames: readonly string[],
  sectionData: readonly SectionEntry[],
): ItemLocation | undefined {
  const name = fieldNames.find((fieldName) => escapedName(fieldName) in errors)
  for (const [sectionIndex, { data }] of sectionData.entries()) {
    const itemIndex = data.findIndex((item) =>
      isTableItem(item) ? item.fields.some((field) => field.name === name) : item.name === name,
    )
    if (itemIndex !== -1) return { sectionIndex, itemIndex }
  }
  return undefined
}
