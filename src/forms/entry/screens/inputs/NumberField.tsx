/*
 * A TypedInput with a number keyboard, whose text goes through enteredText with the field's type
 * before it is stored.
 */
import { enteredText, NUMBER_KEYBOARD } from '../../values'
import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

export const NumberField = (input: FieldInputProps) => (
  <TypedInput
    input={input}
    keyboardType={NUMBER_KEYBOARD}
    returnKeyType="done"
    toValue={(text) => enteredText(text, input.field.formItemType)}
  />
)
