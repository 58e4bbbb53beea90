import { useEffect } from 'react'
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated'

import { useTheme } from '@/theme'

interface BusySpinnerProps {
  color?: string | undefined
  /** Milliseconds for one turn. */
  speed?: number
  size?: number
  testID?: string
}

export const BusySpinner = ({ color, speed = 750, size = 24, testID }: BusySpinnerProps) => {
  const { getColor } = useTheme()
  const turn = useSharedValue(0)

  useEffect(() => {
    // It turns on devices with reduced motion too: standing still, it would say that the app hangs.
    const timing = { duration: speed, easing: Easing.linear, reduceMotion: ReduceMotion.Never }
    turn.set(withRepeat(withTiming(360, timing), -1, false, undefined, ReduceMotion.Never))
    return () => cancelAnimation(turn)
  }, [speed, turn])

  const turning = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.value}deg` }] }))
  const ring = {
    borderColor: color ?? getColor('text-brand-500'),
    borderRadius: size / 2,
    borderTopColor: 'transparent',
    borderWidth: Math.max(2, size / 12),
    height: size,
    width: size,
  }
  return <Animated.View role="progressbar" style={[ring, turning]} testID={testID} />
}
