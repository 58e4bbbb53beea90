import { type AccessibilityRole, type KeyDownEvent, Platform } from 'react-native'

/** What presses these in a browser, where the toolkit hears all keys on buttons alone. */
const KEYS: Partial<Record<AccessibilityRole, readonly string[]>> = {
  checkbox: [' '],
  combobox: [' '],
  link: ['Enter', ' '],
  radio: [' '],
  switch: [' '],
}

/** Has the keys press what has such a role. */
export const pressKeys = (role: AccessibilityRole): object => {
  const keys = KEYS[role]
  if (Platform.OS !== 'web' || !keys) return {}
  return {
    onKeyDownCapture(event: KeyDownEvent) {
      const element: unknown = event.currentTarget
      if (!keys.includes(event.nativeEvent.key) || !(element instanceof HTMLElement)) return
      event.preventDefault()
      element.click()
    },
  }
}
