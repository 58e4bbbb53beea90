/*
 * Lets somebody name a site and sign in to it, by typing or by what a link or a renewal has put
 * into the route. `SignInForm` keeps the entries, `useSignIn` carries out the attempts, and the
 * screen shows either the busy state or the fields. New params are worked through in a fixed
 * order, after which the site is asked for its other ways to sign in.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'

import { Busy } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'

import { useAccounts } from '../AccountsProvider'
import { useAuth } from '../KelvoraAuthProvider'
import { SignInFields } from './login/SignInFields'
import { SignInForm } from './login/SignInForm'
import { useSignIn } from './login/useSignIn'
import { HelpFooter } from './parts/HelpFooter'
import { SignInFrame } from './parts/SignInFrame'

/** Where somebody names a site and signs in to it. */
export const LoginScreen = observer((props: ScreenProps<'Login'>) => {
  const { params } = props.route
  const auth = useAuth()
  const { currentAccount } = useAccounts()
  const offline = useOffline()
  const { t } = useTranslation()
  // Built once, so params that arrive later don't clear what has been typed. For a new account it
  // gets null, and so takes nothing from the current one.
  const [form] = useState(() => new SignInForm(auth, params?.isNewAccount ? null : currentAccount, params))
  const signIn = useSignIn(props, form)

  const [hasTried, setHasTried] = useState(false)
  // Set while rendering, which React allows under a condition like this one: without `!hasTried`
  // it would render without end. It stays true, and as the fields are hidden while busy, they see
  // it only after a try has ended.
  if (signIn.isBusy && !hasTried) setHasTried(true)

  const open = useEffectEvent(async () => {
    const { isNewAccount, loginError, migration, offlineReconnecting, server, site, password, sessionToken } =
      params ?? {}
    if (offlineReconnecting) signIn.show(t('screens.form.error-session'))
    if (loginError) signIn.show(loginError)
    // Just one of these four runs, and a migration goes before a link, a link before given
    // credentials. Each is awaited, so the site is asked only if somebody is still on this screen
    // afterwards.
    if (migration) await signIn.takeKiosk(migration)
    else if (server && site) await signIn.followLink()
    else if (password || sessionToken) await signIn.replay()
    else if (!isNewAccount) await signIn.explainLink()
    // Whoever is still here needs the site's other ways in, and the page of a provider opens but once.
    if (form.site.address && offline.isOnline && props.navigation.isFocused()) await form.askSite()
  })
  // `void` drops the promise, since React takes what an effect returns for its cleanup function.
  useEffect(() => void open(), [params])

  return (
    <>
      <SignInFrame footer={<HelpFooter />} name="Login" onPressBack={signIn.findWayBack()}>
        {signIn.isBusy ? (
          <Busy text={t('screens.login.loading')} onGiveUp={signIn.giveUp} />
        ) : (
          <SignInFields
            form={form}
            isLocked={params?.forgotPin}
            hasFailed={hasTried}
            isMigrating={params?.migration !== undefined}
            signIn={signIn}
          />
        )}
      </SignInFrame>
      {signIn.notice}
    </>
  )
})
