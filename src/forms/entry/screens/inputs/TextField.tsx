/*
 * Sets readOnly and multiline by the form item type; for a 'Related Event Summary', multiline
 * depends on its concatenate property.
 */
import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

export const TextField = (field: FieldInputProps) => {
  const { formItemType, properties } = field
  if (formItemType === 'Related Event Summary') {
    return <TypedInput readOnly field={field} multiline={properties.concatenate === 'True'} />
  }
  return <TypedInput field={field} multiline={formItemType === 'Paragraph Text'} />
}
