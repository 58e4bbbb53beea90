import { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** Keeps the end of a table above what covers it: its drawer, or else the room that the system keeps for its gestures. */
export function useAboveDrawer() {
  const { bottom } = useSafeAreaInsets()
  const drawerHeight = useSharedValue(0)
  const aboveDrawer = useAnimatedStyle(() => ({ marginBottom: Math.max(bottom, drawerHeight.value) }))
  return { aboveDrawer, drawerHeight }
}
