/** A browser knows by itself what has the focus. */
export const notePress = () => {}

export const focusedElement = (): unknown => document.activeElement

/** Leads the keyboard to an element, unless something else has taken the focus meanwhile. */
export const giveFocus = (element: unknown) => {
  const isFree = document.activeElement === null || document.activeElement === document.body
  if (isFree && element instanceof HTMLElement) element.focus({ preventScroll: true })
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
export const goOnIn = (view: unknown, _name?: unknown) => giveFocus(firstControl(view))
