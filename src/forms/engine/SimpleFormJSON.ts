import type { ApplicableWhen } from './FormDefinition'
import type { getFormProperties } from './formProperties'
import type { SimpleField } from './readField'
import type { Settings } from './settings'

export interface SimpleSection {
  name: string | null
  /** May hold HTML. */
  instructions: string | null
  applicableWhen: ApplicableWhen | null
  properties: Settings<'Restriction.Policies'>
  fields: readonly SimpleField[]
}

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
  invalidIf: string | null | undefined
  invalidIfMessage: string | null | undefined
}

export type SimpleFormJSON = ReturnType<typeof getFormProperties> & {
  validationData: readonly ValidationDataItem[]
  sections: readonly SimpleSection[]
  /** Of all fields, whether or not the app shows them. */
  names: readonly string[]
  /** Those of tables among them. */
  columnNames: readonly string[]
  /** The names of plain fields that are filled in elsewhere, and that the app can't show. */
  unshownFields: readonly string[]
  /** The names that each table's rows hold values under, with those that the app can't show. */
  tableColumns: readonly (readonly string[])[]
}
