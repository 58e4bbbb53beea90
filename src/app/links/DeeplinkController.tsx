/*
 * Passes links to one LinkHandler and shows its notice while accounts are being switched. The link
 * that started the app and those that come while it runs take separate ways to the same `handle`.
 * A link that had to wait gets another chance through openWaiting when the sign-in or the account
 * changes.
 */
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'

import { ToastieModal } from '@/components'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useOffline, useOfflineForms, useUnfinishedForms } from '@/offline'
import { links } from '@/platform/links'
import { useAccounts, useAuth, useUser } from '@/session'

import { LinkHandler } from './LinkHandler'

/** Opens what incoming links name, and says so while that takes a change of accounts. */
export const DeeplinkController = observer(() => {
  const auth = useAuth()
  const accounts = useAccounts()
  const kiosk = useKioskMode()
  const [offline, offlineForms, unfinished, user] = [useOffline(), useOfflineForms(), useUnfinishedForms(), useUser()]
  const { t } = useTranslation()
  // One handler for the component's whole life, since what waits and whether accounts are
  // switching must outlast a render.
  const [handler] = useState(() => new LinkHandler({ accounts, auth, kiosk, offline, offlineForms, unfinished, user }))

  useEffect(() => links.onIncoming((link) => void handler.handle(link)), [handler])

  useEffect(() => {
    void links.initial().then((link) => (link ? handler.handle(link) : undefined))
  }, [handler])

  // The array is a new one at each evaluation, so a change of either value triggers the effect.
  // Nothing runs on mount.
  useEffect(
    () =>
      reaction(
        () => [auth.isSignedIn, accounts.currentAccount?.id],
        () => handler.openWaiting(),
      ),
    [accounts, auth, handler],
  )

  return (
    <ToastieModal
      dismissable
      duration={5000}
      setVisible={(isVisible) => handler.setIsSwitching(isVisible)}
      title={t('screens.switch-account.switching-accounts')}
      type="success"
      visible={handler.isSwitching}
    />
  )
})
