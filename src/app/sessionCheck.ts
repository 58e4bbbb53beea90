import { StackActions } from '@react-navigation/native'

import { IUserService } from '@/api'
import { navigationRef } from '@/navigation'
import type { useAccounts, useAuth } from '@/session'

/**
 * Asks the server whether the session still holds. When the server has ended it, the user signs in again
 * with the same account. A request that fails says nothing about the session.
 */
export const checkSession = async (
  auth: Pick<ReturnType<typeof useAuth>, 'isAuthed' | 'requireSignIn'>,
  accounts: Pick<ReturnType<typeof useAccounts>, 'currentAccount'>,
) => {
  const account = accounts.currentAccount
  const answer = await IUserService.isLoggedIn().catch(() => 'unknown')
  if (answer || !auth.isAuthed || accounts.currentAccount?.id !== account?.id) return
  navigationRef.dispatch(StackActions.push(await auth.requireSignIn()))
}
