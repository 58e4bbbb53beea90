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
  private lastOpener: unknown

  constructor() {
    observeFields(this, { except: ['screens', 'lastOpener', 'returnFocus'] })
  }

  add(layer: Layer) {
    this.open = [...this.open, layer]
  }

  remove(layer: Layer) {
    this.lastOpener = layer.opener
    this.open = this.open.filter((other) => other !== layer)
  }

  isCovered(layer: Layer) {
    const place = this.open.indexOf(layer)
    return place >= 0 && this.open.slice(place + 1).some(({ takesOver }) => takesOver)
  }

  /** Back to where it was before the last layer came. */
  returnFocus() {
    giveFocus(this.lastOpener)
  }
}
