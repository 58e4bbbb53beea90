import { useEffect, useLayoutEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { DOUBLE_PRESS, restOfPress } from './firstPress'
import { keepsFocus } from './keepsFocus'

const covers = new Set<(duration: number) => void>()

function coverAll() {
  const duration = restOfPress()
  // What goes by itself, as when a save has ended, keeps nobody from scrolling on.
  if (duration > 0) for (const cover of covers) cover(duration)
}

/** For a window that a press closes: what lay behind it takes no second tap, from the moment at which the window goes. */
export const useDeparture = (isOpen: boolean) => useLayoutEffect(() => (isOpen ? coverAll : undefined), [isOpen])

/**
 * Lies over what has just come to the front, and takes the second of two quick taps: it was meant for what the first one has
 * pressed.
 */
export const ArrivalCover = () => {
  const [arrival, setArrival] = useState<{ duration: number } | null>({ duration: DOUBLE_PRESS })
  useEffect(() => {
    const cover = (duration: number) => setArrival({ duration })
    covers.add(cover)
    return () => void covers.delete(cover)
  }, [])
  useEffect(() => {
    if (!arrival) return undefined
    const timer = setTimeout(() => setArrival(null), arrival.duration)
    return () => clearTimeout(timer)
  }, [arrival])
  // Phones make nothing of a view that has a place alone, and taps would go through it.
  return arrival && <View {...keepsFocus} collapsable={false} style={StyleSheet.absoluteFill} />
}
