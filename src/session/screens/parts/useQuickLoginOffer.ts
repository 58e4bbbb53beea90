import { track } from '@/analytics'
import { logFailure } from '@/api'
import { i18n } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { biometrics, type BiometryType } from '@/platform/biometrics'
import { dialogs } from '@/platform/dialogs'

import { useAccounts } from '../../AccountsProvider'
import { useAuth } from '../../KelvoraAuthProvider'
import { biometryName } from '../../quickLogin'

async function findSensor(): Promise<BiometryType | null> {
  try {
    return await biometrics.available()
  } catch (error) {
    logFailure('[AUTH]', error)
    return null
  }
}

async function ask() {
  const sensor = await findSensor()
  // The sign-in has just changed the language, and no component has drawn since.
  const { t } = i18n
  return new Promise<'pin' | 'biometrics' | 'declined'>((resolve) => {
    dialogs.alert(t('screens.login.modal-title'), t('screens.login.modal-description'), [
      { onPress: () => resolve('pin'), text: t('screens.login.pin') },
      ...(sensor ? [{ onPress: () => resolve('biometrics'), text: biometryName(sensor) }] : []),
      { onPress: () => resolve('declined'), style: 'cancel', text: t('screens.login.cancel') },
    ])
  })
}

/**
 * Asks somebody who has just signed in what is to guard the password that is now stored here, and goes on with it.
 * When nothing guards it ("declined", or "failed" for a fingerprint or face), it isn't used again without asking.
 */
export function useQuickLoginOffer(handover?: { migration: string }) {
  const accounts = useAccounts()
  const auth = useAuth()
  const navigation = useAppNavigation()

  /** With `tellFailure`, somebody whose finger or face wasn't recognised is told so, and asked again. */
  return async function offer(tellFailure?: () => void): Promise<'accepted' | 'declined' | 'failed'> {
    const account = accounts.currentAccount
    const choice = await ask()
    if (choice === 'pin') {
      track('Pin', { pinSetup: true })
      navigation.push('PIN', { ...handover, pinConfiguredOnLogin: true, screenStyle: 'setup' })
      return 'accepted'
    }
    if (choice === 'biometrics' && (await auth.setupBiometricLogin(account))) {
      navigation.push('AuthLoading', { ...handover, biometricLoginConfigured: true })
      return 'accepted'
    }
    await auth.disableRememberMe(account)
    if (choice === 'biometrics' && tellFailure) {
      tellFailure()
      return offer(tellFailure)
    }
    return choice === 'biometrics' ? 'failed' : 'declined'
  }
}
