import type { DateSelection, FormSchema } from '@/api'

/** What is inside the server's definition of a form. */
export interface FormDefinition extends FormSchema {
  /** By the position of the save option that depends on it, in double quotes. */
  clickableCriteria?: Readonly<Record<string, ClickableCriterion>>
  /** The sections stand in the first one. */
  children?: ({ children?: readonly SchemaSection[] } | null)[]
}

/** Settings as texts by key. */
export type SchemaProperties = Readonly<Record<string, string | null>>

export interface ClickableCriterion {
  formId?: number | null
  matchAll?: boolean | null
  filters: readonly { fieldName: string | null; operator: string | null; value: string | null }[]
}

type Optional<Members> = { [Key in keyof Members]?: Members[Key] | undefined }

/** When a section or field shows, or which linked records count. */
export interface ApplicableWhen {
  formType: string
  filters: readonly Readonly<Record<string, string | boolean | number | Date | null>>[]
  /** All filters must hold, else any of them. */
  matchAll: boolean
}

/** A field of any kind, as the server defines it. */
export type SchemaField = { name: string } & Optional<{
  /** May hold HTML. */
  instructions: string | null
  formItemType: string
  options: readonly string[] | null
  defaultValue: string
  required: boolean
  /** A new entry starts with the value of the previous one. */
  defaultsToLastKnownValue: boolean
  applicableWhen: ApplicableWhen | null
  properties: SchemaProperties | null
  /** One for each option. */
  scores: readonly string[] | null

  /** Embedded fields show records of a linked form: those of its fields, for the records that meet the rule. */
  formId: number | null
  fieldNames: readonly string[] | null
  appliesTo: ApplicableWhen | null
  dateSelection: DateSelection | null
  dashboardBuilderId: number | null
  /** Months before today where the list of entries to link starts and ends; -1 for none. */
  startMonthShift: number | null
  endMonthShift: number | null
}>

export interface SchemaItem {
  value?: SchemaField & { multipleRecords?: boolean; type?: { type?: string } }
}

export type SchemaSection = Optional<{
  name: string | null
  /** May hold HTML. */
  instructions: string | null
  applicableWhen: ApplicableWhen | null
  properties: SchemaProperties | null
}> & { children?: readonly (SchemaItem | null)[] }
