import { useEffect } from 'react'
import {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated'

/** Turns what it is given to, so many milliseconds a turn; without a number it stands upright. */
export const useTurning = (duration: number | undefined) => {
  const angle = useSharedValue(0)
  useEffect(() => {
    if (duration === undefined) return undefined
    // It turns on devices with reduced motion too: standing still, it would say that the app hangs.
    const turn = { duration, easing: Easing.linear, reduceMotion: ReduceMotion.Never }
    angle.set(withRepeat(withTiming(360, turn), -1, false, undefined, ReduceMotion.Never))
    return () => {
      cancelAnimation(angle)
      angle.set(0)
    }
  }, [angle, duration])
  return useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.get()}deg` }] }))
}
