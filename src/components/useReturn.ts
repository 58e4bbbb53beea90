import { useEffect, useEffectEvent, useRef } from 'react'
import type { HostInstance, ViewInstance } from 'react-native'

import { useWhenUncovered } from './BottomSheet/useLayer'
import { goOnIn } from './focus'

/** How long a dialog that covered the screen keeps the focus, in milliseconds. A sheet takes longer on a slow device. */
const CLOSING = 300

/**
 * Leads the focus to a `LabeledInput` when people are to go on there. `onArrival` ends that. Screen readers need `name`, as
 * phones don't know a view that nothing shows of.
 */
export function useReturn(isWanted: boolean, onArrival?: () => void) {
  const view = useRef<ViewInstance>(null)
  const name = useRef<HostInstance>(null)
  const whenUncovered = useWhenUncovered()
  const arrive = useEffectEvent(() => {
    onArrival?.()
    whenUncovered(() => void setTimeout(() => goOnIn(view.current, name.current), CLOSING))
  })
  useEffect(() => {
    if (isWanted) arrive()
  }, [isWanted])
  return { view, name }
}
