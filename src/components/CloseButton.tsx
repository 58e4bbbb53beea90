/*
 * Draws a close icon with a translated name for screen readers, and hands the given properties on
 * to Icon as they are.
 */
import type { StyleProp, ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'

import { Icon } from './Icon'

interface CloseButtonProps {
  onPress(): void
  size?: number
  color?: string
  style?: StyleProp<ViewStyle>
}

export const CloseButton = (props: CloseButtonProps) => {
  const { t } = useTranslation()
  return <Icon accessibilityLabel={t('screens.home.close')} name="close" {...props} />
}
