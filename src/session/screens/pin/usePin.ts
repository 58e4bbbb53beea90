/*
 * Takes a PIN through the modes in `style`: 'setup' keeps the first entry and turns to 'confirm',
 * which compares and saves, while the other modes check the PIN of the current account. Outside
 * 'kiosk', a right PIN leads to a sign-in at the server or, without a connection, with the
 * credentials stored on the device. The inner functions return the text to show, and an empty one
 * when there is nothing to tell. Once a step is given up, its `whileWanted` calls never settle, so
 * nothing after them runs.
 */
import { useRef, useState } from 'react'

import { track } from '@/analytics'
import { isCredentialRefusal, isOutage } from '@/api'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import type { SavedAccount } from '@/storage'

import { useAccounts } from '../../AccountsProvider'
import { clearProfileTokens, findProfileCredentials } from '../../credentials'
import { getTranslatedErrorMessage, textOfStoredRefusal } from '../../errorTexts'
import { useAuth } from '../../KelvoraAuthProvider'
import { useBusyStep } from '../parts/useBusyStep'
import { useForgottenPin } from '../parts/useForgottenPin'
import { canSignInOffline, canWorkOffline } from '../../wayIn'

/** Setting a PIN up, which takes two entries of it, and asking for it. Each gives the text of what went wrong, if anything did. */
export function usePin({ navigation, route }: ScreenProps<'PIN'>, showError: (text: string) => void) {
  const accounts = useAccounts()
  const auth = useAuth()
  const offline = useOffline()
  const { t } = useTranslation()
  const { migration, onSuccess, pinConfiguredOnLogin, screenStyle } = route.params
  const busy = useBusyStep()
  const { giveUp, isBusy, run, whileWanted } = busy
  const showOtherWayIn = useForgottenPin(showError, busy)
  const [style, setStyle] = useState(screenStyle)
  const [isLocked, setIsLocked] = useState(false)
  // Kept in a ref, as no drawing depends on it.
  const firstPin = useRef('')

  const finishSignIn = () => navigation.replace('AuthLoading', migration ? { migration } : undefined)

  async function save(pin: string) {
    // The first entry stays, so the second can be tried again; `leave` goes back to choose
    // another.
    if (pin !== firstPin.current) return t('screens.pin.pins-dont-match')
    const account = accounts.currentAccount
    const isSaved = account !== null && (await auth.setupPinLogin(account, pin))
    track('Pin', { pinSuccess: isSaved })
    if (!isSaved) return t('screens.pin.cant-save-pin')
    if (pinConfiguredOnLogin) finishSignIn()
    else navigation.navigate('Security')
    return ''
  }

  // Rounded up, so a pause that still runs never reads as 0: 90 000 gives 2, and 1 gives 1.
  const describePause = (pause: number) => t('screens.pin.pause', { count: Math.ceil(pause / 60_000) })

  async function refuse(account: SavedAccount) {
    const pause = await auth.pinPause(account)
    if (pause === 0) return t('screens.pin.incorrect-pin')
    // The order matters: in 'kiosk' the account is never locked out, however many entries fail.
    // Elsewhere a lockout is tried as soon as a wrong PIN brings a pause.
    if (style === 'kiosk' || !(await auth.lockOut(account))) return describePause(pause)
    setIsLocked(true)
    return t('screens.pin.too-many-failures')
  }

  async function signInOffline(account: SavedAccount) {
    if (!canSignInOffline(account)) return t('screens.login.offline-login-unavailable')
    try {
      const stored = await whileWanted(findProfileCredentials(account.id))
      if (!stored) return t('screens.login.offline-no-account-found')
      await whileWanted(auth.offlineLoginWithPassword(stored.username, stored.password, account, stored))
    } catch {
      return t('screens.login.offline-login-failed')
    }
    navigation.replace('AuthLoading', { offlineLogin: true })
    return ''
  }

  async function signIn(account: SavedAccount) {
    try {
      // When the stored login is turned down, the next screen carries the text, so none is
      // returned here.
      if (await whileWanted(auth.loginWithStored(account))) finishSignIn()
      else navigation.push('Login', { loginError: t('errors.incorrect-device-id-or-token') })
      return ''
    } catch (error) {
      // The connection can look fine and the server still be out of reach. The PIN has been found
      // right by now, so the stored credentials may serve instead.
      if (isOutage(error) && canWorkOffline(account)) return signInOffline(account)
      const text = textOfStoredRefusal(error, 'pin')
      if (!isCredentialRefusal(error)) return text
      // The password was changed elsewhere. The PIN was right, so it stays, and guards the new one.
      await clearProfileTokens(account.id)
      navigation.push('Login', { loginError: text })
      return ''
    }
  }

  async function check(pin: string) {
    const account = accounts.currentAccount
    if (!account) return t('screens.pin.too-many-failures')
    // Asked before the PIN is tried: during a pause even the right one is turned away.
    const pause = await auth.pinPause(account)
    if (pause > 0) return describePause(pause)
    const isRight = await whileWanted(auth.pinUnlock(account, pin))
    // Here the PIN only confirms who is there: `onSuccess` is called, and no sign-in or navigation
    // follows.
    if (style === 'kiosk') {
      if (!isRight) return refuse(account)
      onSuccess?.()
      return ''
    }
    if (isRight && !offline.isOnline) return signInOffline(account)
    track('Pin', { pinSuccess: isRight })
    return isRight ? signIn(account) : refuse(account)
  }

  return {
    isBusy,
    run,
    style,
    /** Back to the PIN. */
    stop: giveUp,
    /** No PIN counts any more. */
    isLocked,

    // Checking a PIN has to happen inside `run`. With no step running, `whileWanted` never settles
    // and the check would hang.
    enter: async (pin: string) => {
      if (style === 'confirm') return save(pin)
      if (style !== 'setup') return check(pin).catch((failure: unknown) => getTranslatedErrorMessage(failure))
      firstPin.current = pin
      setStyle('confirm')
      return ''
    },

    /** The way out for somebody who doesn't know the PIN, or wants to choose another one. */
    leave: async () => {
      // Read before `requireSignIn`, so the way out below goes by the account that was current
      // when the user chose to leave.
      const account = accounts.currentAccount
      if (style === 'confirm') {
        setStyle('setup')
        return
      }
      // In the middle of a sign-in there is no PIN yet, and the session that it has begun ends.
      if (style === 'setup' && !auth.isSignedIn) await auth.requireSignIn()
      if (account) await showOtherWayIn(account)
      else navigation.replace('Login')
    },
  }
}
