import { IUserService } from '@/api'
import { navigationRef } from '@/navigation'
import type { useAccounts, useAuth } from '@/session'
import { StackActions } from '@react-navigation/native'

/**
 * Asks the server whether the session still holds. When the server has ended it, the user signs in again
 * with the same account. A request that fails says nothing about the session.
 */
export const checkSession = async (auth: ReturnType<typeof useAuth>, accounts: ReturnType<typeof useAccounts>) => {
  const account = accounts.currentAccount
  const hasSavedAccounts = accounts.accounts.length > 0
  const answer = await IUserService.isLoggedIn().catch(() => 'unknown')
  if (answer || !auth.isAuthed || accounts.currentAccount?.id !== account?.id) return
  if (!(await auth.logout())) return
  if (account) accounts.switchAccount(account.id)
  navigationRef.dispatch(StackActions.push(hasSavedAccounts ? 'LastLogin' : 'Login'))
}
