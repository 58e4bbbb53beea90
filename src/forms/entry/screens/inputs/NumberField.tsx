import { device } from '@/platform/device'

import { withPoints } from '../../values'
import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

export const NumberField = (input: FieldInputProps) => (
  <TypedInput
    input={input}
    keyboardType={device.platform === 'ios' ? 'numbers-and-punctuation' : 'numeric'}
    returnKeyType="done"
    toValue={withPoints}
  />
)
