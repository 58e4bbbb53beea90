/*
 * Fills its parent from edge to edge and centres a Busy in it. The test identifier stays on the
 * covering view, and what is left goes on to Busy.
 */
import type { ComponentProps } from 'react'
import { StyleSheet, View } from 'react-native'

import { useTheme } from '@/theme'

import { Busy } from './Busy'

interface BusyPageProps extends ComponentProps<typeof Busy> {
  testID?: string
}

/** Covers a web page until it is there. */
export const BusyPage = ({ testID, ...busy }: BusyPageProps) => {
  const { applyStyle } = useTheme()
  return (
    <View style={[StyleSheet.absoluteFill, applyStyle('justify-center bg-accent-900')]} testID={testID}>
      <Busy {...busy} />
    </View>
  )
}
