/*
 * Draws a notice as one black row: an icon, the title with its subtitle, and then a button, a
 * cross, both or neither. The type picks icon and colours from `TYPES`, and a caller's `icon`
 * replaces the picture but not its colour. Nothing is remembered here: presses go to the caller's
 * functions, and other view props, such as the `onLayout` by which `ToastieModal` measures the
 * height, reach the outer box.
 */
import { View, type ViewProps } from 'react-native'

import { styled, useTheme } from '@/theme'

import { CloseButton } from './CloseButton'
import { Icon, type IconName } from './Icon'
import { Body, H3 } from './texts'
import { Touchable } from './Touchable'

export interface ToastieProps extends ViewProps {
  type?: 'success' | 'error' | 'warning' | 'notification' | undefined
  title: string
  subtitle?: string | undefined
  dismissable?: boolean | undefined
  /**
   * Called by the cross. The toast stays drawn until the caller takes it away.
   */
  dismissableOnPress?: (() => void) | undefined
  /** Only a single button is drawn. */
  buttons?: readonly { label: string; onPress: () => void }[] | undefined
  /** In place of the type's own. */
  icon?: IconName | undefined
}

/**
 * A notification has neither icon nor icon colour, so its text starts without the left margin
 * unless the caller passes an `icon`.
 */
const TYPES = {
  success: { icon: 'checkbox-marked-circle-outline', iconColor: 'text-success-400', buttonColor: 'text-brand-400' },
  error: { icon: 'information-outline', iconColor: 'text-danger-400', buttonColor: 'text-info-400' },
  warning: { icon: 'information-outline', iconColor: 'text-warning-500', buttonColor: 'text-brand-400' },
  notification: { icon: undefined, iconColor: undefined, buttonColor: 'text-brand-400' },
} as const

const Box = styled(View, 'flex-row items-center bg-black rounded-lg px-4 py-3')

export const Toastie = ({
  type = 'notification',
  title,
  subtitle,
  dismissable,
  dismissableOnPress,
  buttons,
  icon,
  ...view
}: ToastieProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const look = TYPES[type]
  const iconName = icon ?? look.icon
  // Two or more buttons drop the cross as well as the buttons: with `dismissable`, one button
  // leaves two things to press, two leave none. An empty list counts as no button and keeps the
  // cross.
  const hasSeveralButtons = buttons !== undefined && buttons.length > 1
  const button = hasSeveralButtons ? undefined : buttons?.[0]
  const iconSize = getSize('w-6')

  return (
    <Box {...view}>
      {iconName && <Icon color={look.iconColor && getColor(look.iconColor)} name={iconName} size={iconSize} />}
      {/* A button that finds no room beside the text goes below it. */}
      <View
        style={[
          applyStyle('flex-1 flex-row flex-wrap items-center justify-between gap-x-3'),
          iconName && applyStyle('ml-3'),
        ]}
      >
        <View style={applyStyle('flex-shrink')}>
          <H3>{title}</H3>
          {subtitle ? <Body>{subtitle}</Body> : null}
        </View>
        {button && (
          <Touchable hitSlop={applyStyle('inset-3')} onPress={button.onPress} style={applyStyle('flex-shrink')}>
            <H3 style={applyStyle(look.buttonColor)}>{button.label}</H3>
          </Touchable>
        )}
      </View>
      {dismissable && !hasSeveralButtons && (
        <CloseButton
          color={getColor('text-grayscale-400')}
          onPress={() => dismissableOnPress?.()}
          size={iconSize}
          style={applyStyle('ml-3')}
        />
      )}
    </Box>
  )
}
