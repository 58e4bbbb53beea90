import { useRef } from 'react'
import {
  Platform,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewInstance,
  type ViewStyle,
} from 'react-native'
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated'

import { useTranslation } from '@/i18n'
import { styled, useTheme } from '@/theme'

import { enter } from './focus'
import { Icon, type IconName } from './Icon'
import { ScreenWindow } from './ScreenWindow'
import { Body } from './texts'
import { Touchable } from './Touchable'

export interface TooltipOption {
  text: string
  icon?: IconName
  iconColor?: string
  textStyle?: StyleProp<TextStyle>
  style?: StyleProp<ViewStyle>
  /** Without it the entry is a title line. */
  onPress?: () => void
}

interface TooltipMenuProps {
  tooltipVisible: boolean
  tooltipOptions: readonly TooltipOption[]
  /** Where it opens, in the window. */
  tooltipCoords: SharedValue<{ x: number; y: number }>
  closeTooltip: () => void
}

/** What "m-2" adds to the width and to the height. */
const MARGINS = 16
// Moved from the corner of the window, where it has all the room that its texts can take.
const Menu = styled(
  Animated.View,
  'absolute top-0 left-0 m-2 bg-grayscale-800 border border-grayscale-600 rounded-md py-1',
)
const ENTRY = 'flex-row items-center px-4 py-3'
const Entry = styled(Touchable, ENTRY)
const Title = styled(View, ENTRY)

/** A menu beside what was pressed. It stays within the window. */
export const TooltipMenu = ({ tooltipVisible, tooltipOptions, tooltipCoords, closeTooltip }: TooltipMenuProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const window = useWindowDimensions()
  const menu = useRef<ViewInstance>(null)
  const size = useSharedValue({ width: 0, height: 0 })
  const place = useAnimatedStyle(() => {
    const { x, y } = tooltipCoords.get()
    const { width, height } = size.get()
    return {
      transform: [
        { translateX: Math.max(0, Math.min(x, window.width - width - MARGINS)) },
        { translateY: Math.max(0, Math.min(y, window.height - height - MARGINS)) },
      ],
      // Its place is known only once it has been measured.
      opacity: width ? 1 : 0,
    }
  })

  return (
    <ScreenWindow
      aria-label={tooltipOptions[0]?.text}
      onRequestClose={closeTooltip}
      transparent
      visible={tooltipVisible}
    >
      <Touchable
        accessibilityLabel={t('screens.home.close')}
        // A keyboard begins at the first entry, and closes the menu with Escape.
        focusable={Platform.OS !== 'web'}
        onFocus={() => enter(menu.current)}
        onPress={closeTooltip}
        style={StyleSheet.absoluteFill}
      />
      <Menu ref={menu} onLayout={(event) => size.set(event.nativeEvent.layout)} role="menu" style={place}>
        {tooltipOptions.map(({ text, icon, iconColor, textStyle, style, onPress }) => {
          const content = (
            <>
              {icon && <Icon color={iconColor} name={icon} size={20} style={applyStyle('mr-3')} />}
              <Body style={[applyStyle('flex-shrink text-grayscale-50'), textStyle]}>{text}</Body>
            </>
          )
          if (!onPress) {
            return (
              <Title key={text} style={style}>
                {content}
              </Title>
            )
          }
          return (
            <Entry
              key={text}
              onPress={() => {
                onPress()
                closeTooltip()
              }}
              role="menuitem"
              style={style}
            >
              {content}
            </Entry>
          )
        })}
      </Menu>
    </ScreenWindow>
  )
}
