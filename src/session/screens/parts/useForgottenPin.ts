import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import type { SavedAccount } from '@/storage'

import { findWayInAnew } from '../../wayIn'
import type { useBusyStep } from './useBusyStep'
import { useProviderSignIn } from './useProviderSignIn'

/** Leads to where the user of an account shows who they are without its PIN, finger or face. Until then all stays as it is. */
export function useForgottenPin(
  show: (text: string) => void,
  busy: Pick<ReturnType<typeof useBusyStep>, 'whileWanted'>,
) {
  const navigation = useAppNavigation()
  const offline = useOffline()
  const { t } = useTranslation()
  const signInAtProvider = useProviderSignIn(show, busy)

  return async (account: SavedAccount) => {
    const way = findWayInAnew(account, offline.isOnline)
    if (way === 'connection') show(t('errors.network'))
    else if (way === 'password') navigation.push('Login', { forgotPin: true })
    else await signInAtProvider(account, true)
  }
}
