import type { ViewStyle } from 'react-native'

/** Where the button stands in the window. */
export interface ButtonPlace {
  width: number
  height: number
  pageX: number
  pageY: number
}

interface Surroundings {
  window: { width: number; height: number }
  insets: { top: number; bottom: number }
  /** 0 while it's hidden. */
  keyboardHeight: number
}

const GAP = 2
const LARGEST_SHARE = 0.4
export const SMALLEST_HEIGHT = 120

const numberOr = (fallback: number, size: unknown) => (typeof size === 'number' ? size : fallback)

/**
 * A list opens under its button, or over it where there is too little room below. All of it stays above the keyboard:
 * what lies behind that could not be scrolled into view.
 */
export function placeList(
  button: ButtonPlace,
  styles: ViewStyle,
  { window, insets, keyboardHeight }: Surroundings,
): ViewStyle & { maxHeight: number } {
  const across = placeAcross(button, styles, window.width)
  const largest = Math.min(numberOr(window.height, styles.height), window.height * LARGEST_SHARE)
  const end = window.height - Math.max(keyboardHeight, insets.bottom)
  const { pageY } = button
  const under = pageY + button.height

  const opensAbove = under > window.height - numberOr(window.height / 4, styles.height)
  if (opensAbove && pageY <= end) {
    return { ...across, bottom: window.height - pageY, maxHeight: Math.min(largest, pageY - insets.top) }
  }
  const hasRoomBelow = !opensAbove && end - under - GAP >= SMALLEST_HEIGHT
  const top = hasRoomBelow ? under + GAP : Math.max(insets.top, end - largest)
  return { ...across, top, maxHeight: Math.min(largest, end - top) }
}

function placeAcross({ pageX, width: buttonWidth }: ButtonPlace, styles: ViewStyle, windowWidth: number): ViewStyle {
  const { width = buttonWidth, left, right } = styles
  if (left === undefined && right !== undefined) return { width, right }
  if (left !== undefined || typeof width !== 'number') return { width, left: left ?? pageX }
  return { width, left: Math.max(0, Math.min(pageX, windowWidth - width)) }
}
