/*
 * Draws a checkbox with its label as one pressable row, so that a press on the text counts too. It
 * keeps no state: the mark follows `checked`, which the parent has to change.
 */
import { type StyleProp, type ViewStyle } from 'react-native'

import { styled, useTheme } from '@/theme'

import { CheckboxMark } from './CheckboxMark'
import { Label } from './texts'
import { Touchable } from './Touchable'

interface LabeledCheckboxProps {
  label: string
  checked: boolean
  /**
   * Gets no value; the caller works out the new one from its own `checked`.
   */
  onChange: () => void
  hasError?: boolean | undefined
  labelTestID?: string | undefined
  containerStyle?: StyleProp<ViewStyle>
}

const Row = styled(Touchable, 'flex-row items-center')

export const LabeledCheckbox = (props: LabeledCheckboxProps) => {
  const { applyStyle } = useTheme()
  return (
    <Row
      aria-checked={props.checked}
      hitSlop={applyStyle('inset-2')}
      onPress={props.onChange}
      role="checkbox"
      style={props.containerStyle}
    >
      <CheckboxMark checked={props.checked} hasError={props.hasError} />
      <Label style={applyStyle('flex-1 ml-2')} testID={props.labelTestID}>
        {props.label}
      </Label>
    </Row>
  )
}
