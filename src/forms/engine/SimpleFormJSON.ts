import type { SchemaField, SchemaSection } from './FormDefinition'
import type { getFormProperties } from './formProperties'

export interface SliderSettings {
  type: 'Slider'
  sliderOptionsDisplay: string | null | undefined
  showEmptySliderOptions: string | null | undefined
}

export type SimpleField = SchemaField & {
  additionalProperties?: SliderSettings | null
  isVisible?: boolean
  /** A column of a table: it has one value for each row. */
  isTable?: boolean
  isEmbeddedEvent?: boolean
  isEmbeddedReport?: boolean
  isEmbeddedDashboard?: boolean
}

export type SimpleSection = Omit<SchemaSection, 'children'> & { fields: readonly SimpleField[] | undefined }

/** What the validation needs to know of a field. A limit that is null or not a number is none. */
export interface ValidationDataItem {
  name: string
  required: boolean | undefined
  formItemType: string | undefined
  maxValue: number | null
  minValue: number | null
  maxItems: number
  maxFilesCount: number
  isTable: boolean
  invalidIf: string | null
  invalidIfMessage: string | null
  /** Who may enter the field. */
  entryRequirement: string | null
  restrictionPolicy: string | null
  sectionRestrictionPolicy: string | null | undefined
}

export type SimpleFormJSON = ReturnType<typeof getFormProperties> & {
  validationData: readonly ValidationDataItem[]
  sections: readonly SimpleSection[]
}
