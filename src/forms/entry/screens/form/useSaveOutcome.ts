import { reaction } from 'mobx'
import { useEffect, useEffectEvent } from 'react'

import type { SaveOutcome, Saving } from '../../open/saving/Saving'

/** Has a screen act on how each save ends; with `isLate`, also on how the last one has. */
export function useSaveOutcome(saving: Saving | null, act: (outcome: SaveOutcome) => void, isLate = false) {
  const onOutcome = useEffectEvent(act)
  useEffect(
    () =>
      reaction(
        () => saving?.outcome,
        (outcome) => outcome && onOutcome(outcome),
        { fireImmediately: isLate },
      ),
    [isLate, saving],
  )
}
