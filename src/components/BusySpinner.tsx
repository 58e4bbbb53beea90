/*
 * Draws a ring with one clear side and turns it with the animated style of useTurning, so that the
 * gap shows the motion.
 */
import Animated from 'react-native-reanimated'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { useTurning } from './useTurning'

interface BusySpinnerProps {
  color?: string | undefined
  /** Milliseconds for one turn. */
  speed?: number
  size?: number
  testID?: string
}

export const BusySpinner = ({ color, speed = 750, size = 24, testID }: BusySpinnerProps) => {
  const { getColor } = useTheme()
  const { t } = useTranslation()
  const turning = useTurning(speed)
  // A radius of half the size makes the square a circle. The border is a twelfth of the size, but
  // at least 2: a size of 24 gives 2, and 56 gives about 4.7.
  const ring = {
    borderColor: color ?? getColor('text-brand-500'),
    borderRadius: size / 2,
    borderTopColor: 'transparent',
    borderWidth: Math.max(2, size / 12),
    height: size,
    width: size,
  }
  return (
    <Animated.View
      accessible
      aria-label={t('screens.form.loading')}
      role="progressbar"
      style={[ring, turning]}
      testID={testID}
    />
  )
}
