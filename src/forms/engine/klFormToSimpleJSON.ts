/*
 * Walks the nested definition of a form and builds the flat settings, the sections with their
 * fields, the validation entries and the names of what isn't shown. Sections come first, because
 * simplifying them also fills the validation list, and because the second walk needs the resulting
 * fields to tell which names of the definition are missing among them. Both walks read each level
 * through the checking readers, so a value of the wrong shape ends as an empty record, an empty
 * list or null instead of throwing.
 */
import { type FormSchema, readList, readRecord, readText } from '@/api'

import { DATE_FORMAT_STRING } from './entryFormat'
import type { SchemaField, SchemaItem, SchemaSection } from './FormDefinition'
import { getFormProperties } from './formProperties'
import { isFilledByItself } from './FormItemTypes'
import { maxItems } from './listFormats'
import { type EmbeddedKind, readField, readRule, type SimpleField } from './readField'
import { readSettings } from './settings'
import type { SimpleFormJSON, SimpleSection, ValidationDataItem } from './SimpleFormJSON'

const SECTION_SETTINGS = new Set(['Restriction.Policies'] as const)

/**
 * The key type is unknown so that an unchecked value from the server can be looked up as it is;
 * whatever isn't one of these texts finds nothing.
 */
const EMBEDDED_KINDS: ReadonlyMap<unknown, EmbeddedKind> = new Map([
  ['FormRelatedEvent', 'isEmbeddedEvent'],
  ['FormReport', 'isEmbeddedReport'],
  ['FormDashboard', 'isEmbeddedDashboard'],
])

/**
 * The server's definition of a form, reduced to what the app works with. Here it is checked, too: what has another shape
 * than a screen can draw counts as missing. Equal definitions give equal results.
 */
export function klFormToSimpleJSON(schema: FormSchema): SimpleFormJSON {
  // Filled as a side effect of the next call, in the order of the fields in the form.
  const validationData: ValidationDataItem[] = []
  const sections = getSimplifiedSections(schema, validationData)
  return { ...getFormProperties(schema), validationData, sections, ...findUnshown(schema, sections) }
}

function getSimplifiedSections(schema: FormSchema, validationData: ValidationDataItem[]) {
  return sectionsIn(schema).map((section) => simplifySection(section, validationData))
}

/**
 * Just the first child of the form is looked into; without one the list is empty.
 */
function sectionsIn({ children }: FormSchema) {
  const [holder] = readList(children)
  return readList(readRecord<FormSchema>(holder).children)
}

/** What entries hold beside the fields that the app shows, apart from what is worked out anew. */
function findUnshown(schema: FormSchema, sections: readonly SimpleSection[]) {
  // Names are compared across the whole form, so a field left out of one section counts as shown
  // if another section shows one of the same name.
  const shown = new Set(sections.flatMap(({ fields }) => fields.map(({ name }) => name)))
  const names: string[] = []
  const columnNames: string[] = []
  const unshownFields: string[] = []
  const tableColumns: string[][] = []
  for (const section of sectionsIn(schema)) {
    // The run of neighbouring columns that is being collected. A plain field or a new section ends
    // it: columns A and B, a field, then column C give [[A, B], [C]].
    let table: string[] | undefined
    for (const item of readList(readRecord<SchemaSection>(section).children)) {
      const field = readRecord<SchemaField>(readRecord<SchemaItem>(item).value)
      const [name, formItemType] = [readText(field.name), readText(field.formItemType)]
      if (name) (field.multipleRecords === true ? [names, columnNames] : [names]).forEach((list) => list.push(name))
      // A field whose type can't be read as text isn't listed as unshown, nor is one that is
      // filled by itself. The name still gets into the names above.
      const isUnshown = name && !shown.has(name) && formItemType !== null && !isFilledByItself(formItemType)
      if (field.multipleRecords !== true) {
        table = undefined
        if (isUnshown) unshownFields.push(name)
      } else {
        // The list is added at its first column and filled afterwards through the same reference.
        // It stays empty if no column of the run is shown or counts as unshown.
        if (!table) tableColumns.push((table = []))
        // A column that isn't shown is listed with its companion name for the date format as well;
        // a shown one just with its own.
        if (isUnshown) table.push(name, `${name}${DATE_FORMAT_STRING}`)
        else if (name && shown.has(name)) table.push(name)
      }
    }
  }
  return { names, columnNames, unshownFields, tableColumns }
}

/** Appends the validation of the section's fields to the list. */
function simplifySection(definition: unknown, validationData: ValidationDataItem[]): SimpleSection {
  const { name, instructions, applicableWhen, properties, children } = readRecord<SchemaSection>(definition)
  const settings = readSettings(properties, SECTION_SETTINGS)
  return {
    name: readText(name),
    instructions: readText(instructions),
    applicableWhen: readRule(applicableWhen),
    properties: settings,
    fields: readList(children)
      .map((item) => simplifyFieldItem(item, validationData))
      .filter((field) => field !== undefined),
  }
}

/** Nothing for a field that the app doesn't show. */
function simplifyFieldItem(item: unknown, validationData: ValidationDataItem[]): SimpleField | undefined {
  const { value } = readRecord<SchemaItem>(item)
  const { type, formItemType } = readRecord<SchemaField>(value)
  const embedded = EMBEDDED_KINDS.get(readRecord<{ type: string }>(type).type)
  // Returns before the matrix check and the validation below, so neither applies to embedded
  // kinds.
  if (embedded) return readField(value, embedded)

  const field = readField(value)
  const settings = field.properties
  if (settings.matrix === 'true') return undefined

  // Tests the raw value, not its text: a type of null still gets a validation entry, with an
  // undefined type in it.
  if (formItemType !== undefined) {
    const itemType = readText(formItemType) ?? undefined
    validationData.push({
      name: field.name,
      required: field.required,
      formItemType: itemType,
      maxValue: limit(settings['maximum-value']),
      minValue: limit(settings['minimum-value']),
      maxItems: maxItems(settings['maxiumumn-number-items'], itemType),
      maxFilesCount: Number(settings['max-files-count']),
      isTable: field.isTable,
      invalidIf: settings['invalid-if'],
      invalidIfMessage: settings['invalid-if-message'],
    })
  }
  // Comes after the push, so a field that readField gives no type is left out of the section while
  // its validation entry stays in the list.
  return field.formItemType && field
}

/**
 * An empty or null setting gives null, a missing one NaN, as does a text such as 'many'; ' 12.5 '
 * gives 12.5. Comparisons with NaN are false, but null compares as 0, so null has to be ruled out
 * before comparing.
 */
function limit(text: string | null | undefined) {
  return text === null || text === '' ? null : Number(text)
}
