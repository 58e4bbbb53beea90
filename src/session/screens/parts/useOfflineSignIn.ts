import { logFailure } from '@/api'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import type { SavedAccount } from '@/storage'

import { hasPin } from '../../AccountsStore'
import { getProfileCredentialsFromKeychain } from '../../credentials'
import { useAuth } from '../../KelvoraAuthProvider'

/** A provider's users have nothing on the device that could tell them from others. */
export const canSignInOffline = (account: SavedAccount | null | undefined) =>
  account?.type !== 'SSO' && account?.type !== 'oAuth'

/** Signs in against what the device keeps of an account, with what was typed or, without it, what is stored. */
export function useOfflineSignIn(show: (text: string) => void) {
  const auth = useAuth()
  const navigation = useAppNavigation()
  const { t } = useTranslation()

  return async (account: SavedAccount | undefined, typed?: { username: string; password: string }) => {
    const stored = await getProfileCredentialsFromKeychain(account?.id)
    if (!account || !stored) return show(t('screens.login.offline-no-account-found'))
    if (!canSignInOffline(account)) return show(t('screens.login.offline-login-unavailable'))

    const hasBiometrics = account.biometricEnabled ?? account.type === 'biometricLogin'
    if (!typed && !hasPin(account) && !hasBiometrics && stored.passwordRequired) {
      if (account.type === 'persistent') return show(t('screens.login.offline-login-unavailable'))
      return navigation.push('Login', { password: '' })
    }

    const { username, password } = typed ?? stored
    try {
      await auth.offlineLoginWithPassword(username, password, account, stored)
    } catch (error) {
      logFailure('[AUTH]', error)
      return show(t('screens.login.offline-login-failed'))
    }
    if (hasPin(account)) return navigation.push('PIN', { offlineLogin: true, screenStyle: 'verify' })
    if (!hasBiometrics || (await auth.biometricUnlock(account))) navigation.push('AuthLoading', { offlineLogin: true })
    return undefined
  }
}
