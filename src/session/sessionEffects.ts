import { compareStructural, reaction } from 'mobx'

import { formatUrl, IUserService, kelvoraAPI, logFailure, Retry } from '@/api'
import type { AppTheme } from '@/config'
import { whenTranslated } from '@/forms/engine'
import { device } from '@/platform/device'
import { lifecycle } from '@/platform/lifecycle'
import { monitoring } from '@/platform/monitoring'
import { accountStorage } from '@/storage'

import type { Auth } from './Auth'
import type { SessionParts } from './SessionParts'
import { forgetUser } from './signOut'

/**
 * Opens the store of whoever is signed in, in the colours that the site had last time: it may take long to tell them
 * again. Without an account's theme the default one is to apply. Gives the way to stop.
 */
export function followSignIn(parts: SessionParts, applyTheme: (theme?: AppTheme) => void) {
  const { accounts, offline, session, storage } = parts
  return reaction(
    () => ({ accountId: accounts.currentAccount?.id, isSignedIn: session.isAuthed || offline.isAuthedOffline }),
    ({ accountId, isSignedIn }, before) => {
      if (!isSignedIn) {
        if (before?.isSignedIn) applyTheme()
      } else if (before?.isSignedIn && before.accountId !== accountId) {
        // Another account has become current under a session that isn't its own.
        forgetUser(parts)
      } else {
        if (accountId) storage.setStorage(accountStorage(accountId))
        const theme = accounts.currentAccount?.theme
        if (theme?.background && theme.brand) applyTheme(theme)
        monitoring.setAttributes({ server: formatUrl(kelvoraAPI.server), site: kelvoraAPI.site })
      }
    },
    { equals: compareStructural, fireImmediately: true },
  )
}

const MINUTE = 60_000
const hourOfNow = () => Math.floor(Date.now() / (60 * MINUTE))

/**
 * Clocks change at night, and a kiosk stays signed in for weeks: by the site's former offset it misses the entries of the
 * last hour, and athletes make them again. So the offset is asked for with each new hour in which the app is used.
 */
export function followSiteClock({ accounts, session }: SessionParts) {
  let learnedIn = hourOfNow()
  const check = () => {
    if (lifecycle.state !== 'active' || !session.isAuthed || learnedIn === hourOfNow()) return
    learnedIn = hourOfNow()
    void accounts.learnOffset()
  }
  const stop = lifecycle.onStateChange(check)
  const clock = setInterval(check, MINUTE)
  return () => {
    stop()
    clearInterval(clock)
  }
}

/**
 * The server counts days by the time zone of its user, who may have opened the app without a connection after a flight. So
 * each new session tells it, a renewed one as well; nothing here depends on the answer.
 */
export function tellTimeZone({ accounts, session }: SessionParts) {
  const tell = async () => {
    const account = accounts.currentAccount?.id
    // Phones ask one server only a few things at once, so what Home shows comes first.
    await whenTranslated()
    if (!device.timeZone || !session.isAuthed || accounts.currentAccount?.id !== account) return
    try {
      await IUserService.updateTimezoneForCurrentUser(device.timeZone)
    } catch (error) {
      logFailure('Failed to update timezone:', error)
    }
  }
  return reaction(
    () => session.isAuthed,
    (isAuthed) => isAuthed && void tell(),
  )
}

/** Users who lose the connection go on working on the offline copy, and get their session back with it. */
export function followConnection({ accounts, offline, session, user }: SessionParts, { renewUserLogin }: Auth) {
  /** Whoever signs in by hand comes first: the server takes a link or a code once. */
  const isWanted = () => offline.isOnline && offline.isAuthedOffline && !session.isAuthed && !session.isAttempted

  // Even the first renewal waits a moment: connections come and go several times before they hold.
  const renewal = new Retry(() => void renew())
  const renew = async () => {
    const asked = accounts.currentAccount?.id
    const isRenewed = await renewUserLogin()
    // Somebody else's failure says nothing of whoever is at work by now.
    if (isRenewed || !isWanted() || accounts.currentAccount?.id !== asked) return
    offline.setRenewalFailures(offline.renewalFailures + 1)
    renewal.again()
  }

  const follow = () => {
    renewal.stop()
    if (isWanted()) renewal.again()
    else offline.setRenewalFailures(0)
    if (!offline.isOnline && session.isAuthed) offline.loseSession()
  }
  offline.setSession({
    get isAuthed() {
      return session.isAuthed
    },
    get timezoneOffset() {
      return accounts.currentAccount?.timezoneOffset
    },
    learnOffset: accounts.learnOffset,
    setIsAuthed: session.setIsAuthed,
  })
  const stops = [
    reaction(() => [offline.isOnline, offline.isAuthedOffline, session.isAuthed, session.isAttempted], follow, {
      equals: compareStructural,
      fireImmediately: true,
    }),
    // Nobody who opens the app waits for the end of a long pause.
    lifecycle.onStateChange((state) => state === 'active' && follow()),
    reaction(
      () => user.user,
      (record) => record && offline.updateUser(record),
    ),
  ]
  return () => {
    renewal.stop()
    offline.setSession(null)
    stops.forEach((stop) => stop())
  }
}
