import { runInAction } from 'mobx'

import { type Connection, kelvoraAPI, logFailure } from '@/api'
import { clearPreviews } from '@/files'
import { forgetAccount } from '@/offline'
import type { SavedAccount } from '@/storage'

import { hasPin } from './AccountsStore'
import {
  clearProfileTokens,
  getProfileCredentialsFromKeychain,
  hasLostCredentials,
  removeProfileCredentialsFromKeychain,
  updateProfileCredentialsInKeychain,
} from './credentials'
import type { SessionParts } from './SessionParts'
import { clearCookies, disconnect } from './siteConnection'
import { dropQuickLogin, isKioskAccount, requirePassword } from './dropQuickLogin'
import { hasOnlyLink } from './wayIn'

/** Releases the device. Where there is a connection, `at` has the session of whoever leaves. */
type Farewell = (isOnline: boolean, at: Connection) => Promise<unknown>

/**
 * Whoever signs out is out at once: when these functions return, nothing of that person is open, and somebody else may sign
 * in. What takes longer goes on for that person alone, and the promise only tells that the device has forgotten them.
 */
export interface SignOut {
  /**
   * Signs out on this device, with or without a connection, and always resolves true. The account and its password stay
   * saved. With `forgetsPin` the PIN goes, too, and the account asks for the password again.
   */
  logout: (forgetsPin?: boolean) => Promise<true>
  /** The way out for whoever is at work: `logout`, after which the device gets no more of their messages. */
  leave: (forgetsPin?: boolean) => Promise<void>
  /** What `leave` does besides, before the session ends on the server. */
  setFarewell: (farewell: Farewell) => void
  /** Removes an account that is signed out, and all that the device keeps of its user unless entries wait for the server. */
  forgetAccount: (id: number) => Promise<void>
  /** For the start of the app: whoever wasn't to be remembered may have left without signing out. */
  forgetUnsaved: () => Promise<void>
  /**
   * For an account whose PIN, finger or face somebody couldn't show: only the password leads in. False for a kiosk, which
   * keeps all that its coach leaves it by: a whole team stands in front of it.
   */
  lockOut: (account: SavedAccount) => Promise<boolean>
  /**
   * Signs out for the same user to sign in again, and gives the screen where they do, or somebody else who is saved here.
   * What is stored of the account, its tokens as well, stays as after a restart of the app.
   */
  requireSignIn: () => Promise<'LastLogin' | 'Login'>
}

/** Closes what the user has open on this device. */
export function forgetUser({ offline, session, storage, user }: SessionParts) {
  clearPreviews().catch((error: unknown) => logFailure('[SIGN-OUT] Files that were looked at are still here', error))
  runInAction(() => {
    session.close()
    offline.setIsAuthedOffline(false)
    offline.setUser(null)
    offline.setTerms([])
    user.clearUser()
    storage.setStorage(null)
    kelvoraAPI.setSessionToken('')
    kelvoraAPI.setOwner('')
  })
}

async function forgetPinAndTokens(parts: SessionParts, account: SavedAccount) {
  const changes = { pinCode: '', sessionToken: '' }
  if (hasPin(account)) await dropQuickLogin(parts, account, changes)
  else await updateProfileCredentialsInKeychain(account.id, { persistentToken: '', ...changes })
}

export function createSignOut(parts: SessionParts): SignOut {
  const { accounts, offline, session } = parts
  let sayFarewell: Farewell | undefined

  /** Nobody has to wait for a slow server, or for a slow push service. */
  async function takeLeave(at: Connection, farewell?: Farewell, begunBy?: SavedAccount | null) {
    const isOnline = offline.isOnline && at.server !== ''
    await farewell?.(isOnline, at)
    // Somebody who only steps back can't follow their link once more: its session is all that leads them on.
    const isNeeded = hasOnlyLink(await getProfileCredentialsFromKeychain(begunBy?.id))
    if (isOnline && !isNeeded) await session.endOnServer(at)
  }

  function close(farewell?: Farewell) {
    const wasSignedIn = session.isAuthed || offline.isAuthedOffline
    const begunBy = wasSignedIn ? null : accounts.currentAccount
    const former = kelvoraAPI.copy()
    forgetUser(parts)
    if (wasSignedIn) {
      accounts.clearActiveAccount()
      disconnect()
    }
    takeLeave(former, farewell, begunBy).catch((error: unknown) => logFailure('[SIGN-OUT]', error))
    return { wasSignedIn, cleared: clearCookies() }
  }

  async function signOutWith(farewell: Farewell | undefined, forgetsPin: boolean) {
    const account = accounts.currentAccount
    const { cleared, wasSignedIn } = close(farewell)
    if (wasSignedIn && account) {
      await (forgetsPin ? forgetPinAndTokens(parts, account) : clearProfileTokens(account.id))
    }
    await cleared
  }

  const signOut: SignOut = {
    async logout(forgetsPin = false) {
      await signOutWith(undefined, forgetsPin)
      return true
    },

    async leave(forgetsPin = false) {
      const account = accounts.currentAccount
      const left = signOutWith(sayFarewell, forgetsPin)
      // Whoever wasn't to be remembered leaves nothing.
      if (account && !accounts.getAccountById(account.id)) await signOut.forgetAccount(account.id)
      await left
    },

    async lockOut(account) {
      if (isKioskAccount(account.id)) return false
      await signOut.requireSignIn()
      return requirePassword(parts, account, { pinCode: '', sessionToken: '' })
    },

    async forgetAccount(id) {
      accounts.removeAccount(id)
      if (forgetAccount(id)) accounts.disown(id)
      await removeProfileCredentialsFromKeychain(id)
    },

    async forgetUnsaved() {
      for (const id of accounts.findUnsaved()) {
        // What signs somebody in is kept only of people who were to be remembered: then it's the list that has lost them.
        if (await hasLostCredentials(id)) await signOut.forgetAccount(id)
      }
    },

    setFarewell(farewell) {
      sayFarewell = farewell
    },

    async requireSignIn() {
      const account = accounts.currentAccount
      const { cleared } = close()
      const isSaved = account !== null && accounts.updateAccount(account.id, { active: true })
      if (!isSaved) accounts.setCurrentAccount(account)
      const { signInScreen } = accounts
      await cleared
      return signInScreen
    },
  }
  return signOut
}
