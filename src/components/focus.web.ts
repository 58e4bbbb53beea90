/** A browser knows by itself what has the focus. */
export const notePress = () => {}

export const focusedElement = (): unknown => document.activeElement

/** Leads the keyboard to an element, unless something else has taken the focus meanwhile. */
export const giveFocus = (element: unknown) => {
  const isFree = document.activeElement === null || document.activeElement === document.body
  if (isFree && element instanceof HTMLElement) element.focus({ preventScroll: true })
}

const CONTROLS = 'input, textarea, button, [tabindex="0"]'

/** Leads the keyboard to the first control in a view, unless one of them has the focus already. */
export const enter = (view: unknown) => {
  if (!(view instanceof HTMLElement) || view.contains(document.activeElement)) return
  view.querySelector<HTMLElement>(CONTROLS)?.focus({ preventScroll: true })
}
