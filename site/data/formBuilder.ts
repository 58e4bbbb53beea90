/*
 * Builds form definitions as nested plain objects: fields go into sections, sections into a form.
 * Each form carries a full schema and a short summary made from the same arguments, so id, name
 * and category agree in both. Details from the caller are spread after the defaults and win, and
 * fieldsOf walks the nesting back to a flat list.
 */
import { FormType } from '../../src/api/enumerations.ts'
import type { FormSchema } from '../../src/api/records.ts'

export const { EVENT, PROFILE, DATABASE } = FormType

/**
 * Numbers and flags are written as text too, such as '10' or 'True'.
 */
type Properties = Record<string, string | null>

export interface Criteria {
  formType?: string
  formId?: number
  matchAll: boolean
  filters: { fieldName: string; operator: string; value: string }[]
}

export interface Field {
  name: string
  formItemType?: string
  type: { type: string }
  instructions?: string
  options?: string[]
  scores?: string[]
  defaultValue?: string
  required?: boolean
  defaultsToLastKnownValue?: boolean
  multipleRecords?: boolean
  applicableWhen?: Criteria
  properties: Properties
  [member: string]: unknown
}

export interface Section {
  name: string
  instructions?: string
  applicableWhen?: Criteria
  properties: Properties
  children: { value: Field }[]
}

/**
 * The schema's children are a tuple of exactly one root, which holds the sections; fieldsOf relies
 * on that when it reads children[0].
 */
export interface Form {
  type: number
  schema: FormSchema & { children: [{ children: Section[] }]; properties: Properties }
  summary: {
    id: number
    name: string
    namePlural: string
    mainCategory: string
    categoryIcon: string
    isReadOnly: boolean
    groupEntryEnabled: boolean
  }
  /** Only coaches and administrators get it. */
  staffOnly?: boolean
  /** Athletes may look at its entries and not write any. */
  readOnlyForAthletes?: boolean
}

type FormDetails = {
  plural?: string
  category?: string
  icon?: string
  instructions?: string
  properties?: Properties
  clickableCriteria?: Record<string, Criteria>
  groupEntry?: boolean
} & Pick<Form, 'staffOnly' | 'readOnlyForAthletes'>

/**
 * Without a plural, a name that ends in 's' stays as it is and others get one: 'Injury Report'
 * becomes 'Injury Reports'. Names like 'Activity' have to bring their own. Given properties are
 * merged over the two defaults here, whereas section and field replace theirs whole. The access
 * flags land on the form itself, outside schema and summary.
 */
export const form = (
  type: number,
  id: number,
  name: string,
  {
    plural,
    category = '',
    icon = '',
    instructions = '',
    properties = {},
    clickableCriteria = {},
    groupEntry = true,
    ...access
  }: FormDetails,
  sections: Section[],
): Form => ({
  type,
  schema: {
    id,
    name,
    instructions,
    mainCategory: category,
    category,
    purpose: '',
    locked: false,
    clickableCriteria,
    properties: { mobile: 'True', 'category-icon': icon, ...properties },
    children: [{ children: sections }],
  },
  summary: {
    id,
    name,
    namePlural: plural ?? (name.endsWith('s') ? name : `${name}s`),
    mainCategory: category,
    categoryIcon: icon,
    isReadOnly: false,
    groupEntryEnabled: groupEntry,
  },
  ...access,
})

type SectionDetails = Partial<Pick<Section, 'instructions' | 'applicableWhen' | 'properties'>>

/**
 * Each field is wrapped as { value }, the shape that fieldsOf unwraps.
 */
export const section = (name: string, details: SectionDetails, fields: Field[]): Section => ({
  name,
  properties: {},
  ...details,
  children: fields.map((value) => ({ value })),
})

/**
 * Field has an index signature, so Omit leaves nothing but that signature: details may carry extra
 * members such as formId, and the compiler doesn't check the types of the named ones here.
 */
type FieldDetails = Partial<Omit<Field, 'name' | 'formItemType' | 'type'>>

/**
 * Details come last, which is how column turns multipleRecords on over the default false.
 */
export const field = (formItemType: string, name: string, details: FieldDetails = {}): Field => ({
  name,
  formItemType,
  type: { type: 'FormItem' },
  required: false,
  defaultsToLastKnownValue: false,
  multipleRecords: false,
  properties: {},
  ...details,
})

/** A column of a table: consecutive columns of a section make up one table. */
export const column = (formItemType: string, name: string, details: FieldDetails = {}): Field =>
  field(formItemType, name, { ...details, multipleRecords: true })

/** A field that shows entries of another form, a report about them, or a dashboard. */
export const embedded = (
  kind: 'FormRelatedEvent' | 'FormReport' | 'FormDashboard',
  name: string,
  details: FieldDetails,
): Field => ({ name, type: { type: kind }, properties: {}, ...details })

export const when = (fieldName: string, operator: string, value: string): Criteria => ({
  formType: 'EVENT',
  matchAll: true,
  filters: [{ fieldName, operator, value }],
})

/**
 * Keeps the order of sections and of fields within them, with columns and embedded fields
 * included.
 */
export const fieldsOf = ({ schema }: Form): Field[] =>
  schema.children[0].children.flatMap((part) => part.children.map((item) => item.value))
