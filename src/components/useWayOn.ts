import { StackActions } from '@react-navigation/native'
import { useCallback } from 'react'

import { isSessionEnd } from '@/api'
import { i18n } from '@/i18n'
import { navigationRef } from '@/navigation'
import { useOffline } from '@/offline'
import { useAuth } from '@/session'

/** A button that leads out of a failure. */
export interface WayOn {
  text: string
  onPress: () => Promise<void>
}

interface WayOnParts {
  readonly auth: Pick<ReturnType<typeof useAuth>, 'requireSignIn'>
  readonly offline: Pick<ReturnType<typeof useOffline>, 'isOfflineMode' | 'setReconnectNavScreen'>
}

/**
 * What leads on after a failure that another try can't mend; nothing for all others. The forms of the sign-in don't ask:
 * what leads on there stands in `useSignIn`, and for saved accounts in `useContinue` and `usePin`.
 */
export function findWayOn(failure: unknown, { auth, offline }: WayOnParts): WayOn | undefined {
  if (!isSessionEnd(failure)) return undefined
  const signIn = async () => {
    // Whoever works with what the device keeps goes on until the server lets them in again.
    if (offline.isOfflineMode) return offline.setReconnectNavScreen('LastLogin')
    // Their account is already chosen there.
    return navigationRef.dispatch(StackActions.push(await auth.requireSignIn()))
  }
  return { text: i18n.t('screens.login.sign-in'), onPress: signIn }
}

export function useWayOn() {
  const auth = useAuth()
  const offline = useOffline()
  return useCallback((failure: unknown) => findWayOn(failure, { auth, offline }), [auth, offline])
}
