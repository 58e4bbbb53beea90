/*
 * Shows a refresh button whose icon turns while isRefreshing is true. An effect drives a shared
 * angle, which the animated style reads as a rotation.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated'

import { Icon, NavigationButton } from '@/components'
import { useTheme } from '@/theme'

interface RefreshButtonProps {
  isRefreshing: boolean
  /**
   * Not called while isRefreshing is true: such presses are ignored.
   */
  onPress: () => void
}

/** Milliseconds of a turn. */
const TURN = 720

/** Its icon turns for as long as there is something to wait for. */
export const RefreshButton = observer(({ isRefreshing, onPress }: RefreshButtonProps) => {
  const { getColor } = useTheme()
  const angle = useSharedValue(0)
  useEffect(() => {
    const turn = { duration: TURN, easing: Easing.linear, reduceMotion: ReduceMotion.Never }
    // The angle runs from 0 to 360 and starts again from 0: -1 repeats without end, and false
    // keeps it from turning back. Setting 0 ends the animation with the icon upright.
    angle.set(isRefreshing ? withRepeat(withTiming(360, turn), -1, false, undefined, ReduceMotion.Never) : 0)
  }, [angle, isRefreshing])
  const turning = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.get()}deg` }] }))

  return (
    <NavigationButton
      aria-busy={isRefreshing}
      backImage={
        <Animated.View style={turning}>
          <Icon color={getColor(isRefreshing ? 'text-brand-500' : 'text-grayscale-50')} name="sync" />
        </Animated.View>
      }
      icon="sync"
      label="Refresh"
      onPress={() => isRefreshing || onPress()}
    />
  )
})
