import { StackActions } from '@react-navigation/native'
import { useCallback } from 'react'

import { isSessionEnd } from '@/api'
import { useTranslation } from '@/i18n'
import { navigationRef } from '@/navigation'
import { useAuth } from '@/session'

/** A button that leads out of a failure. */
export interface WayOn {
  text: string
  onPress: () => Promise<void>
}

/** What leads on after a failure that another try can't mend; nothing for all others. */
export function useWayOn() {
  const auth = useAuth()
  const { t } = useTranslation()
  return useCallback(
    (failure: unknown): WayOn | undefined => {
      if (!isSessionEnd(failure)) return undefined
      // Their account is already chosen there.
      const signIn = async () => navigationRef.dispatch(StackActions.push(await auth.requireSignIn()))
      return { text: t('screens.login.sign-in'), onPress: signIn }
    },
    [auth, t],
  )
}
