import { useState } from 'react'

import { track } from '@/analytics'
import { compareVersion, kelvoraAPI, performKelvoraRequest } from '@/api'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { cookies } from '@/platform/cookies'

import { useAccounts } from '../../AccountsProvider'
import { useAuth } from '../../KelvoraAuthProvider'
import { clearCookies } from '../../siteConnection'
import { useOnOpen } from '../parts/useOnOpen'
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
  const { accountId, rememberMe = false } = route.params
  const [isReady, setIsReady] = useState(false)

  useOnOpen(async () => {
    await clearCookies()
    setIsReady(true)
  })

  async function secureAccount() {
    const outcome = await offerQuickLogin(() => show(t('screens.login.biometrics-configuration-failed')))
    if (outcome === 'declined') navigation.push('AuthLoading')
  }

  async function signIn(sessionToken: string) {
    if (accounts.currentAccount?.type !== 'SSO') track('SSO Setup')
    const version = await performKelvoraRequest(null, 'GET', '/api-version')
    const isNew = compareVersion(String(version), NEW_SIGN_IN) !== -1
    const account = { id: accountId ?? Date.now() }
    return isNew
      ? auth.newLoginWithSSO(sessionToken, account, rememberMe)
      : auth.loginWithSSO(sessionToken, account, rememberMe)
  }

  const completeSignIn = () =>
    run(async () => {
      const { JSESSIONID: sessionToken } = await cookies.get(kelvoraAPI.server)
      if (!sessionToken || !(await whileWanted(signIn(sessionToken)))) show(t('errors.incorrect-device-id-or-token'))
      else if (rememberMe) await secureAccount()
      else navigation.push('AuthLoading')
    })

  const leave = () => {
    auth.abandonSignIn()
    giveUp()
    navigation.goBack()
  }

  return { completeSignIn, isBusy, isReady, leave, notice }
}
