import type { StyleProp, ViewStyle } from 'react-native'

/** A player with the system's own controls. It waits to be started. */
export interface VideoProps {
  address: string
  label: string
  style?: StyleProp<ViewStyle>
  /** It can be played from now on. */
  onReady: () => void
  /** It can't be had, or this device doesn't know its kind. */
  onFailure: () => void
}
