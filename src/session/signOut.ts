import { runInAction } from 'mobx'

import { kelvoraAPI, logFailure } from '@/api'
import { cookies } from '@/platform/cookies'
import { device } from '@/platform/device'

import { clearProfileTokens, updateProfileCredentialsInKeychain } from './credentials'
import type { SessionParts } from './parts'
import { takeQuickLoginAway } from './withoutQuickLogin'

export interface SignOut {
  /**
   * Signs out on this device, with or without a connection, and always resolves true. The account and its password stay
   * saved. With `forgetsPin` the PIN goes, too, and the account asks for the password again.
   */
  logout: (forgetsPin?: boolean) => Promise<true>
  /** Closes what the user has open here. For an account that isn't the current one any more. */
  forgetUser: () => void
}

async function clearCookies(server: string) {
  if (!server) return
  try {
    await cookies.clear(server)
  } catch (error) {
    logFailure('[AUTH]', error)
  }
}

export function createSignOut(parts: SessionParts): SignOut {
  const { accounts, offline, session, storage, user } = parts
  const forgetUser = () =>
    runInAction(() => {
      session.close()
      offline.setIsAuthedOffline(false)
      user.clearUser()
      storage.setStorage(null)
      kelvoraAPI.setSessionToken('')
    })

  return {
    forgetUser,

    async logout(forgetsPin = false) {
      const account = accounts.currentAccount
      const { server } = kelvoraAPI
      const wasSignedIn = session.isAuthed || offline.isAuthedOffline
      // It takes the session along before that is forgotten here. Nobody has to wait for a slow server.
      if (offline.isOnline && server) void session.endOnServer()
      forgetUser()
      await clearCookies(server)
      if (!wasSignedIn) return true

      accounts.clearActiveAccount()
      kelvoraAPI.reset()
      kelvoraAPI.setAppId(device.bundleId)
      if (!account) return true
      if (!forgetsPin) {
        await clearProfileTokens(account.id)
        return true
      }
      const hadPin = account.pinEnabled ?? account.type === 'pinLogin'
      if (hadPin) takeQuickLoginAway(parts, account)
      await updateProfileCredentialsInKeychain(account.id, {
        persistentToken: '',
        pinCode: '',
        sessionToken: '',
        ...(hadPin && { passwordRequired: true }),
      })
      return true
    },
  }
}
