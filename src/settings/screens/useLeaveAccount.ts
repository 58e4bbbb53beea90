import { useRef } from 'react'

import { navigationRef } from '@/navigation'
import { useAuth } from '@/session'

/** Signs out and shows nothing but the way in: whatever else was open belongs to the account. A second press does nothing. */
export function useLeaveAccount() {
  const auth = useAuth()
  const isLeaving = useRef(false)
  /** `next` chooses the account that is to sign in. */
  return async (next: { forgetsPin?: boolean; choose?: () => void } = {}) => {
    if (isLeaving.current) return
    isLeaving.current = true
    await auth.leave(next.forgetsPin)
    next.choose?.()
    navigationRef.reset({ routes: [{ name: next.choose ? 'LastLogin' : 'Login' }] })
  }
}
