/*
 * Draws a field as radio buttons. 'True / False' and 'Yes / No' keep their own type, any other
 * becomes 'Single Selection', and the chosen option is passed on as text.
 */
import { RadioButtonSelect } from '@/components'

import { asText } from '../../values'
import type { FieldInputProps } from './contract'

export const SelectionField = ({ formItemType, translationName, value, ...field }: FieldInputProps) => (
  <RadioButtonSelect
    aria-label={translationName}
    hasError={field.hasError}
    onChange={(option) => field.onChange(String(option))}
    readOnly={field.readOnly}
    translatedOptions={field.translatedOptions}
    type={formItemType === 'True / False' || formItemType === 'Yes / No' ? formItemType : 'Single Selection'}
    value={asText(value)}
  />
)
