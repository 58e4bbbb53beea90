import { useEffect, useRef } from 'react'
import type { StyleProp, TextStyle } from 'react-native'

import { useTheme } from '@/theme'

import { announce } from './announce'
import { Body } from './texts'

export interface FieldErrorTextProps {
  error?: string | undefined
  /** The input is drawn only while it's near the screen: an error that comes with it has been heard. */
  comesIntoView?: boolean | undefined
  id?: string | undefined
  style?: StyleProp<TextStyle>
}

/** What is wrong with the input above it. */
export const FieldErrorText = ({ error, comesIntoView = false, id, style }: FieldErrorTextProps) => {
  const { applyStyle } = useTheme()
  const heard = useRef(comesIntoView ? error : undefined)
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
