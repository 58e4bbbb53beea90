import { useId, useState } from 'react'
import { type StyleProp, StyleSheet, useWindowDimensions, type ViewStyle } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { type ButtonPlace, placeList, SMALLEST_HEIGHT } from './placeList'
import { useKeyboardHeight } from './useKeyboardHeight'

/** Undefined for a list that is as high as its options. */
const getDropdownHeight = ({ height }: ViewStyle, optionCount: number) =>
  height ?? (optionCount === 0 ? SMALLEST_HEIGHT : undefined)

/**
 * Whether a list that belongs to a button is open, and where. The button's place in the window is measured on each
 * opening and given to `onDropdownButtonLayout`.
 */
export const useLayoutDropdown = (options: readonly unknown[], listStyles?: StyleProp<ViewStyle>) => {
  const windowId = useId()
  const [isVisible, setIsVisible] = useState(false)
  const [button, setButton] = useState<ButtonPlace>({ width: 0, height: 0, pageX: 0, pageY: 0 })
  const { keyboardHeight } = useKeyboardHeight(isVisible)
  const window = useWindowDimensions()
  const insets = useSafeAreaInsets()
  const styles = StyleSheet.flatten(listStyles) ?? {}

  const dropdownWindowStyle = {
    overflow: 'hidden' as const,
    ...styles,
    ...placeList(button, styles, { window, insets, keyboardHeight }),
    position: 'absolute' as const,
    height: getDropdownHeight(styles, options.length),
    // Typing in its filter doesn't make the list shrink to nothing.
    ...(keyboardHeight > 0 && { minHeight: SMALLEST_HEIGHT }),
  }

  /** Tells browsers which window the button opens. */
  const opener: object = { 'aria-expanded': isVisible, 'aria-controls': windowId }

  return {
    opener,
    windowId,
    isVisible,
    setIsVisible,
    onDropdownButtonLayout: (width: number, height: number, pageX: number, pageY: number) =>
      setButton({ width, height, pageX, pageY }),
    dropdownWindowStyle,
    onRequestClose: () => setIsVisible(false),
  }
}
