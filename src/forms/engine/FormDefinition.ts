import type { DateSelection } from '@/api'

/** What is inside the server's definition of a form. The app reads it member by member, and trusts none of them. */

export interface ClickableCriterion {
  matchAll: boolean
  filters: readonly { fieldName: string | null; operator: string | null; value: string | null }[]
}

/** When a section or field shows, or which linked records count. */
export interface ApplicableWhen {
  formType?: unknown
  filters: readonly Readonly<Record<string, unknown>>[]
  /** All filters must hold, else any of them. */
  matchAll: boolean
}

/** A field of any kind. What its members mean stands in `readField`. */
export interface SchemaField {
  name: string
  /** Says that the field is an embedded one. */
  type: { type: string }
  instructions: string | null
  formItemType: string
  options: readonly string[] | null
  defaultValue: string
  required: boolean
  defaultsToLastKnownValue: boolean
  multipleRecords: boolean
  applicableWhen: ApplicableWhen | null
  properties: Readonly<Record<string, string | null>> | null
  scores: readonly string[] | null
  formId: number | null
  fieldNames: readonly string[] | null
  appliesTo: ApplicableWhen | null
  dateSelection: DateSelection | null
  dashboardBuilderId: number | null
  startMonthShift: number | null
  endMonthShift: number | null
}

export interface SchemaItem {
  value: SchemaField
}

export interface SchemaSection {
  name: string | null
  instructions: string | null
  applicableWhen: ApplicableWhen | null
  properties: Readonly<Record<string, string | null>> | null
  children: readonly SchemaItem[]
}
