import { observeFields } from '@/state'

import { focusedElement, giveFocus } from '../focus'

export interface Layer {
  /** What lies behind it can neither be read nor used. */
  takesOver: boolean
  /** What had the focus before. */
  opener: unknown
}

/** To be called before anything in the layer can take the focus. */
export const newLayer = (takesOver: boolean): Layer => ({ takesOver, opener: focusedElement() })

/** The screens and the sheets that are open over them, the topmost last. */
export class Layers {
  readonly screens = newLayer(true)
  private open: readonly Layer[] = [this.screens]
  /** Open, but out of the way for now. */
  private aside: readonly Layer[] = []
  private lastOpener: unknown
  /** They stand in a screen, and go and come with it. */
  readonly isInScreen: boolean

  constructor({ isInScreen = false } = {}) {
    this.isInScreen = isInScreen
    observeFields(this, { except: ['screens', 'lastOpener', 'isInScreen', 'returnFocus'] })
  }

  add(layer: Layer) {
    this.open = [...this.open, layer]
  }

  remove(layer: Layer) {
    this.lastOpener = layer.opener
    this.setAside(layer, false)
    this.open = this.open.filter((other) => other !== layer)
  }

  setAside(layer: Layer, isAside: boolean) {
    const others = this.aside.filter((other) => other !== layer)
    this.aside = isAside ? [...others, layer] : others
  }

  isCovered(layer: Layer) {
    const isAside = (other: Layer) => this.aside.includes(other)
    const place = this.open.indexOf(layer)
    const above = this.open.slice(place + 1)
    return isAside(layer) || (place >= 0 && above.some((other) => other.takesOver && !isAside(other)))
  }

  /** Back to where it was before the last layer came. */
  returnFocus() {
    giveFocus(this.lastOpener)
  }
}
