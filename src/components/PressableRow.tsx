import type { ReactNode } from 'react'
import { type StyleProp, TouchableOpacity, type TouchableOpacityProps, View, type ViewStyle } from 'react-native'

import { useTheme } from '@/theme'

export interface PressableRowProps extends Omit<TouchableOpacityProps, 'style' | 'children'> {
  style?: StyleProp<ViewStyle>
}

interface Content {
  children: ReactNode
  /** Stands at the end of the row and may hold buttons of its own. */
  aside?: ReactNode
}

/**
 * A row that can be pressed anywhere. A screen reader takes a button as one thing and passes over the buttons inside it,
 * so a row with an aside is one button (its children) beside others, and a single surface for fingers only.
 */
export const PressableRow = ({ children, aside, style, ...touchable }: PressableRowProps & Content) => {
  const { applyStyle } = useTheme()
  const rowStyle = [applyStyle('flex-row items-center'), style]

  if (!touchable.onPress && !touchable.onLongPress) {
    return (
      <View {...touchable} style={rowStyle}>
        {children}
        {aside}
      </View>
    )
  }
  if (!aside) {
    return (
      <TouchableOpacity role="button" {...touchable} style={rowStyle}>
        {children}
      </TouchableOpacity>
    )
  }
  return (
    <TouchableOpacity {...touchable} accessible={false} focusable={false} role="none" style={rowStyle}>
      <TouchableOpacity
        role="button"
        {...touchable}
        onLayout={undefined}
        testID={undefined}
        style={applyStyle('flex-1 flex-row items-center self-stretch')}
      >
        {children}
      </TouchableOpacity>
      {aside}
    </TouchableOpacity>
  )
}
