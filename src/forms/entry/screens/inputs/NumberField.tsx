import { fieldType } from '@/forms/engine'

import { NUMBER_KEYBOARD, withPoints } from '../../values'
import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

export const NumberField = (input: FieldInputProps) => (
  <TypedInput
    input={input}
    keyboardType={NUMBER_KEYBOARD}
    returnKeyType="done"
    toValue={fieldType(input.field.formItemType)?.holds === 'wholeNumber' ? withoutThousands : withPoints}
  />
)

/**
 * Who types "10,000" or "10.000" for a whole number means ten thousand, and a point would make it 10. With a comma it is no
 * whole number, and the form says so.
 */
const withoutThousands = (text: string) =>
  /[.,]\d{3}$/.test(text.trim()) ? text.trim().replaceAll('.', ',') : withPoints(text)
