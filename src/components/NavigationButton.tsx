/*
 * Draws a `Touchable` of at least square size around an icon or a picture, with its label as
 * visible text on request. Screen readers get the label even when it isn't shown.
 */
import type { ReactNode } from 'react'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { Icon, type IconName } from './Icon'
import { Body } from './texts'
import { Touchable, type TouchableProps } from './Touchable'

interface NavigationButtonProps extends TouchableProps {
  /**
   * Required even with a `backImage`, which then takes its place.
   */
  icon: IconName
  /** "Back" without it. */
  label?: string
  /**
   * Applies to the icon only; a `backImage` brings its own size.
   */
  size?: number
  labelVisible?: boolean
  /** Drawn in place of the icon. */
  backImage?: ReactNode
}

/** The square icon button of screen headers: back, close, refresh. */
export const NavigationButton = ({
  icon,
  label: ownLabel,
  size = 24,
  labelVisible = false,
  backImage,
  style,
  ...touchable
}: NavigationButtonProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  // Just a missing label falls back to the translation; an empty one stays empty.
  const label = ownLabel ?? t('screens.form.back-navigation')
  return (
    <Touchable
      aria-label={label}
      style={[applyStyle('flex-row min-w-14 h-14 items-center justify-center z-10'), style]}
      {...touchable}
    >
      {backImage ?? <Icon color={getColor('text-grayscale-50')} name={icon} size={size} />}
      {labelVisible && <Body style={applyStyle('text-grayscale-50')}>{label}</Body>}
    </Touchable>
  )
}
