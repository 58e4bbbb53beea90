import type { Connection } from '@/api'
import { useAppNavigation } from '@/navigation'
import { links } from '@/platform/links'
import type { SavedAccount } from '@/storage'

import type { Auth } from '../../Auth'
import { getTranslatedErrorMessage } from '../../errorTexts'
import { useAuth } from '../../KelvoraAuthProvider'
import { clearCookies, connectBeside, oAuthReturnAddress, setSessionCookie } from '../../siteConnection'
import type { useBusyStep } from './useBusyStep'

/** Nobody waits for the page: people close it without an answer, and a link brings the answer. */
export const openProviderPage = (address: string, show: (text: string) => void) =>
  void clearCookies()
    .then(() => setSessionCookie())
    .then(() => links.openInApp(address, oAuthReturnAddress()))
    .catch((error: unknown) => show(getTranslatedErrorMessage(error)))

/** The address of the page, which a provider may take for a short time only. */
export async function findOAuthPage({ fetchApplicationDetails, fetchOAuthUrlMobile }: Server, at: Connection) {
  // Its answer opens the session that the provider's page ends in.
  await fetchApplicationDetails(at)
  const address = await fetchOAuthUrlMobile(at)
  if (!address) throw new Error('The site offers no OAuth page')
  return address
}

type Server = Pick<Auth, 'fetchApplicationDetails' | 'fetchOAuthUrlMobile'>

type Busy = Pick<ReturnType<typeof useBusyStep>, 'whileWanted'>

/** Signs an account in again on the page of the site's provider. */
export function useProviderSignIn(show: (text: string) => void, { whileWanted }: Busy) {
  const auth = useAuth()
  const navigation = useAppNavigation()

  return async (account: SavedAccount, forgotPin = false) => {
    const { id, type, url, username } = account
    const at = connectBeside(url)
    try {
      const address = type === 'oAuth' && (await whileWanted(findOAuthPage(auth, at)))
      await auth.connectForProvider(at, forgotPin ? account : undefined)
      if (address) openProviderPage(address, show)
      else navigation.push('SSO', { accountId: id, forgotPin, rememberMe: true, username })
    } catch (error) {
      show(getTranslatedErrorMessage(error))
    }
  }
}
