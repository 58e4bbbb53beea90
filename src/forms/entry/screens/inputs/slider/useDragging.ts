import { useState } from 'react'
import { useCompetingGestures, usePanGesture, useTapGesture } from 'react-native-gesture-handler'

import { THUMB } from './SliderTrack'

/**
 * Lets a browser scroll up and down from the slider. The detector has a setting for it, which version 3.3 of the gestures
 * loses at their next drawing.
 */
const leavingScroll = <Settings extends object>(settings: Settings): Settings => ({
  ...settings,
  disableReanimated: true,
  touchAction: 'pan-y',
})

interface Draggable {
  width: number
  last: number
  choose: (place: number) => void
  enabled: boolean
}

/** A tap chooses, and so does the end of a move sideways. Moves up and down scroll what is around the slider. */
export function useDragging({ width, last, choose, enabled }: Draggable) {
  const [dragged, setDragged] = useState<number | null>(null)

  const placeAt = (x: number) => {
    const share = (x - THUMB / 2) / (width - THUMB)
    return Math.max(0, Math.min(last, Math.round(share * last)))
  }
  const follow = ({ x }: { x: number }) => setDragged(placeAt(x))

  const tap = useTapGesture(leavingScroll({ enabled, onActivate: ({ x }) => choose(placeAt(x)) }))
  const pan = usePanGesture(
    leavingScroll({
      activeOffsetX: [-8, 8],
      enabled,
      failOffsetY: [-8, 8],
      onActivate: follow,
      onDeactivate({ x, canceled }) {
        setDragged(null)
        if (!canceled) choose(placeAt(x))
      },
      onUpdate: follow,
    }),
  )
  return { gesture: useCompetingGestures(pan, tap), dragged }
}
