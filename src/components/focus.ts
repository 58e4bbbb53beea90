import {
  AccessibilityInfo,
  type FocusEvent,
  type GestureResponderEvent,
  type HostInstance,
  TextInput,
} from 'react-native'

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

/** Leads the keyboard into what has just opened. Phones lead to the name of the sheet that it stands in. */
export const enter = (_view: unknown) => {}

/**
 * Leads the focus to a view where people go on, after what had it is gone. Screen readers go to what names the view, and the
 * keyboard stays closed until somebody taps an input.
 */
export const goOnIn = (view: unknown, name?: unknown) => giveFocus(name ?? view)

/** Keeps the focus at an input whose button goes as it is pressed, as "Clear" does. Phones go to the nearest by themselves. */
export const stayAt = (_box: unknown) => {}

/** Selects all that stands in an input which has just got the focus. What has been typed since then stays as it is. */
export const selectText = (_event: FocusEvent, length: number) =>
  Object(TextInput.State.currentlyFocusedInput()).setSelection?.(0, length)

/** A browser loses the focus with what had it. Phones go to the nearest by themselves. */
export const keepFocusSomewhere = () => {}
