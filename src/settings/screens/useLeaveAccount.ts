import { useRef } from 'react'

import { navigationRef } from '@/navigation'
import { useAccounts, useAuth } from '@/session'

/** Signs out and shows nothing but the way in: whatever else was open belongs to the account. A second press does nothing. */
export function useLeaveAccount() {
  const accounts = useAccounts()
  const auth = useAuth()
  const isLeaving = useRef(false)
  /** `next` chooses the account that is to sign in, or asks for a new one. */
  return async (next: { forgetsPin?: boolean; choose?: () => void; isNewAccount?: boolean } = {}) => {
    if (isLeaving.current) return
    isLeaving.current = true
    await auth.leave(next.forgetsPin)
    next.choose?.()
    const names = new Set([accounts.signInScreen, ...(next.isNewAccount ? ['Login'] : [])])
    navigationRef.reset({ routes: Array.from(names, (name) => ({ name })) })
  }
}
