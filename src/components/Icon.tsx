/*
 * Draws a glyph, alone or inside a `Touchable` when there is an `onPress`. The glyph is hidden
 * from screen readers either way, so a pressable icon is known by the label on its `Touchable`.
 */
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons'
import { type StyleProp, type ViewStyle } from 'react-native'

import { useTheme } from '@/theme'

import { keepsSize } from './keepsSize'
import { Touchable } from './Touchable'

export type IconName = keyof typeof MaterialCommunityIcons.glyphMap

interface IconLook {
  name: IconName
  size?: number | undefined
  color?: string | undefined
  style?: StyleProp<ViewStyle>
  testID?: string | undefined
}

/** An icon that can be pressed says what it does; any other is silent, as the text beside it speaks. */
type IconPress = { onPress?: undefined } | { onPress: () => void; accessibilityLabel: string }

export const Icon = ({ name, size = 24, color, style, testID, ...press }: IconLook & IconPress) => {
  const { applyStyle, getColor } = useTheme()
  const look = { color: color ?? getColor('text-grayscale-50'), name, size }
  // Here `style` goes on the glyph, after `keepsSize`, so it can override that; on a pressable
  // icon it goes on the `Touchable` around it.
  if (!press.onPress) return <MaterialCommunityIcons aria-hidden {...look} style={[keepsSize, style]} testID={testID} />
  return (
    <Touchable hitSlop={applyStyle('inset-3')} {...press} style={style} testID={testID}>
      <MaterialCommunityIcons aria-hidden {...look} style={keepsSize} />
    </Touchable>
  )
}
