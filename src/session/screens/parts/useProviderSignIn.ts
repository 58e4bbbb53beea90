import type { Connection } from '@/api'
import { useAppNavigation } from '@/navigation'
import { links } from '@/platform/links'
import type { SavedAccount } from '@/storage'

import type { Auth } from '../../Auth'
import { getTranslatedErrorMessage } from '../../errorTexts'
import { useAuth } from '../../KelvoraAuthProvider'
import { clearCookies, connectBeside, oAuthReturnAddress, setSessionCookie } from '../../siteConnection'
import type { useBusyStep } from './useBusyStep'

type Busy = Pick<ReturnType<typeof useBusyStep>, 'whileWanted'>

/** Nobody waits for the page's end: people close it without an answer, and a link brings the answer. */
export async function openProviderPage(address: string, show: (text: string) => void, { whileWanted }: Busy) {
  await whileWanted(clearCookies().then(() => setSessionCookie()))
  links.openInApp(address, oAuthReturnAddress()).catch((error: unknown) => show(getTranslatedErrorMessage(error)))
}

/** The address of the page, which a provider may take for a short time only. */
export async function findOAuthPage({ fetchApplicationDetails, fetchOAuthUrlMobile }: Server, at: Connection) {
  // Its answer opens the session that the provider's page ends in.
  await fetchApplicationDetails(at)
  const address = await fetchOAuthUrlMobile(at)
  if (!address) throw new Error('The site offers no OAuth page')
  return address
}

type Server = Pick<Auth, 'fetchApplicationDetails' | 'fetchOAuthUrlMobile'>

/** Signs an account in again on the page of the site's provider. */
export function useProviderSignIn(show: (text: string) => void, busy: Busy) {
  const auth = useAuth()
  const navigation = useAppNavigation()

  return async (account: SavedAccount, forgotPin = false) => {
    const { id, type, url, username } = account
    const at = connectBeside(url)
    try {
      const address = type === 'oAuth' && (await busy.whileWanted(findOAuthPage(auth, at)))
      await busy.whileWanted(auth.connectForProvider(at, forgotPin ? account : undefined))
      if (address) await openProviderPage(address, show, busy)
      else navigation.push('SSO', { accountId: id, forgotPin, rememberMe: true, username })
    } catch (error) {
      show(getTranslatedErrorMessage(error))
    }
  }
}
