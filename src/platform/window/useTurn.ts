import { useEffect, useRef, useState } from 'react'

import type { WindowQueue } from './WindowQueue'

/** Milliseconds. A window tells when it has gone, unless it was closed before it showed. */
const LONGEST_CLOSING = 1000
/** Milliseconds. One that goes with what has opened it, as a dropdown's does, can't tell. */
const UNTOLD_CLOSING = 100

/** An iPhone never shows a window that opens before the last one over the same screen has gone. */
export function useTurn(queue: WindowQueue, isWanted: boolean) {
  const [isItsTurn, setIsItsTurn] = useState(false)
  const endTurn = useRef(() => {})
  const isMounted = useRef(true)

  // Comes first, so that the end of the other effect knows.
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])

  useEffect(() => {
    if (!isWanted) return undefined
    const place = queue.join(() => setIsItsTurn(true))
    return () => {
      setIsItsTurn(false)
      endTurn.current = () => queue.leave(place)
      if (!queue.isFirst(place)) queue.leave(place)
      else setTimeout(endTurn.current, isMounted.current ? LONGEST_CLOSING : UNTOLD_CLOSING)
    }
  }, [isWanted, queue])

  return { isItsTurn, endTurn: () => endTurn.current() }
}
