import { compareStructural, reaction, runInAction } from 'mobx'

import { formatUrl, kelvoraAPI } from '@/api'
import { lifecycle } from '@/platform/lifecycle'
import { monitoring } from '@/platform/monitoring'
import { accountStorage } from '@/storage'

import type { Auth } from './Auth'
import type { SessionParts } from './SessionParts'
import { forgetUser } from './signOut'

/** Connections come and go several times before they hold. A server that fails is left alone for longer each time. */
const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 5 * 60_000

/** Opens the store of whoever is signed in. Gives the way to stop. */
export function followSignIn(parts: SessionParts, onSignedOut: () => void) {
  const { accounts, offline, session, storage } = parts
  return reaction(
    () => ({ accountId: accounts.currentAccount?.id, isSignedIn: session.isAuthed || offline.isAuthedOffline }),
    ({ accountId, isSignedIn }, before) => {
      if (!isSignedIn) {
        if (before?.isSignedIn) onSignedOut()
      } else if (before?.isSignedIn && before.accountId !== accountId) {
        // Another account has become current under a session that isn't its own.
        forgetUser(parts)
      } else {
        if (accountId) storage.setStorage(accountStorage(accountId))
        monitoring.setAttributes({ server: formatUrl(kelvoraAPI.server), site: kelvoraAPI.site })
      }
    },
    { equals: compareStructural, fireImmediately: true },
  )
}

/** Users who lose the connection go on working on the offline copy, and get their session back with it. */
export function followConnection({ offline, session }: SessionParts, { renewUserLogin }: Auth) {
  let renewal: ReturnType<typeof setTimeout> | undefined
  const isWanted = () => offline.isOnline && offline.isAuthedOffline && !session.isAuthed

  const renewAfter = (pause: number) => {
    clearTimeout(renewal)
    renewal = setTimeout(() => void renew(pause), pause)
  }
  const renew = async (pause: number) => {
    if ((await renewUserLogin()) || !isWanted()) return
    offline.setRenewalFailures(offline.renewalFailures + 1)
    renewAfter(Math.min(2 * pause, LONGEST_PAUSE))
  }

  const follow = () => {
    clearTimeout(renewal)
    if (isWanted()) renewAfter(FIRST_PAUSE)
    else offline.setRenewalFailures(0)
    if (!offline.isOnline && session.isAuthed) {
      runInAction(() => {
        session.setIsAuthed(false)
        offline.setIsAuthedOffline(true)
      })
    }
  }
  const stops = [
    reaction(() => [offline.isOnline, offline.isAuthedOffline, session.isAuthed], follow, {
      equals: compareStructural,
      fireImmediately: true,
    }),
    // Nobody who opens the app waits for the end of a long pause.
    lifecycle.onStateChange((state) => state === 'active' && follow()),
  ]
  return () => {
    clearTimeout(renewal)
    stops.forEach((stop) => stop())
  }
}
