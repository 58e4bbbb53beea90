/*
 * Renders a centred text box for a single character and restyles it while it has focus. The focus
 * state also feeds usePlainDigits, whose result is spread last and so wins over both the defaults
 * and the caller's props.
 */
import { type Ref, useState } from 'react'
import { TextInput, type TextInputInstance, type TextInputProps } from 'react-native'

import { styled, useTheme } from '@/theme'

import { noOutline } from './noOutline'
import { usePlainDigits } from './plainDigits'

interface DigitInputProps extends TextInputProps {
  inputRef?: Ref<TextInputInstance> | undefined
  hasError?: boolean | undefined
}

const Box = styled(
  TextInput,
  'w-12 h-14 p-0 text-center text-2xl text-grayscale-50 rounded-md bg-grayscale-900 border border-grayscale-600',
  { isFocused: 'border-2 border-grayscale-100', hasError: 'border-danger-500', readOnly: 'text-grayscale-600' },
)

/** One box of a code that is typed digit by digit. */
export const DigitInput = ({ inputRef, onFocus, onBlur, style, ...input }: DigitInputProps) => {
  const { getColor } = useTheme()
  // The caller's onFocus and onBlur are taken out of the other props and called from the handlers
  // below, so that they add to this tracking and don't replace it.
  const [isFocused, setIsFocused] = useState(false)
  const plainDigits = usePlainDigits({ keyboardType: 'number-pad', ...input }, isFocused)
  return (
    <Box
      ref={inputRef}
      isFocused={isFocused}
      keyboardType="number-pad"
      maxLength={1}
      onBlur={(event) => {
        setIsFocused(false)
        onBlur?.(event)
      }}
      onFocus={(event) => {
        setIsFocused(true)
        onFocus?.(event)
      }}
      selectionColor={getColor('text-brand-500')}
      style={[noOutline, style]}
      {...input}
      {...plainDigits}
    />
  )
}
