import { reaction } from 'mobx'
import { useEffect, useEffectEvent } from 'react'

import type { SaveOutcome, Saving } from '../../open/saving/Saving'

/** Has a screen act on how each save ends. */
export function useSaveOutcome(saving: Saving | null, act: (outcome: SaveOutcome) => void) {
  const onOutcome = useEffectEvent(act)
  useEffect(
    () =>
      reaction(
        () => saving?.outcome,
        (outcome) => outcome && onOutcome(outcome),
      ),
    [saving],
  )
}
