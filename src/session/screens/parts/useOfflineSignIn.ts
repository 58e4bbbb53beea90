import { logFailure } from '@/api'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import type { ProfileCredentials, SavedAccount } from '@/storage'

import { findProfileCredentials } from '../../credentials'
import { getTranslatedErrorMessage } from '../../errorTexts'
import { useAuth } from '../../KelvoraAuthProvider'
import { findWayIn } from '../../wayIn'
import type { useBusyStep } from './useBusyStep'

/**
 * `signInOffline` signs in against what the device keeps of an account, with what was typed or, without it, what is stored.
 * `letInOffline` is for somebody whom the device has just recognised.
 */
export function useOfflineSignIn(
  show: (text: string) => void,
  { whileWanted }: Pick<ReturnType<typeof useBusyStep>, 'whileWanted'>,
  /** The account's finger or face wasn't recognised. */
  refuse: (account: SavedAccount) => unknown = () => {},
) {
  const auth = useAuth()
  const navigation = useAppNavigation()
  const { t } = useTranslation()

  async function letIn(
    account: SavedAccount,
    stored: ProfileCredentials & { password: string },
    regained?: SavedAccount,
  ) {
    try {
      await whileWanted(auth.offlineLoginWithPassword(stored.username, stored.password, account, stored, regained))
    } catch (error) {
      logFailure('[AUTH]', error)
      return show(t('screens.login.offline-login-failed'))
    }
    return navigation.push('AuthLoading', { offlineLogin: true })
  }

  async function signIn(
    account: SavedAccount | undefined,
    typed?: { username: string; password: string },
    { forgotPin = false } = {},
  ) {
    const stored = account && (await whileWanted(findProfileCredentials(account.id)))
    if (!account || !stored) return show(t('screens.login.offline-no-account-found'))
    const way = findWayIn(account, stored, false)
    if (way === 'connection') return show(t('screens.login.offline-login-unavailable'))
    if (way === 'password' && !typed) return navigation.push('Login', { password: '' })

    if (typed && !(await whileWanted(auth.passwordUnlock(account, typed)))) {
      const count = Math.ceil((await auth.pinPause(account)) / 60_000)
      return show(count > 0 ? t('screens.login.pause', { count }) : t('screens.login.offline-login-failed'))
    }
    // Its screen signs in, so that nothing is open behind it.
    if (way === 'pin' && !forgotPin) return navigation.push('PIN', { offlineLogin: true, screenStyle: 'verify' })
    // Nobody could give the device another finger or face here, but the password is as good as one.
    const isKnown = way !== 'biometrics' || typed !== undefined || (await whileWanted(auth.biometricUnlock(account)))
    if (!isKnown) return refuse(account)
    return letIn(account, stored, forgotPin ? account : undefined)
  }

  /** What the device can't read now isn't missing. */
  const explain = (failure: unknown) => show(getTranslatedErrorMessage(failure))

  return {
    signInOffline: (...given: Parameters<typeof signIn>) => signIn(...given).catch(explain),

    letInOffline: async (account: SavedAccount) => {
      const stored = await whileWanted(findProfileCredentials(account.id)).catch(explain)
      if (stored) await letIn(account, stored)
    },
  }
}
