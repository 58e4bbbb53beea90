/*
 * Goes through a form's fields once for each concern and gives lists that keep the form's order.
 * Most hold form keys, but `calculatedFields` holds the fields themselves. A field may be in
 * several lists or in none.
 */
import { escapedName } from '../escapedName'
import type { Field } from '../Field'
import { LOOKING_BACK_FIELD_TYPES, UPLOAD_FIELD_TYPES } from '../FormItemTypes'

export type FieldLists = ReturnType<typeof fieldListsOf>

/** What `FormViewModel` keeps of the fields that need more than being filled in. */
export function fieldListsOf(fields: readonly Field[]) {
  const calculatedFields = fields.filter(({ isCalculated }) => isCalculated)
  const keysOf = (applies: (field: Field) => boolean) => fields.filter(applies).map(({ safeName }) => safeName)
  return {
    calculatedFields,
    fieldsToBeCalculated: calculatedFields.map(({ safeName }) => safeName),
    /** Whether anything is worked out from the person's other entries. */
    looksBack: fields.some(({ formItemType }) => LOOKING_BACK_FIELD_TYPES.includes(formItemType)),
    fieldsToBeUploaded: keysOf(({ formItemType }) => UPLOAD_FIELD_TYPES.includes(formItemType)),
    enteredByFieldNames: keysOf(({ formItemType }) => formItemType === 'Entered By'),
    embeddedEventFieldNames: keysOf(({ isEmbeddedEvent }) => isEmbeddedEvent),
    embeddedReportFieldNames: keysOf(({ isEmbeddedReport }) => isEmbeddedReport),
    embeddedEventFieldsToBeCalculated: fields.flatMap(({ formItemType, properties }) => {
      // The property holds a plain name, which is escaped to serve as a form key. A summary
      // without it adds nothing, and two summaries of the same field leave its key here twice.
      const summarised = properties['relatedevent-fieldname']
      return formItemType === 'Related Event Summary' && summarised ? [escapedName(summarised)] : []
    }),
  }
}
