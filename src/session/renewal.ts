import { runInAction } from 'mobx'

import { inTime, isCredentialRefusal, IUserService, logFailure, PATIENCE } from '@/api'
import { fetchFormSummaryTranslations } from '@/forms/engine'
import { i18n } from '@/i18n'
import { unsavedWork } from '@/navigation'
import type { ProfileCredentials, SavedAccount } from '@/storage'

import { findProfileCredentials } from './credentials'
import type { SessionParts } from './SessionParts'
import type { SignInResult } from './entrance'
import { forgetUser, type SignOut } from './signOut'

type Renew = (account: SavedAccount, credentials: ProfileCredentials, isWanted: () => boolean) => Promise<SignInResult>

export function createRenewal(parts: SessionParts, renewWith: Renew, { requireSignIn }: SignOut) {
  const { accounts, offline, session, storage, user } = parts

  async function isStillSignedIn() {
    const answer = await offline.whileOnline(inTime(IUserService.isLoggedIn(), PATIENCE, 'the server'))
    return answer?.user?.id !== undefined && answer.user.id === user.user?.id
  }

  /** False when there is nothing stored to sign in with, or the server refuses it. */
  async function enterWithStored(account: SavedAccount, isWanted: () => boolean) {
    const credentials = await findProfileCredentials(account.id)
    try {
      return credentials !== null && (await renewWith(account, credentials, isWanted)) !== false
    } catch (error) {
      if (isCredentialRefusal(error)) return false
      throw error
    }
  }

  async function renew(account: SavedAccount) {
    const wasAuthedOffline = offline.isAuthedOffline
    /** Otherwise the system has woken the app, and whoever opens it next has still to sign in. */
    const isAtWork = wasAuthedOffline && !session.isUnattended
    const isAlone = session.watchAttempts()
    /** Somebody may sign in or out by hand meanwhile, who comes first. */
    const isWanted = () =>
      isAlone() &&
      accounts.currentAccount?.id === account.id &&
      offline.isAuthedOffline === wasAuthedOffline &&
      !session.isAuthed

    let isSignedIn = await isStillSignedIn()
    if (!isSignedIn) {
      if (!isWanted()) return false
      isSignedIn = await enterWithStored(account, isWanted)
    }
    if (!isWanted()) return false
    const isComplete = !session.loginActions?.length
    if (!isAtWork && !(isSignedIn && isComplete)) {
      // The server still wants something of the person, who gives it after their PIN, fingerprint or password.
      if (isSignedIn || wasAuthedOffline) forgetUser(parts)
      return false
    }
    const isKiosk = storage.openSettings?.settings.account.kioskMode
    if (isKiosk && !isSignedIn) {
      // An athlete can't sign the coach in, but can finish what they are writing: it waits on the device.
      offline.setRenewalFailures(offline.renewalFailures + 1)
      await unsavedWork.whenGone()
      if (!isWanted() || !offline.isOnline) return false
    }
    // At a kiosk the steps that are left, like a new password or terms, are the coach's.
    if (!isSignedIn || (isKiosk && !isComplete)) {
      offline.setReconnectNavScreen(await requireSignIn())
      return false
    }
    runInAction(() => {
      session.setIsUnattended(!isAtWork)
      session.setIsAuthed(isComplete)
      offline.setIsAuthedOffline(false)
      if (!isComplete) offline.setReconnectNavScreen('AuthLoading')
    })
    // After a start without a connection the forms are named as the site has made them.
    if (isAtWork && isComplete && i18n.namesLanguage !== i18n.language) {
      void fetchFormSummaryTranslations(user.user?.language)
    }
    return isComplete
  }

  let underWay: { accountId: number; isRenewed: Promise<boolean> } | null = null

  async function begin(account: SavedAccount) {
    offline.setIsRenewingLogin(true)
    try {
      return await renew(account)
    } catch (error) {
      logFailure('[AUTH] Renew user login error', error)
      return false
    } finally {
      underWay = null
      offline.setIsRenewingLogin(false)
    }
  }

  /**
   * Gives a user who went on working without a connection their session back. With nobody at work it opens one for what
   * the app does in the background, and lets nobody in. False when it failed, while somebody signs in by hand, and when the
   * server wants something that only the user can do: then the next screen of whoever is at work is it. Whoever asks while
   * one is under way gets its answer.
   */
  async function renewUserLogin(): Promise<boolean> {
    const account = accounts.currentAccount
    // With steps left somebody is signing in by hand, unless they are what a renewal that failed has found.
    const isSigningIn = session.isAttempted || (!offline.isAuthedOffline && Boolean(session.loginActions?.length))
    if (!account || isSigningIn) return false
    if (underWay && underWay.accountId !== account.id) {
      // It was for somebody who has left.
      await underWay.isRenewed
      return renewUserLogin()
    }
    underWay ??= { accountId: account.id, isRenewed: begin(account) }
    return underWay.isRenewed
  }

  return { renewUserLogin }
}
