import { useEffect, useRef } from 'react'
import type { StyleProp, TextStyle } from 'react-native'

import { useTheme } from '@/theme'

import { announce } from './announce'
import { Body } from './texts'

interface FieldErrorTextProps {
  error?: string | undefined
  id?: string | undefined
  style?: StyleProp<TextStyle>
}

/** What is wrong with the input above it. */
export const FieldErrorText = ({ error, id, style }: FieldErrorTextProps) => {
  const { applyStyle } = useTheme()
  // An error that was there before the field came into view has been heard.
  const heard = useRef(error)
  useEffect(() => {
    if (error && error !== heard.current) announce(error)
    heard.current = error
  }, [error])

  if (!error) return null
  return (
    <Body id={id} style={[applyStyle('mt-1 text-danger-400'), style]} testID="field-error">
      {error}
    </Body>
  )
}
