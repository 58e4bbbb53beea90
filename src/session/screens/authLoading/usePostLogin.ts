import { when } from 'mobx'
import { useState } from 'react'

import { ldIdentify } from '@/analytics'
import { appFailure, inTime, logFailure, type LoginAction, rest6135 } from '@/api'
import { SKIP_AUTH } from '@/config'
import { fetchFormSummaryTranslations } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { navigationRef, type ScreenProps, unsavedWork } from '@/navigation'
import { useOffline, useUnfinishedForms } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { accountStorage } from '@/storage'
import { useTheme } from '@/theme'

import { useAccounts } from '../../AccountsProvider'
import { isKioskAccount } from '../../dropQuickLogin'
import { readKioskHandover } from '../../formerApps'
import { useAuth } from '../../KelvoraAuthProvider'
import { useUser } from '../../UserProvider'
import { useOnOpen } from '../parts/useOnOpen'
import { formerAccountId, stackAfterSignIn } from './stackAfterSignIn'

/** Milliseconds. People can work without it. */
const LONGEST_REGISTRATION = 10_000

/** What is left to do between a sign-in and the app's tabs. `isWanted` tells whether somebody still waits for it. */
export function usePostLogin({ navigation, route }: ScreenProps<'AuthLoading'>) {
  const accounts = useAccounts()
  const auth = useAuth()
  const kiosk = useKioskMode()
  const offline = useOffline()
  const { t } = useTranslation()
  const theme = useTheme()
  const unfinished = useUnfinishedForms()
  const user = useUser()
  const { offlineLogin, offlineReconnecting } = route.params ?? {}
  // Steps of the sign-in come back without them.
  const [{ cipher, encryptionKey, iv, migratedFrom, migration }] = useState(() => route.params ?? {})

  useOnOpen(() => {
    const { routes } = navigation.getState()
    const opener = routes[routes.findIndex(({ key }) => key === route.key) - 1]?.name
    // A new sign-in drops what an earlier one left. The steps of this one come back by another way.
    if (opener !== 'Login' && opener !== 'LastLogin') return
    kiosk.setMigrationData(migration ? readKioskHandover(migration) : null)
  })

  /** Always a new screen: the one of an earlier sign-in still shows what another user did there. */
  function openStep(step: LoginAction) {
    switch (step.type) {
      case 'termsdocumentloginaction':
        return navigation.push('TermsList', offlineLogin ? { offlineLogin } : undefined)
      case 'mfasetuploginaction':
        return navigation.push('MFASelection')
      case 'multifactorauthenticationloginaction':
        return navigation.push('MFACode', { mode: step.value.channel, setup: false })
      case 'passwordexpiryloginaction':
        return navigation.push('PasswordExpired', {
          passwordPolicy: step.value.policy,
          resetToken: step.value.resetPasswordToken,
        })
      default:
        // A newer server may want more than the compiler knows of.
        throw new Error('The server wants a step that this app does not know', { cause: step satisfies never })
    }
  }

  /** Terms that need no screen; true when there were some. */
  async function passTerms(steps: readonly LoginAction[]) {
    if (offlineLogin) {
      // The device's copy is of somebody who had accepted everything, except what has to be accepted every time.
      const hasCopy = offline.openOfflineAccount(accounts.currentAccount?.id)
      if (!hasCopy || (offline.getOfflineTermsToAccept().length > 0 && !SKIP_AUTH)) return false
      auth.clearLoginActionOfType('termsdocumentloginaction')
      return true
    }
    if (SKIP_AUTH) await auth.skipAuthLoginActions(steps)
    return SKIP_AUTH
  }

  /** A single sign-on may give them only once every step is done. */
  const hasPermissions = () => user.permissions.length > 0

  async function completeOnline(isWanted: () => boolean) {
    const account = accounts.currentAccount
    if (account?.type === 'SSO' || !hasPermissions()) {
      const result = await rest6135.AuthenticationService.getAuthenticatedLoginUser()
      if (!isWanted()) return
      if (result) {
        if (!result.permissions?.length) throw appFailure('AppException', { subType: 'NoPermissionsException' })
        user.populateUser(result)
        offline.setUser(result)
      }
    }
    // Nobody waits for them here. The lists of forms wait for their translated names.
    void fetchFormSummaryTranslations(user.user?.language)
    // Once for each account that signs in at a provider. Without it the next start would lead to the provider again.
    await inTime(auth.setupPersistentToken(account?.username), LONGEST_REGISTRATION, 'the site').catch(
      (error: unknown) => logFailure('[AUTH]', error),
    )
    if (!isWanted()) return
    // When the device can't open the account's store, nobody gets in: kiosk mode and the entries that wait stand there.
    if (account) accountStorage(account.id)
    auth.setIsAuthed(true)
  }

  /** After a start without a connection it waits for one. */
  async function fetchAndSetTheme() {
    const account = accounts.currentAccount
    const hasLeft = () => accounts.currentAccount?.id !== account?.id
    try {
      await when(() => offline.hasSession || hasLeft())
      if (hasLeft()) return
      const siteTheme = await theme.fetchThemeFromKelvora(auth.applicationDetails)
      if (hasLeft()) return
      theme.setTheme(siteTheme)
      if (account) accounts.updateAccount(account.id, { theme: siteTheme })
    } catch (error) {
      logFailure('[THEME]', error)
    }
  }

  /** Opens the first step that is left, or completes the sign-in. */
  async function proceed(isWanted: () => boolean): Promise<void> {
    if (auth.isAuthed || (offline.isAuthedOffline && !offlineReconnecting)) return
    const steps = auth.loginActions
    if (!steps) {
      navigation.navigate(accounts.signInScreen)
      return
    }
    const [first] = steps
    const isPassed = first?.type === 'termsdocumentloginaction' && (await passTerms(steps))
    if (!isWanted()) return
    if (isPassed) await proceed(isWanted)
    else if (first) openStep(first)
    else if ((!offline.isOnline || offlineLogin) && hasPermissions()) offline.setIsAuthedOffline(true)
    else await completeOnline(() => isWanted() && auth.loginActions === steps)
  }

  function openApp() {
    const state = navigation.getState()
    // Yesterday's form would be taken for today's.
    const before = unfinished.isOutdated ? { ...state, routes: [] } : state
    const next = stackAfterSignIn(before, accounts.currentAccount?.id, migratedFrom)
    navigation.reset(next)
    // Whoever goes on where their session ended is at work already.
    if (next.routes.length > 1 || kiosk.isKiosk) return
    unfinished.ask({ goOn: (form, key) => navigationRef.dispatch(unfinished.openingOf(form, key, user.user?.id)) })
  }

  /** What is typed at a kiosk is nowhere but on its screen. It waits there for the coach, unless it may go. */
  function askForKioskWork(kioskId: number) {
    const giveBack = async () => {
      await auth.leave()
      accounts.switchAccount(kioskId)
      navigation.navigate(accounts.signInScreen)
    }
    dialogs.alert(t('models.form-screen-view.new-event-exit-warning'), undefined, [
      { text: t('models.form-screen-view.cancel'), style: 'cancel', onPress: () => void giveBack() },
      { text: t('models.form-screen-view.exit'), style: 'destructive', onPress: openApp },
    ])
  }

  return {
    proceed,

    /** Leaves for the app. */
    enterApp() {
      // Nobody waits for the flags: a link that opens its screen a moment after the sign-in has to find the app open.
      void ldIdentify('organization').then(() => ldIdentify('user', user.user?.id.toString()))
      void fetchAndSetTheme()
      if (kiosk.migrationData) {
        navigation.push('Migration')
        return
      }
      if (kiosk.isUnguarded) {
        navigation.push('PIN', { pinConfiguredOnLogin: true, screenStyle: 'setup' })
        return
      }
      if (migratedFrom && cipher && iv && encryptionKey) {
        kiosk
          .handleAthleteMigration(cipher, iv, encryptionKey)
          .catch((error: unknown) => logFailure('[MIGRATION]', error))
      }
      const formerId = formerAccountId(navigation.getState())
      const isOthersKiosk =
        formerId !== undefined && formerId !== accounts.currentAccount?.id && isKioskAccount(formerId)
      if (isOthersKiosk && unsavedWork.exists) askForKioskWork(formerId)
      else openApp()
    },
  }
}
