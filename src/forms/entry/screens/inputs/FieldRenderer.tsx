import { createElement } from 'react'

import { type FieldInput, type FieldInputProps } from './contract'
import { BleInputField } from './BleInputField'
import { FIELD_TYPE_COMPONENTS } from './fieldTypes'
import { StoredValue } from './StoredValue'

const INPUTS: Readonly<Record<string, FieldInput>> = FIELD_TYPE_COMPONENTS

/** Draws the input that fits the field. */
export const FieldRenderer = (field: FieldInputProps) => {
  const Input = inputOf(field)
  return Input ? createElement(Input, field) : null
}

function inputOf({ isEmbedded, properties, formItemType = '' }: FieldInputProps) {
  if (isEmbedded) return StoredValue
  if (properties['bluetooth-device-bluetooth-input']) return BleInputField
  return INPUTS[formItemType]
}
