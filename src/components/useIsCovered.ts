import { NavigationContext } from '@react-navigation/native'
import { createContext, useCallback, useContext, useSyncExternalStore } from 'react'

/** True for what belongs to a screen that a question or another screen covers, and stands outside of it in the tree. */
export const CoveredContext = createContext(false)

/**
 * Whether something covers the screen around it, as a link's screen does. What stands over a screen makes way then, and
 * comes back with it.
 */
export function useIsCovered() {
  const isCovered = useContext(CoveredContext)
  const navigation = useContext(NavigationContext)
  const subscribe = useCallback(
    (tell: () => void) => {
      const stops = [navigation?.addListener('focus', tell), navigation?.addListener('blur', tell)]
      return () => stops.forEach((stop) => stop?.())
    },
    [navigation],
  )
  const isInFront = useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true)
  return isCovered || !isInFront
}
