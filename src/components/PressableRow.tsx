import type { ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { useTheme } from '@/theme'

import { Touchable, type TouchableProps } from './Touchable'

export interface PressableRowProps extends Omit<TouchableProps, 'style' | 'children'> {
  style?: StyleProp<ViewStyle>
}

interface Content {
  children: ReactNode
  /** Stands at the end of the row and may hold buttons of its own. */
  aside?: ReactNode
  /** What the children need. The aside goes below them where that leaves it no room. */
  leastWidth?: number | undefined
}

/**
 * A row that can be pressed anywhere. A screen reader takes a button as one thing and passes over the buttons inside it,
 * so a row with an aside is one button (its children) beside others, and a single surface for fingers only.
 */
export const PressableRow = ({ children, aside, leastWidth, style, ...touchable }: PressableRowProps & Content) => {
  const { applyStyle } = useTheme()
  const rowStyle = [applyStyle('flex-row items-center'), style]

  if (!touchable.onPress && !touchable.onLongPress) {
    const { role, ...view } = touchable
    return (
      <View accessibilityRole={role} {...view} style={rowStyle}>
        {children}
        {aside}
      </View>
    )
  }
  if (!aside) {
    return (
      <Touchable {...touchable} style={rowStyle}>
        {children}
      </Touchable>
    )
  }
  return (
    <Touchable
      {...touchable}
      accessible={false}
      aria-checked={undefined}
      aria-expanded={undefined}
      aria-label={undefined}
      aria-selected={undefined}
      focusable={false}
      role="none"
      style={[rowStyle, leastWidth !== undefined && applyStyle('flex-wrap justify-end')]}
    >
      <Touchable
        {...touchable}
        onLayout={undefined}
        testID={undefined}
        style={[
          applyStyle('flex-1 flex-row items-center self-stretch'),
          // A word that is wider than the row doesn't widen it.
          leastWidth !== undefined && { flexBasis: leastWidth, flexShrink: 1 },
        ]}
      >
        {children}
      </Touchable>
      {aside}
    </Touchable>
  )
}
