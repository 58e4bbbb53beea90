/*
 * Decides how a press signs the current account in again, and keeps the error text and failure
 * counts for the screen. The press runs inside busy.run and takes one of three paths: another way
 * in after too many biometric failures, the offline sign-in, or the online one. Online, the stored
 * credentials are looked up first, and findWayIn then chooses between PIN, biometrics, a provider
 * and the login form.
 */
import { useRef, useState } from 'react'

import { track } from '@/analytics'
import { isCredentialRefusal, isOutage, isServerAnswer } from '@/api'
import { useNotice } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import type { SavedAccount } from '@/storage'

import { useAccounts } from '../../AccountsProvider'
import { isSSOLike } from '../../accountTypes'
import { clearProfileTokens, findProfileCredentials } from '../../credentials'
import { getTranslatedErrorMessage, textOfStoredRefusal } from '../../errorTexts'
import { useAuth } from '../../KelvoraAuthProvider'
import { canWorkOffline, findWayIn } from '../../wayIn'
import { useBusyStep } from '../parts/useBusyStep'
import { useForgottenPin } from '../parts/useForgottenPin'
import { useOfflineSignIn } from '../parts/useOfflineSignIn'
import { useProviderSignIn } from '../parts/useProviderSignIn'

const MAX_FAILURES = 3
const NOTICE_TIME = 10_000

/** The way back into an account that this device knows. */
export function useContinue({ navigation, route }: ScreenProps<'LastLogin'>) {
  const accounts = useAccounts()
  const auth = useAuth()
  const offline = useOffline()
  const { t } = useTranslation()
  const busy = useBusyStep()
  const { hide, notice, show } = useNotice(NOTICE_TIME)
  // countFailure is a function declaration, so it is hoisted and can be passed on before the line
  // that defines it.
  const { letInOffline, signInOffline } = useOfflineSignIn(show, busy, countFailure)
  const signInAtProvider = useProviderSignIn(show, busy)
  const showOtherWayIn = useForgottenPin(show, busy)
  // Keyed by account id, so that one account's failures don't count against another. A ref
  // outlives renders without causing one, and starts empty when the screen mounts anew.
  const failures = useRef<Record<number, number>>({})
  const [error, setError] = useState(route.params?.offlineReconnecting ? t('screens.form.error-session') : '')
  // Undefined without a migration; spreading undefined into the params below adds nothing.
  const handover = route.params?.migration ? { migration: route.params.migration } : undefined

  const countOf = ({ id }: SavedAccount) => failures.current[id] ?? 0

  /** The finger or face wasn't recognised. After the third time the next press leads to the password. */
  async function countFailure(account: SavedAccount) {
    failures.current[account.id] = countOf(account) + 1
    // The count already includes this failure: 1 and 2 are below 3 and ask for another try, while
    // 3 goes on to lockOut.
    if (countOf(account) < MAX_FAILURES) return setError(t('screens.last-login.biometric-login-failed'))
    track('Biometric Setup', { faceIDSetup: false, fingerPrintSetup: false })
    await auth.lockOut(account)
    return setError(t('screens.last-login.too-many-failures'))
  }

  async function signInWithBiometrics(account: SavedAccount) {
    try {
      if (await busy.whileWanted(auth.biometricLogin(account))) navigation.navigate('AuthLoading', handover)
      else await countFailure(account)
    } catch (failure) {
      const text = textOfStoredRefusal(failure, 'last-login')
      // A password that was changed elsewhere. The finger or face was right, and guards the new one.
      if (isCredentialRefusal(failure)) await clearProfileTokens(account.id)
      // An outage comes first, so an account that can work offline is let in. An answer from the
      // server leads to the login form with its text, and everything else stays on this screen.
      if (isOutage(failure) && canWorkOffline(account)) await letInOffline(account)
      else if (isServerAnswer(failure)) navigation.push('Login', { loginError: text })
      else setError(text)
    }
  }

  async function continueOnline(account: SavedAccount) {
    const stored = await busy.whileWanted(findProfileCredentials(account.id))
    const way = findWayIn(account, stored, true)
    if (way === 'pin') {
      navigation.push('PIN', { ...handover, screenStyle: 'verify' })
    } else if (way === 'biometrics') {
      await signInWithBiometrics(account)
    } else if (way === 'singleSignOn' || way === 'oAuth') {
      await signInAtProvider(account)
    } else if (way === 'stored' && isSSOLike(account)) {
      const { persistentToken = '', sessionToken = '', suppliedDeviceId = '' } = stored ?? {}
      navigation.push('Login', { ...handover, persistentToken, sessionToken, suppliedDeviceId })
    } else {
      // The password is filled in just for the stored way in; otherwise the form opens with an
      // empty one.
      navigation.push('Login', { ...handover, password: (way === 'stored' && stored?.password) || '' })
    }
  }

  return {
    error,
    isBusy: busy.isBusy,
    notice,
    clearError: () => setError(''),

    giveUp: busy.giveUp,

    continueAs: () =>
      busy.run(async () => {
        hide()
        const account = accounts.currentAccount
        if (!account) return
        setError('')
        // Checked before the network, so the third failure counts offline too. Going back to 0
        // first gives the account three new tries on later presses.
        if (countOf(account) >= MAX_FAILURES) {
          failures.current[account.id] = 0
          await showOtherWayIn(account)
        } else if (!offline.isOnline) await signInOffline(accounts.getAccountById(account.id))
        else await continueOnline(account).catch((failure: unknown) => setError(getTranslatedErrorMessage(failure)))
      }),
  }
}
