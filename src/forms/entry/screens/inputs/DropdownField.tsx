/*
 * Hands a field's value, as text, and its translated options to a Dropdown, which gets a filter
 * only where the form item type is 'Search List'.
 */
import { Dropdown } from '@/components'

import { asText } from '../../values'
import type { FieldInputProps } from './contract'

export const DropdownField = ({ formItemType, name, translationName, value, ...field }: FieldInputProps) => (
  <Dropdown
    aria-label={translationName}
    hasError={field.hasError}
    name={name}
    onChange={field.onChange}
    options={field.translatedOptions}
    readOnly={field.readOnly}
    showFilter={formItemType === 'Search List'}
    value={asText(value)}
  />
)
