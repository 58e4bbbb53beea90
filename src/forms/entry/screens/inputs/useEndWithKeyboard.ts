import { useEffect, useEffectEvent } from 'react'

import { device } from '@/platform/device'
import { keyboard } from '@/platform/keyboard'

/**
 * Who closes the keyboard has finished, but Android leaves the input focused: its text would wait to be taken over, and the
 * next touch would only set the cursor. React Native doesn't hear of it in modals.
 */
export function useEndWithKeyboard(blur: () => void) {
  const end = useEffectEvent(blur)
  useEffect(() => {
    if (device.platform !== 'android') return undefined
    return keyboard.onChange((height) => {
      if (height === 0) end()
    })
  }, [])
}
