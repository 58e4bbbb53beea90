import { useIsFocused, useRoute } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'

import type { FormViewParams } from '@/navigation'

type Opener = NonNullable<FormViewParams['navigateToField']>

/** Acts when the user comes back from a form that a field of this one has opened. */
export function useWayBack(act: (opener: Opener) => void) {
  const isFocused = useIsFocused()
  const { navigateToField }: Partial<FormViewParams> = useRoute().params ?? {}
  const onReturn = useEffectEvent(act)
  useEffect(() => {
    if (isFocused && navigateToField) onReturn(navigateToField)
  }, [isFocused, navigateToField])
}
