import { when } from 'mobx'
import { createContext, useContext, useEffect } from 'react'

import { useConcealed } from '../useConcealed'
import { type Layer, Layers } from './Layers'

export const LayersContext = createContext(new Layers())

/** The properties of a layer's view, for an observer. The focus comes back to it when the sheet over it is gone. */
export function useLayer(layer: Layer) {
  const layers = useContext(LayersContext)
  const isCovered = layers.isCovered(layer)
  const concealed = useConcealed(isCovered)
  useEffect(() => (isCovered ? () => layers.returnFocus() : undefined), [isCovered, layers])

  return concealed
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
