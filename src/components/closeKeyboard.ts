import { Platform } from 'react-native'
import { KeyboardController } from 'react-native-keyboard-controller'

/** Milliseconds. A keyboard tells when it has gone, unless the app leaves the screen meanwhile. */
const LONGEST_CLOSING = 1000

/** Ends when the keyboard has gone. Until then, what scrolls follows it, and wouldn't stay where it's led. */
export const closeKeyboard = async () => {
  if (!KeyboardController.isVisible()) return
  await Promise.race([KeyboardController.dismiss(), new Promise((resolve) => setTimeout(resolve, LONGEST_CLOSING))])
}

/**
 * For a list below its search: the keyboard covers its end, and goes when the list is dragged. A browser's list would take
 * the focus from the search by merely being scrolled to another place.
 */
export const closesKeyboard = { keyboardDismissMode: Platform.OS === 'web' ? 'none' : 'on-drag' } as const
