import { StackActions } from '@react-navigation/native'
import { useCallback } from 'react'

import { navigationRef } from '@/navigation'
import { useAuth } from '@/session'

/** The way on for somebody whose session the server has ended. Their account is already chosen there. */
export function useReturnToSignIn() {
  const auth = useAuth()
  return useCallback(async () => navigationRef.dispatch(StackActions.push(await auth.requireSignIn())), [auth])
}
