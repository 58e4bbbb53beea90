import type { FocusEvent } from 'react-native'

/** A browser knows by itself what has the focus. */
export const notePress = () => {}

export const focusedElement = (): unknown => document.activeElement

/** Where the focus came back by itself, as when a sheet closed. Nobody has gone there. */
let broughtBack: Element | undefined

const isFree = () => document.activeElement === null || document.activeElement === document.body

/** Leads the keyboard back to an element, unless something else has taken the focus meanwhile. */
export const giveFocus = (element: unknown) => {
  if (!isFree() || !(element instanceof HTMLElement)) return
  element.focus({ preventScroll: true })
  broughtBack = element
}

const firstControl = (view: unknown) =>
  view instanceof HTMLElement ? view.querySelector<HTMLElement>('input, textarea, button, [tabindex="0"]') : null

/** Leads the keyboard to the first control of what has just opened, unless one of them has the focus already. */
export const enter = (view: unknown) => {
  if (view instanceof HTMLElement && !view.contains(document.activeElement)) {
    firstControl(view)?.focus({ preventScroll: true })
  }
}

/** Leads the focus to a view where people go on, after what had it is gone. */
export const goOnIn = (view: unknown, _name?: unknown) => {
  if (isFree() || document.activeElement === broughtBack) firstControl(view)?.focus({ preventScroll: true })
}

/** Keeps the keyboard at an input whose button goes as it is pressed, as "Clear" does. `box` holds both. */
export const stayAt = (box: unknown) => {
  const input = box instanceof HTMLElement && box.querySelector('input, textarea')
  setTimeout(() => giveFocus(input))
}

/** Selects all that stands in an input which has just got the focus, before the next key. */
export const selectText = ({ currentTarget }: FocusEvent, _length: number) => {
  const input: unknown = currentTarget
  if (input instanceof HTMLInputElement) input.select()
}
