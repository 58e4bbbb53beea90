/*
 * Lists actions as rows of an icon and a title, which screen readers meet as a menu and its items.
 */
import { type StyleProp, type TextStyle, View } from 'react-native'

import { styled, useTheme } from '@/theme'

import { Icon, type IconName } from '../Icon'
import { H4 } from '../texts'
import { Touchable, type TouchableProps } from '../Touchable'

export interface MenuItem extends TouchableProps {
  /** Unique within its menu. */
  title: string
  icon: IconName
  iconColor?: string
  /**
   * Applied after the title's own style, so it can override the normal weight.
   */
  textStyle?: StyleProp<TextStyle>
}

const Row = styled(Touchable, 'flex-row items-center px-4 py-3')

/**
 * Titles serve as React keys, hence they must differ. Other item props go on to the row and can
 * even replace its `role`.
 */
export const BottomSheetMenu = ({ data }: { data: readonly MenuItem[] }) => {
  const { applyStyle, getColor } = useTheme()
  return (
    <View role="menu">
      {data.map(({ title, icon, iconColor, textStyle, ...touchable }) => (
        <Row key={title} role="menuitem" {...touchable}>
          <Icon color={iconColor ?? getColor('text-grayscale-300')} name={icon} size={24} />
          <H4 style={[applyStyle('flex-1 ml-4 font-normal'), textStyle]}>{title}</H4>
        </Row>
      ))}
    </View>
  )
}
