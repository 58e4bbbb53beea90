import { useEffect, useRef, useState } from 'react'

import { track } from '@/analytics'
import { compareVersion, isCredentialRefusal, kelvoraAPI, logFailure, performKelvoraRequest } from '@/api'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { cookies } from '@/platform/cookies'

import { useAccounts } from '../../AccountsProvider'
import { getTranslatedErrorMessage } from '../../errorTexts'
import { useAuth } from '../../KelvoraAuthProvider'
import { clearCookies, reserveCookies, setSessionCookie } from '../../siteConnection'
import { useQuickLoginOffer } from '../parts/useQuickLoginOffer'
import { useStep } from '../parts/useStep'

/** From this version on the app puts the sign-in together by itself. */
const NEW_SIGN_IN = '2024.15.1'

/** Turns the session that the provider's pages have left in the cookies into a sign-in. */
export function useSSO({ navigation, route }: ScreenProps<'SSO'>) {
  const accounts = useAccounts()
  const auth = useAuth()
  const { t } = useTranslation()
  const { giveUp, isBusy, notice, run, show, whileWanted } = useStep()
  const offerQuickLogin = useQuickLoginOffer()
  const { accountId, forgotPin, rememberMe = false } = route.params
  const [isReady, setIsReady] = useState(false)
  const [failure, setFailure] = useState<{ text: string; tryAgain: () => void } | null>(null)

  /** Of the provider's pages, once they have ended. */
  const session = useRef<string | undefined>(undefined)
  const releaseCookies = useRef(() => {})

  useEffect(() => {
    const release = reserveCookies()
    releaseCookies.current = release
    void clearCookies().then(() => setIsReady(true))
    return release
  }, [])

  async function secureAccount() {
    const outcome = await offerQuickLogin(() => show(t('screens.login.biometrics-configuration-failed')))
    if (outcome === 'declined') navigation.push('AuthLoading')
  }

  async function signIn(sessionToken: string) {
    if (accounts.currentAccount?.type !== 'SSO') track('SSO Setup')
    const version = await whileWanted(performKelvoraRequest(null, 'GET', '/api-version'))
    const isNew = compareVersion(String(version), NEW_SIGN_IN) !== -1
    const account = { id: accountId ?? Date.now() }
    const regained = forgotPin ? accounts.getAccountById(accountId) : undefined
    const enter = isNew ? auth.newLoginWithSSO : auth.loginWithSSO
    return enter(sessionToken, account, rememberMe, regained)
  }

  const startAnew = () => navigation.replace('SSO', route.params)

  /** The provider has done its part, so after a failure another try goes on with the session that is there. */
  const completeSignIn = () =>
    run(async () => {
      setFailure(null)
      try {
        session.current ??= (await cookies.get(kelvoraAPI.server))['JSESSIONID']
        const sessionToken = session.current
        releaseCookies.current()
        if (!sessionToken || !(await whileWanted(signIn(sessionToken)))) {
          setFailure({ text: t('errors.incorrect-device-id-or-token'), tryAgain: startAnew })
          return
        }
      } catch (error) {
        logFailure('[AUTH]', error)
        // Somebody else has signed in there.
        const tryAgain = isCredentialRefusal(error) ? startAnew : completeSignIn
        setFailure({ text: getTranslatedErrorMessage(error), tryAgain })
        return
      }
      if (rememberMe) await secureAccount()
      else navigation.push('AuthLoading')
    })

  const leave = () => {
    giveUp()
    releaseCookies.current()
    // Whoever is at work goes on, and so do their pages.
    if (auth.isSignedIn) void clearCookies().then(() => setSessionCookie())
    navigation.goBack()
  }

  return { completeSignIn, failure, isBusy, isReady, leave, notice }
}
