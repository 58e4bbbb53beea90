import { type KeyDownEvent, Platform } from 'react-native'

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 }

const choose = (event: KeyDownEvent) => {
  const group: unknown = event.currentTarget
  const step = STEPS[event.nativeEvent.key]
  if (!step || !(group instanceof HTMLElement)) return
  event.preventDefault()
  const radios = [...group.querySelectorAll<HTMLElement>('[role="radio"]:not([aria-disabled="true"])')]
  const place = radios.findIndex((radio) => radio === document.activeElement)
  const next = radios.at((place + step) % radios.length)
  next?.focus()
  next?.click()
}

/**
 * In a browser the Tab key stops once at a group of radio buttons, where the caller says, and the arrow keys choose.
 * Phones lead a keyboard by rules of their own.
 */
export const radioKeys = (stop: number) =>
  Platform.OS === 'web'
    ? {
        group: { onKeyDown: choose },
        radio: (index: number) => ({ focusable: index === stop }),
      }
    : { group: {}, radio: () => ({}) }
