import { useEffect, useEffectEvent, useRef } from 'react'
import type { TextInstance, ViewInstance } from 'react-native'

import { goOnIn } from './focus'

/** How long what covered the screen meanwhile keeps the focus, in milliseconds. */
const CLOSING = 500

/** Leads the focus to a `LabeledInput` when people are to go on there. `onArrival` ends that. */
export function useReturn(isWanted: boolean, onArrival?: () => void) {
  const view = useRef<ViewInstance>(null)
  const name = useRef<TextInstance>(null)
  const arrive = useEffectEvent(() => {
    onArrival?.()
    setTimeout(() => goOnIn(view.current, name.current), CLOSING)
  })
  useEffect(() => {
    if (isWanted) arrive()
  }, [isWanted])
  return { view, name }
}
