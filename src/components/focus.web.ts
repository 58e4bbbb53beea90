import type { FocusEvent } from 'react-native'

/** A browser knows by itself what has the focus. */
export const notePress = () => {}

export const focusedElement = (): unknown => document.activeElement

/** Where the focus came back by itself, as when a sheet closed. Nobody has gone there until they press a key. */
let broughtBack: Element | undefined

const isNowhere = () => document.activeElement === null || document.activeElement === document.body
const isFree = () => isNowhere() || document.activeElement === broughtBack

const bringTo = (element: HTMLElement) => {
  element.focus({ preventScroll: true })
  broughtBack = element
}

/** Leads the keyboard back to an element, unless something else has taken the focus meanwhile. */
export const giveFocus = (element: unknown) => {
  if (isFree() && element instanceof HTMLElement) bringTo(element)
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
  if (isFree()) firstControl(view)?.focus({ preventScroll: true })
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

/** How many places are remembered. */
const LONGEST_WAY = 50
/** Milliseconds for others, who may know a better place. */
const OTHERS_FIRST = 300
/** For what can't take the focus yet, as a button that is busy, or a screen below a dialog that closes. */
const PATIENCE = 1000
const PAUSE = 50

const canBeReached = (element: Element) =>
  element.checkVisibility({ visibilityProperty: true }) && !element.closest('[inert], :disabled')

/**
 * What has the focus can go: a button that was pressed, a whole screen. An input loses it with Enter. The next key would do
 * nothing then, and a screen reader say nothing. So the focus goes back to where it was last, unless somebody leads it on.
 */
export const keepFocusSomewhere = () => {
  /** The last place comes last. */
  let way: HTMLElement[] = []
  /** A phone's own keyboard goes with the focus, and who has a mouse goes on with that. */
  let last: 'key' | 'mouse' | 'touch' = 'mouse'

  const goBack = (lost: EventTarget | null, waited = 0) => {
    if (last !== 'key' || !isNowhere()) return
    way = way.filter((element) => element.isConnected)
    const place = waited < PATIENCE ? way.at(-1) : way.findLast(canBeReached)
    if (place && canBeReached(place) && (place === lost || waited >= OTHERS_FIRST)) bringTo(place)
    else if (waited < PATIENCE) setTimeout(() => goBack(lost, waited + PAUSE), PAUSE)
  }

  const capture = true
  const notePointer = ({ pointerType }: PointerEvent) => {
    last = pointerType === 'touch' ? 'touch' : 'mouse'
  }
  const noteKey = () => {
    broughtBack = undefined
    if (last !== 'touch') last = 'key'
  }
  addEventListener('pointerdown', notePointer, { capture })
  addEventListener('keydown', noteKey, { capture })
  addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement)) return
    way = [...way.filter((element) => element !== target), target].slice(-LONGEST_WAY)
  })
  addEventListener('focusout', ({ relatedTarget, target }) => {
    if (!relatedTarget) queueMicrotask(() => goBack(target))
  })
}
