import { useRef } from 'react'

import { formatUrl, isOutage } from '@/api'
import { useNotice } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'

import { useAccounts } from '../../AccountsProvider'
import { hasBiometrics, hasPin } from '../../AccountsStore'
import { getProfileCredentialsFromKeychain } from '../../credentials'
import { isKioskAccount } from '../../dropQuickLogin'
import { getTranslatedErrorMessage } from '../../errorTexts'
import { readKioskHandover } from '../../formerApps'
import { useAuth } from '../../KelvoraAuthProvider'
import { readKioskCredentials } from '../../kioskCredentials'
import type { SignInResult } from '../../entrance'
import { connectBeside } from '../../siteConnection'
import { canWorkOffline, hasOnlyLink } from '../../wayIn'
import { useBusyStep } from '../parts/useBusyStep'
import { useOfflineSignIn } from '../parts/useOfflineSignIn'
import { findOAuthPage, openProviderPage, useProviderSignIn } from '../parts/useProviderSignIn'
import { useQuickLoginOffer } from '../parts/useQuickLoginOffer'
import type { SignInForm } from './SignInForm'

function requireUser(result: SignInResult) {
  if (!result) throw new Error('Nobody was signed in')
}

/** Every way from the sign-in form into the app. Each ends with another screen, or with a text that says what is wrong. */
export function useSignIn({ navigation, route }: ScreenProps<'Login'>, form: SignInForm) {
  const accounts = useAccounts()
  const auth = useAuth()
  const offline = useOffline()
  const { t } = useTranslation()
  const busy = useBusyStep()
  const { whileWanted } = busy
  const { hide, notice, show } = useNotice()
  const { signInOffline } = useOfflineSignIn(show, busy)
  const signInAtProvider = useProviderSignIn(show, busy)
  const run = (step: () => Promise<unknown>) => {
    hide()
    return busy.run(step)
  }
  const formerPin = useRef('')
  const { code, forgotPin, migration, persistentToken, sessionToken, suppliedDeviceId, token } = route.params ?? {}
  const handover = migration ? { migration } : undefined
  const offerQuickLogin = useQuickLoginOffer(handover)

  async function secureAccount() {
    const failure = t('screens.login.biometrics-configuration-failed')
    // Nobody can take the same link twice, and there may be no password.
    const outcome = await whileWanted(offerQuickLogin(token || code ? () => show(failure) : undefined))
    if (outcome === 'failed') {
      form.refuse(failure)
    } else if (outcome === 'declined' && migration) {
      const left = auth.logout(true)
      accounts.clearActiveAccount()
      await left
    } else if (outcome === 'declined') {
      navigation.push('AuthLoading')
    }
  }

  const findRegained = () => (forgotPin && accounts.currentAccount) || undefined

  const takeCredentials = () => form.takeCredentials(accounts.accounts.some(({ id }) => isKioskAccount(id)))

  /** The account that this device has under the name that stands in the form. */
  function findTyped() {
    const id = accounts.accountExists(form.username, form.site.connectAnew().kelvoraAPIUrl)
    return id ? accounts.getAccountById(id) : undefined
  }

  async function signInWithPassword() {
    const saved = migration ? undefined : findTyped()
    const known = saved && canWorkOffline(saved) ? saved : undefined
    const before = accounts.currentAccount
    const savedId = before && accounts.getAccountById(before.id)?.id
    const { rememberMe } = form
    const typed = takeCredentials()
    const { username, password } = typed
    const pin = migration && formerPin.current
    try {
      const options = {
        at: form.site.connectAnew(),
        formerPin: pin,
        isKnownHere: async () => known !== undefined && auth.passwordUnlock(known, typed),
        regained: findRegained(),
      }
      requireUser(await whileWanted(auth.loginWithPassword(username, password, rememberMe, options)))
    } catch (error) {
      if (known && isOutage(error)) await signInOffline(known, typed, { forgotPin })
      else form.refuse(getTranslatedErrorMessage(error))
      return
    }
    form.setPassword('')
    const isNewHere = migration !== undefined || savedId !== accounts.currentAccount?.id
    if (rememberMe && !pin && isNewHere) await secureAccount()
    else navigation.push('AuthLoading', pin ? handover : undefined)
  }

  /** With what the device holds of an account that has no password. */
  async function signInWithTokens() {
    const account = accounts.currentAccount
    if (!account) return
    try {
      const at = form.site.connectAnew()
      requireUser(
        await whileWanted(auth.persistentLogin(account.username, sessionToken, persistentToken, suppliedDeviceId, at)),
      )
      navigation.push('AuthLoading')
    } catch (error) {
      if (isOutage(error) && canWorkOffline(account)) {
        await signInOffline(account)
        return
      }
      show(getTranslatedErrorMessage(error))
      if (account.type !== 'persistent') await signInAtProvider(account)
    }
  }

  async function send() {
    if (!offline.isOnline) {
      await signInOffline(findTyped(), takeCredentials(), { forgotPin })
    } else {
      await signInWithPassword()
    }
  }

  /** To where people were before a link or a press led them here: to their work, or to the account saved here. */
  const findWayBack = () => {
    const { routes } = navigation.getState()
    const opener = routes[routes.findIndex(({ key }) => key === route.key) - 1]?.name
    const isWaiting = opener === 'LastLogin' && accounts.signInScreen === opener
    return opener && (auth.isSignedIn || isWaiting) ? navigation.goBack : undefined
  }

  /** What a link asked for failed, so nothing has changed here. */
  function refuseLink(reason: string) {
    const goBack = findWayBack()
    if (!goBack) return show(reason)
    dialogs.alert(reason)
    return goBack()
  }

  async function signInWithLink(signIn: () => Promise<SignInResult>) {
    if (!offline.isOnline) return refuseLink(t('errors.network'))
    try {
      const result = await whileWanted(signIn())
      return result ? await secureAccount() : refuseLink(t('errors.token-login-failed'))
    } catch (error) {
      return refuseLink(getTranslatedErrorMessage(error))
    }
  }

  return {
    findWayBack,
    /** To the form, or to where somebody has followed a link. */
    giveUp: () => {
      busy.giveUp()
      if (token || code) findWayBack()?.()
    },
    isBusy: busy.isBusy,
    notice,
    show,

    /**
     * Tells somebody whom a link has brought here once why the form asks for a password that they don't have. It stands at
     * that field: a notice would cover the button that it names, once the site's other ways in have pushed that down.
     */
    explainLink: async () => {
      const stored = await getProfileCredentialsFromKeychain(accounts.currentAccount?.id)
      if (!hasOnlyLink(stored)) return
      hide()
      form.refuse(t('screens.login.link-used', { way: t('screens.login.forgot-password') }))
    },

    submit: () => form.isReadyForPassword && run(send),

    /** The device's own copy of what signs the account in. */
    replay: () =>
      run(async () => {
        if (accounts.isSSOAccountType && sessionToken && persistentToken) await signInWithTokens()
        else if (form.isReadyForPassword) await send()
      }),

    /** A link that somebody has followed, or the way back from an OAuth provider's page. */
    followLink() {
      const { server = '', site = '', state } = route.params ?? {}
      // Addresses lose a slash on their way through some mail programs.
      const host = formatUrl(server.replace(/^https:\/(?!\/)/, 'https://'))
      // Should the link lead nowhere, every other way in needs the address, which its user may never have seen.
      if (!form.site.address) form.site.setAddress(`${host}/${site}`)
      // What somebody has just pressed takes the place of a sign-in that is under way.
      busy.giveUp()
      if (token) return run(() => signInWithLink(() => auth.loginWithMagicLink(host, site, token)))
      if (code && state) return run(() => signInWithLink(() => auth.loginWithOAuth(host, site, code, state)))
      return undefined
    },

    /** Fills the form with what the former kiosk app had. */
    takeKiosk: (text: string) =>
      run(async () => {
        const payload = readKioskHandover(text)
        if (!payload) return
        show(t('screens.login.migrating-account-prompt'), 'success')
        const { isForLink, password, pinCode } = await whileWanted(readKioskCredentials(payload))
        formerPin.current = pinCode
        const { kelvoraAPIUrl } = connectBeside(payload.URL)
        const saved = accounts.accounts.find((known) => accounts.isAccountOf(known, payload.username, kelvoraAPIUrl))
        const isGuarded = saved && (hasPin(saved) || hasBiometrics(saved))
        // What the former app has kept leads nobody past the PIN, finger or face of an account that this one knows.
        form.fill(payload, isGuarded ? '' : password)
        await whileWanted(form.askSite())
        if (saved) form.agreeToTerms()
        if (saved && isForLink && form.isReadyForPassword && navigation.isFocused()) await send()
      }),

    openSingleSignOn: () =>
      run(async () => {
        form.touchForProvider()
        if (!form.isReadyForProvider) return
        const { rememberMe, site, username } = form
        const regained = findRegained()
        site.connect()
        // Without an answer, the site's own page leads to the provider.
        const provider = await whileWanted(auth.fetchSSOUrl(true, site.connection).catch(() => null))
        await whileWanted(auth.connectForProvider(site.connection, regained))
        const renewal = regained && { accountId: regained.id, forgotPin: true }
        navigation.push('SSO', { rememberMe, ssoURL: provider?.url ?? '', username, ...renewal })
      }),

    openOAuth: () =>
      run(async () => {
        form.touchForProvider()
        if (!form.isReadyForProvider || !form.oAuth) return
        const { connection } = form.site
        const regained = findRegained()
        try {
          const address = await whileWanted(findOAuthPage(auth, connection))
          await whileWanted(auth.connectForProvider(connection, regained))
          await openProviderPage(address, show, busy)
        } catch (error) {
          show(getTranslatedErrorMessage(error))
        }
      }),

    cancelMigration: () => {
      const goBack = findWayBack()
      if (goBack) goBack()
      else navigation.replace('Login')
    },
  }
}
