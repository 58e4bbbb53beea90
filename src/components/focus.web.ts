/** A browser knows by itself what has the focus. */
export const notePress = () => {}

export const focusedElement = (): unknown => document.activeElement

/** Leads the keyboard to an element, unless something else has taken the focus meanwhile. */
export const giveFocus = (element: unknown) => {
  const isFree = document.activeElement === null || document.activeElement === document.body
  if (isFree && element instanceof HTMLElement) element.focus({ preventScroll: true })
}
