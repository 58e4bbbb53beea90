import { AccessibilityInfo, type GestureResponderEvent, type HostInstance, TextInput } from 'react-native'

/** Phones don't tell where a screen reader stands, but it stands at what was pressed last. */
let lastPressed: HostInstance | null = null

export const notePress = ({ currentTarget }: GestureResponderEvent) => {
  lastPressed = Object(currentTarget)
}

export const focusedElement = (): unknown => lastPressed

/** Leads the screen reader to an element, unless somebody is typing: then it stays with the keyboard. */
export const giveFocus = (element: unknown) => {
  if (element && !TextInput.State.currentlyFocusedInput()) {
    AccessibilityInfo.sendAccessibilityEvent(Object(element), 'focus')
  }
}

/** Leads the screen reader to what names a view. The keyboard stays closed until somebody taps an input. */
export const enter = (view: unknown, name?: unknown) => giveFocus(name ?? view)
