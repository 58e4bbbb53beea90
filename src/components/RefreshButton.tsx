/*
 * Shows a sync button whose look and behaviour both follow `isRefreshing`. The parent owns that
 * flag and has to set it back, or the button stays busy and deaf to presses.
 */
import Animated from 'react-native-reanimated'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { Icon } from './Icon'
import { NavigationButton } from './NavigationButton'
import { useTurning } from './useTurning'

interface RefreshButtonProps {
  isRefreshing: boolean
  /**
   * Not called during a refresh: such a press is dropped, so a second refresh can't be started
   * from here.
   */
  onPress: () => void
}

/** Milliseconds of a turn. */
const TURN = 720

/** Its icon turns for as long as there is something to wait for. */
export const RefreshButton = ({ isRefreshing, onPress }: RefreshButtonProps) => {
  const { getColor } = useTheme()
  const { t } = useTranslation()
  // A length is passed only during a refresh; undefined stands for no turning.
  const turning = useTurning(isRefreshing ? TURN : undefined)
  return (
    <NavigationButton
      aria-busy={isRefreshing}
      backImage={
        <Animated.View style={turning}>
          <Icon color={getColor(isRefreshing ? 'text-brand-500' : 'text-grayscale-50')} name="sync" />
        </Animated.View>
      }
      icon="sync"
      label={t('components.refresh-button')}
      onPress={() => isRefreshing || onPress()}
    />
  )
}
