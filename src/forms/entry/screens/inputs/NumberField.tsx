import { device } from '@/platform/device'

import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

/** Half the world types a comma before the decimals. What has two marks then is no number, and the form says so. */
const withPoints = (text: string) => text.trim().replaceAll(',', '.')

export const NumberField = (input: FieldInputProps) => (
  <TypedInput
    input={input}
    keyboardType={device.platform === 'ios' ? 'numbers-and-punctuation' : 'numeric'}
    returnKeyType="done"
    toValue={withPoints}
  />
)
