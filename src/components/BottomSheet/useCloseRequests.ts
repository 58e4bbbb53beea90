import { useEffect } from 'react'

import { lifecycle } from '@/platform/lifecycle'

/** While a sheet is open, Android's back button closes it, and not the screen behind it. */
export const useCloseRequests = (isOn: boolean, close: () => void) => {
  useEffect(() => {
    if (!isOn) return undefined
    return lifecycle.onHardwareBack(() => {
      close()
      return true
    })
  }, [isOn, close])
  return {}
}
