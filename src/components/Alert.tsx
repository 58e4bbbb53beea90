/*
 * Draws a title with optional texts beside an icon, behind a coloured left border. The type picks
 * a colour and an icon together; the caller can replace the icon, while the colour still follows
 * the type.
 */
import type { ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { useTheme } from '@/theme'

import { Icon, type IconName } from './Icon'
import { Body, H4 } from './texts'

type AlertType = 'success' | 'warning' | 'danger' | 'info' | 'themed'

/**
 * `as const` keeps the names literal, so that they fit `IconName`. A new type needs an entry here
 * too.
 */
const LOOKS = {
  success: { color: 'text-success-500', icon: 'check-circle' },
  warning: { color: 'text-warning-500', icon: 'alert' },
  danger: { color: 'text-danger-500', icon: 'alert-octagon' },
  info: { color: 'text-info-500', icon: 'alert-circle' },
  themed: { color: 'text-brand-500', icon: 'alert-circle' },
} as const
/**
 * For a notice without a type: the icon of `info` in a neutral colour.
 */
const PLAIN_LOOK = { color: 'text-grayscale-200', icon: 'alert-circle' } as const

interface AlertProps {
  type?: AlertType | undefined
  title: string
  /**
   * A string is set as body text; anything else is drawn as it is and brings its own style.
   */
  subtitle?: ReactNode
  icon?: IconName | undefined
  /** Drawn in the place of the icon. */
  customIcon?: ReactNode
  rightIconName?: IconName | undefined
  /** Stands below the texts. */
  content?: ReactNode
  /**
   * Applied last, so it can override the border colour too.
   */
  style?: StyleProp<ViewStyle>
}

/** A notice within a page. */
export const Alert = ({ type, title, subtitle, icon, customIcon, rightIconName, content, style }: AlertProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const look = type ? LOOKS[type] : PLAIN_LOOK
  // Shared by the border and the main icon; the right icon stays grey.
  const color = getColor(look.color)
  return (
    <View style={[applyStyle('flex-row p-4 bg-grayscale-900 border-l-4'), { borderLeftColor: color }, style]}>
      {customIcon ?? <Icon color={color} name={icon ?? look.icon} size={getSize('w-6')} />}
      <View style={applyStyle('flex-1 ml-3')}>
        <View style={applyStyle(`flex-row justify-between ${subtitle ? 'mb-2' : ''}`)}>
          <H4 style={applyStyle('flex-1')}>{title}</H4>
          {rightIconName && <Icon color={getColor('text-grayscale-400')} name={rightIconName} size={getSize('w-5')} />}
        </View>
        {typeof subtitle === 'string' ? <Body style={applyStyle('text-grayscale-400')}>{subtitle}</Body> : subtitle}
        {content}
      </View>
    </View>
  )
}
