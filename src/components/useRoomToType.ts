import { useWindowDimensions } from 'react-native'

import { device } from '@/platform/device'

/** Of the window. The keyboard of a tablet that lies on its side takes half of it. */
const SHARE = { upright: 0.6, onItsSide: 0.5 }

/**
 * How high the room is that a keyboard leaves, for texts of the usual size. An estimate: nothing jumps when the keyboard
 * comes and goes.
 */
export function useRoomToType() {
  const { height, width } = useWindowDimensions()
  return (height * (width > height ? SHARE.onItsSide : SHARE.upright)) / device.fontScale
}
