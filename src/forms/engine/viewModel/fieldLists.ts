import { escapedName } from '../escapedName'
import type { Field } from '../Field'

/** The types whose values the calculation engine writes. */
export const CALCULATION_FIELD_TYPES: readonly string[] = [
  'Calculation',
  'Text Calculation',
  'Option Calculation',
  'Personal Details',
  'Linked Value',
  'Linked Text',
  'Linked Option',
  'Date Calculation',
  'Entered On',
  'Age Calculation',
  'Duration Calculation',
  'Time Calculation',
  'Linked Date',
  'Linked Time',
  'Average',
  'Sum',
  'Minimum',
  'Maximum',
  'Time Difference Calculation',
  'Profile Linked Value',
  'Profile Linked Text',
  'Profile Linked Option',
  'Profile Linked Date',
  'Table Calculation',
  'Table Text Calculation',
  'Table Option Calculation',
  'Table Date Calculation',
]

/** A new entry starts with the previous entry's value of these. */
export const HISTORICAL_CALCULATION_FIELD_TYPES: readonly string[] = [
  'History Calculation',
  'History Text Calculation',
  'Historical Date Calculation',
]

export const UPLOAD_FIELD_TYPES: readonly string[] = ['Image', 'Document', 'Documents']

export type FieldLists = ReturnType<typeof fieldListsOf>

/** The fields that need more than being filled in, by their form keys and in form order. */
export function fieldListsOf(fields: readonly Field[]) {
  const calculatedFields = fields.filter(
    ({ formItemType = '', properties }) =>
      formItemType === 'Related Event Summary' ||
      (CALCULATION_FIELD_TYPES.includes(formItemType) && properties['deferred-calculation'] !== 'No'),
  )
  const keysOf = (applies: (field: Field, type: string) => boolean) =>
    fields.filter((field) => applies(field, field.formItemType ?? '')).map(({ name }) => escapedName(name))
  return {
    calculatedFields,
    fieldsToBeCalculated: calculatedFields.map(({ name }) => escapedName(name)),
    fieldsToBeUploaded: keysOf((_, type) => UPLOAD_FIELD_TYPES.includes(type)),
    enteredByFieldNames: keysOf((_, type) => type === 'Entered By'),
    embeddedEventFieldNames: keysOf(({ isEmbeddedEvent }) => isEmbeddedEvent),
    embeddedReportFieldNames: keysOf(({ isEmbeddedReport }) => isEmbeddedReport),
    embeddedEventSummaryFieldNames: keysOf((_, type) => type === 'Related Event Summary'),
    /** The fields of linked forms that the summaries read. */
    embeddedEventFieldsToBeCalculated: fields.flatMap(({ formItemType, properties }) => {
      const summarised = properties['relatedevent-fieldname']
      return formItemType === 'Related Event Summary' && summarised ? [escapedName(summarised)] : []
    }),
    fieldsDefaultToLast: keysOf(({ defaultsToLastKnownValue }) => defaultsToLastKnownValue),
    /** As the form gives them, not escaped. */
    fieldNamesSortedByOrder: fields.map(({ name }) => name),
  }
}
