import type { ComponentType } from 'react'
import { View } from 'react-native'

/** Keeps a story away from the edges. */
export const Margin = (Story: ComponentType) => (
  <View style={{ margin: 16 }}>
    <Story />
  </View>
)
