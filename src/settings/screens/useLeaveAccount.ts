import { useRef } from 'react'

import { navigationRef } from '@/navigation'
import { useSignOut } from '@/push'

/** Signs out and shows nothing but the way in: whatever else was open belongs to the account. A second press does nothing. */
export function useLeaveAccount() {
  const signOut = useSignOut()
  const isLeaving = useRef(false)
  /** `next` chooses the account that is to sign in. */
  return async (next: { forgetsPin?: boolean; choose?: () => void } = {}) => {
    if (isLeaving.current) return
    isLeaving.current = true
    await signOut(next.forgetsPin)
    next.choose?.()
    navigationRef.reset({ routes: [{ name: next.choose ? 'LastLogin' : 'Login' }] })
  }
}
