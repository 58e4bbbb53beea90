import { createContext, useContext } from 'react'
import type { ViewStyle } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** Whether a screen ends above the tabs, which stand clear of the system's own bar by themselves. */
export const AboveTabsContext = createContext(false)

/**
 * For the content of what scrolls down to the window's edge: so its end stands clear of the system's own bar, which a
 * browser doesn't have. A border, as contents have paddings of their own.
 */
export const useRoomBelow = (): ViewStyle => {
  const { bottom } = useSafeAreaInsets()
  return { borderBottomWidth: useContext(AboveTabsContext) ? 0 : bottom, borderColor: 'transparent' }
}
