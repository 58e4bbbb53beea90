import { StackActions } from '@react-navigation/native'

import { askBehind } from '@/api'
import { navigationRef } from '@/navigation'
import { hasSessionEnded, type useAuth } from '@/session'

/**
 * Asks the server whether the session still holds. When the server has ended it, the user signs in again
 * with the same account.
 */
export const checkSession = async (auth: Pick<ReturnType<typeof useAuth>, 'isAuthed' | 'requireSignIn'>) => {
  const hasEnded = await askBehind(hasSessionEnded).catch(() => false)
  if (!hasEnded || !auth.isAuthed) return
  navigationRef.dispatch(StackActions.push(await auth.requireSignIn(), { offlineReconnecting: true }))
}
