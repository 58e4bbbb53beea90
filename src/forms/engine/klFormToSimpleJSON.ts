import type { FormSchema } from '@/api'

import type { FormDefinition, SchemaItem, SchemaSection } from './FormDefinition'
import { FormFieldTypes } from './FormItemTypes'
import { formItemTypeProperties } from './FormItemTypesUtil'
import { getFormProperties, propertyReader } from './formProperties'
import type { SimpleField, SimpleFormJSON, SimpleSection, ValidationDataItem } from './SimpleFormJSON'

const EMBEDDED_KINDS: Readonly<Record<string, Partial<SimpleField>>> = {
  FormRelatedEvent: { isEmbeddedEvent: true },
  FormReport: { isEmbeddedReport: true },
  FormDashboard: { isEmbeddedDashboard: true },
}

const RENDERED_TYPES: ReadonlySet<string | undefined> = new Set(FormFieldTypes)

/** The server's definition of a form, reduced to what the app works with. Equal definitions give equal results. */
export function klFormToSimpleJSON(schema: FormSchema): SimpleFormJSON {
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- the server's own record, which the app only reads
  const form = schema as FormDefinition
  const validationData: ValidationDataItem[] = []
  const sections = getSimplifiedSections(form, validationData)
  return { ...getFormProperties(form), validationData, sections }
}

export function getSimplifiedSections({ children }: FormDefinition, validationData: ValidationDataItem[]) {
  return (children?.[0]?.children ?? []).map((section) => simplifySection(section, validationData))
}

/** Appends the validation of the section's fields to the list. */
export function simplifySection(section: SchemaSection, validationData: ValidationDataItem[]): SimpleSection {
  const restrictionPolicy = section.properties?.['Restriction.Policies']
  return {
    name: section.name,
    instructions: section.instructions,
    applicableWhen: section.applicableWhen,
    properties: section.properties,
    fields: section.children
      ?.map((item) => simplifyFieldItem(item, validationData, restrictionPolicy))
      .filter((field) => field !== undefined),
  }
}

/** Nothing for a field that the app doesn't show. */
export function simplifyFieldItem(
  item: SchemaItem | null,
  validationData: ValidationDataItem[],
  sectionRestrictionPolicy: string | null | undefined,
): SimpleField | undefined {
  const value = item?.value
  if (!value) return undefined
  const embedded = EMBEDDED_KINDS[value.type?.type ?? '']
  if (embedded) return { ...value, ...embedded }

  const { text, holds } = propertyReader(value.properties)
  if (holds('matrix', 'true')) return undefined

  const isTable = value.multipleRecords === true
  if ('formItemType' in value) {
    validationData.push({
      name: value.name,
      required: value.required,
      formItemType: value.formItemType,
      maxValue: limit(text('maximum-value', undefined)),
      minValue: limit(text('minimum-value', undefined)),
      maxItems: maxItems(text('maxiumumn-number-items', undefined), value.formItemType),
      maxFilesCount: Number(text('max-files-count', undefined)),
      isTable,
      invalidIf: text('invalid-if', ''),
      invalidIfMessage: text('invalid-if-message', ''),
      entryRequirement: text('field-entry-restriction', ''),
      restrictionPolicy: text('Restriction.Policies', ''),
      sectionRestrictionPolicy,
    })
  }
  if (!RENDERED_TYPES.has(value.formItemType)) return undefined

  return {
    name: value.name,
    instructions: value.instructions,
    formItemType: value.formItemType,
    options: value.options,
    defaultValue: value.defaultValue,
    required: value.required,
    defaultsToLastKnownValue: value.defaultsToLastKnownValue,
    applicableWhen: value.applicableWhen,
    properties: value.properties,
    scores: value.scores,
    additionalProperties:
      value.formItemType === 'Slider'
        ? {
            type: 'Slider',
            sliderOptionsDisplay: text('slider-options-display', undefined),
            showEmptySliderOptions: text('show-empty-slider-options', undefined),
          }
        : null,
    isVisible: true,
    isTable,
  }
}

function limit(text: string | null | undefined) {
  return text === null || text === '' ? null : Number(text)
}

/** The number may be followed by a word: "2 areas". */
function maxItems(text: string | null | undefined, formItemType: string | undefined) {
  const maximum = Number.parseInt(text ?? '', 10)
  if (!Number.isNaN(maximum)) return maximum
  const { isBodyAreaField, isOSICSField } = formItemTypeProperties(formItemType)
  if (isBodyAreaField) return 1
  return isOSICSField ? 3 : Number.NaN
}
