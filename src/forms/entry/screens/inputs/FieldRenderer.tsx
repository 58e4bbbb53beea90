/*
 * Picks the component that fits a field and draws it with the props it was given, or nothing where
 * none fits.
 */
import { createElement } from 'react'

import type { Field } from '@/forms/engine'

import type { FieldInput, FieldInputProps } from './contract'
import { FIELD_TYPE_COMPONENTS, SPECIAL_INPUTS } from './fieldTypes'

const INPUTS: Readonly<Record<string, FieldInput>> = FIELD_TYPE_COMPONENTS

/**
 * The special inputs are asked first and the first match wins, so they can override the field's
 * type.
 */
const inputOf = (field: Field) =>
  SPECIAL_INPUTS.find(({ isFor }) => isFor(field))?.Input ?? INPUTS[field.formItemType ?? '']

/** Draws the input that fits the field. */
export const FieldRenderer = (input: FieldInputProps) => {
  const Input = inputOf(input.field)
  return Input ? createElement(Input, input) : null
}
