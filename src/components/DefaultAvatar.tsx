/*
 * Draws a placeholder avatar on a 64 by 64 grid, hidden from screen readers: a filled circle, a
 * head, and shoulders whose lower edge follows the circle.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import Svg, { Circle, Path, type SvgProps } from 'react-native-svg'

/**
 * The style goes to the View around the drawing; the other props reach Svg last and can override
 * its size of 64.
 */
interface DefaultAvatarProps extends Omit<SvgProps, 'style'> {
  backgroundColor: string
  iconColor: string
  style?: StyleProp<ViewStyle>
}

/** Head and shoulders of nobody in particular. */
export const DefaultAvatar = ({ backgroundColor, iconColor, style, ...drawing }: DefaultAvatarProps) => (
  <View aria-hidden style={style}>
    <Svg height={64} viewBox="0 0 64 64" width={64} {...drawing}>
      <Circle cx={32} cy={32} fill={backgroundColor} r={32} />
      <Circle cx={32} cy={25} fill={iconColor} r={11} />
      <Path d="M11.31 56.41A21 21 0 0 1 52.69 56.41A32 32 0 0 1 11.31 56.41Z" fill={iconColor} />
    </Svg>
  </View>
)
