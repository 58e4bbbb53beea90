import { createElement } from 'react'

import type { FieldInput, FieldInputProps } from './contract'
import { FIELD_TYPE_COMPONENTS, SPECIAL_INPUTS } from './fieldTypes'

const INPUTS: Readonly<Record<string, FieldInput>> = FIELD_TYPE_COMPONENTS

/** Draws the input that fits the field. */
export const FieldRenderer = (input: FieldInputProps) => {
  const { field } = input
  const special = SPECIAL_INPUTS.find(({ isFor }) => isFor(field))
  const Input = special?.Input ?? INPUTS[field.formItemType ?? '']
  return Input ? createElement(Input, input) : null
}
