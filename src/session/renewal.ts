import { runInAction } from 'mobx'

import { IUserService, logFailure } from '@/api'
import type { ProfileCredentials, SavedAccount } from '@/storage'

import { getProfileCredentialsFromKeychain } from './credentials'
import type { SessionParts } from './parts'
import type { QuickLogin } from './quickLogin'
import type { SignInResult } from './signIn'

export interface Renewal {
  /**
   * Gives a user who went on working without a connection their session back. False when it failed, when another
   * renewal is running, and when the server wants a step that only the user can do: then their next screen is it.
   */
  renewUserLogin: () => Promise<boolean>
}

type EnterAgain = (account: SavedAccount, credentials: ProfileCredentials) => Promise<SignInResult>

export function createRenewal(
  { accounts, offline, session, user }: SessionParts,
  enterAgain: EnterAgain,
  { skipAuthLoginActions }: QuickLogin,
): Renewal {
  async function renew(account: SavedAccount) {
    const signedIn = (await IUserService.isLoggedIn())?.user
    if (signedIn && signedIn.id === user.user?.id) return
    const credentials = await getProfileCredentialsFromKeychain(account.id)
    if (!credentials) throw new Error('No credentials')
    const loginActions = await enterAgain(account, credentials)
    if (!loginActions) throw new Error('Nobody was signed in')
    await skipAuthLoginActions(loginActions)
  }

  return {
    async renewUserLogin() {
      const account = accounts.currentAccount
      // With steps left somebody is signing in by hand, and a session that is open is not complete.
      if (!account || offline.isRenewingLogin || session.loginActions?.length) return false
      offline.setIsRenewingLogin(true)
      try {
        await renew(account)
        if (accounts.currentAccount?.id !== account.id) return false
        const isComplete = !session.loginActions?.length
        runInAction(() => {
          session.setIsAuthed(isComplete)
          offline.setIsAuthedOffline(false)
          if (!isComplete) offline.setReconnectNavScreen('AuthLoading')
        })
        return isComplete
      } catch (error) {
        logFailure('[AUTH] Renew user login error', error)
        return false
      } finally {
        offline.setIsRenewingLogin(false)
      }
    },
  }
}
