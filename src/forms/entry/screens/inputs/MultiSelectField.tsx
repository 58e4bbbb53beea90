/*
 * Hands a field's value, as text, and its translated options to a MultiSelect, and passes its
 * changes on as they come.
 */
import { MultiSelect } from '@/components'

import { asText } from '../../values'
import type { FieldInputProps } from './contract'

export const MultiSelectField = ({ translationName, value, ...field }: FieldInputProps) => (
  <MultiSelect
    aria-label={translationName}
    hasError={field.hasError}
    onChange={field.onChange}
    readOnly={field.readOnly}
    translatedOptions={field.translatedOptions}
    value={asText(value)}
  />
)
