import { type AccessibilityActionEvent, type MouseEvent, Platform } from 'react-native'

/**
 * Beside `onLongPress`, for those who can't press long: an action of the phones' screen readers, which say the label, and in
 * a browser the key for menus, which is heard as the right button of a mouse.
 */
export const withoutLongPress = (label: string, act: () => void): object =>
  Platform.OS === 'web'
    ? {
        onContextMenu(event: MouseEvent) {
          // A long press of a finger has done it.
          if (event.defaultPrevented) return
          event.preventDefault()
          act()
        },
      }
    : {
        accessibilityActions: [{ name: 'longpress', label }],
        onAccessibilityAction({ nativeEvent }: AccessibilityActionEvent) {
          if (nativeEvent.actionName === 'longpress') act()
        },
      }
