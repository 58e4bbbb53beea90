import type { StyleProp, TextStyle } from 'react-native'

import { useTheme } from '@/theme'

import { Body } from './texts'

interface FieldErrorTextProps {
  error?: string | undefined
  style?: StyleProp<TextStyle>
}

/** What is wrong with the input above it. */
export const FieldErrorText = ({ error, style }: FieldErrorTextProps) => {
  const { applyStyle } = useTheme()
  if (!error) return null
  return (
    <Body role="alert" style={[applyStyle('mt-1 text-danger-400'), style]}>
      {error}
    </Body>
  )
}
