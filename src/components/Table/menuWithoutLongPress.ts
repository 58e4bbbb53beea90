import { type AccessibilityActionEvent, type MouseEvent, Platform } from 'react-native'

/**
 * The way to a menu for those who can't press long: an action of the phones' screen readers, and in a browser the key for
 * menus, which is heard as the right button of a mouse.
 */
export const menuWithoutLongPress = (label: string, open: () => void): object =>
  Platform.OS === 'web'
    ? {
        'aria-haspopup': 'menu',
        onContextMenu(event: MouseEvent) {
          // After a long press of a finger the menu is already there.
          if (event.defaultPrevented) return
          event.preventDefault()
          open()
        },
      }
    : {
        accessibilityActions: [{ name: 'longpress', label }],
        onAccessibilityAction({ nativeEvent }: AccessibilityActionEvent) {
          if (nativeEvent.actionName === 'longpress') open()
        },
      }
