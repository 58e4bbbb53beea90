import { type KeyDownEvent, Platform } from 'react-native'

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 }
const OPTIONS = '[role="radio"], [role="checkbox"], [role="menuitem"]'

const topOf = (element: HTMLElement) => element.getBoundingClientRect().top

const step = (event: KeyDownEvent) => {
  const list: unknown = event.currentTarget
  const distance = STEPS[event.nativeEvent.key]
  if (!distance || !(list instanceof HTMLElement)) return
  event.preventDefault()
  // A list that is scrolled uses its rows again elsewhere, so they stand in any order.
  const options = [...list.querySelectorAll<HTMLElement>(OPTIONS)].toSorted((one, other) => topOf(one) - topOf(other))
  const place = options.findIndex((option) => option === document.activeElement)
  const chosen = options.find((option) => option.ariaChecked === 'true')
  const next = place === -1 ? (chosen ?? options[0]) : options[place + distance]
  next?.focus()
}

/** In a browser the arrow keys go from option to option, also from the search above them. */
export const optionKeys = Platform.OS === 'web' ? { onKeyDownCapture: step } : {}
