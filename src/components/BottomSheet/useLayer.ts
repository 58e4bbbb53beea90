import { when } from 'mobx'
import { createContext, useContext, useEffect, useLayoutEffect, useRef } from 'react'
import { Platform, type ViewInstance } from 'react-native'

import { type Layer, Layers } from './Layers'

export const LayersContext = createContext(new Layers())

/** The properties of a layer's view, for an observer. The focus comes back to it when the sheet over it is gone. */
export function useLayer(layer: Layer) {
  const layers = useContext(LayersContext)
  const isCovered = layers.isCovered(layer)
  const view = useRef<ViewInstance>(null)

  useLayoutEffect(() => {
    // Hidden from screen readers alone, it could still be reached with the Tab key.
    const element: unknown = view.current
    if (Platform.OS === 'web' && element instanceof HTMLElement) element.inert = isCovered
  }, [isCovered])

  useEffect(() => (isCovered ? () => layers.returnFocus() : undefined), [isCovered, layers])

  return { ref: view, 'aria-hidden': isCovered }
}

/** How long it takes until the focus is back where it was before the sheet. */
const RETURNING = 200

/** Takes a step once no sheet lies over the screen: an input that opens below one can't take the focus. */
export function useWhenUncovered() {
  const layers = useContext(LayersContext)
  return (step: () => void) =>
    void when(
      () => !layers.isCovered(layers.screens),
      () => void setTimeout(step, RETURNING),
    )
}
