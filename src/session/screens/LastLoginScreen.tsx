/*
 * Offers the way back in for accounts that the device has saved. With a current account there is
 * one button to continue as that person, and without one the whole list. Either way ends in
 * `continueAs` of `useContinue`, which also supplies the busy state, the error and the notice.
 * Choosing another account goes through the sheet or straight to the `Login` screen.
 */
import type { BottomSheetModal } from '@gorhom/bottom-sheet'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef } from 'react'
import { Image, View } from 'react-native'

import { Alert, Busy, Button, FieldErrorText, H2, Subtitle } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { useAccounts } from '../AccountsProvider'
import { useAuth } from '../KelvoraAuthProvider'
import { canSignInOffline } from '../wayIn'
import { AccountList } from './lastLogin/AccountList'
import { SwitchAccountSheet } from './lastLogin/SwitchAccountSheet'
import { useContinue } from './lastLogin/useContinue'
import { HelpFooter } from './parts/HelpFooter'
import { SignInFrame } from './parts/SignInFrame'

/**
 * The first screen on a device that knows an account: one press leads on, by the way that the account signs in. After a
 * sign-out all of them are listed.
 */
export const LastLoginScreen = observer((props: ScreenProps<'LastLogin'>) => {
  const { navigation, route } = props
  const accounts = useAccounts()
  const auth = useAuth()
  const { isOnline } = useOffline()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const sheet = useRef<BottomSheetModal>(null)
  const { clearError, continueAs, error, giveUp, isBusy, notice } = useContinue(props)
  const account = accounts.currentAccount
  // With a connection any account can continue. Without one the button works only for an account
  // that can sign in on the device itself, and the warning below chooses its text by the same
  // value.
  const isUsable = isOnline || canSignInOffline(account)

  const continueByLink = useEffectEvent(continueAs)
  // A link that carries a migration continues without a press. Only new route params start this
  // again. The effect event calls the `continueAs` of the latest render, without making each
  // render a reason to sign in.
  useEffect(() => {
    if (route.params?.migration) void continueByLink()
  }, [route.params])

  // Called from the sheet, from the list and from `chooseAnother`. The sheet isn't open in the
  // last two cases, where closing it does no harm.
  const addAccount = () => {
    sheet.current?.close()
    // Whoever has pressed this by mistake comes back to the account, which stays saved until somebody has signed in.
    navigation.push('Login', { isNewAccount: true })
  }

  // The old error belongs to the account that is being left, so it goes first. The sheet is of use
  // only with an account besides the active one: with two saved accounts it opens, with one the
  // form comes up directly.
  const chooseAnother = () => {
    clearError()
    if (accounts.accounts.some(({ active }) => !active)) sheet.current?.present()
    else addAccount()
  }

  // `continueAs` is given no account, so the switch has to come first. In the other order it would
  // start with no current account.
  const signInTo = (id: number) => {
    accounts.switchAccount(id)
    void continueAs()
  }

  // Busy is checked before the account, because choosing from the list makes an account current
  // while the sign-in is still running. A current account of null then means the list, and
  // otherwise the single account is shown.
  return (
    <>
      <SignInFrame
        footer={<HelpFooter />}
        name="LastLogin"
        // A link may have led here somebody who is at work.
        onPressBack={auth.isSignedIn ? navigation.goBack : undefined}
      >
        {isBusy ? (
          <Busy text={t('screens.login.loading')} onGiveUp={giveUp} />
        ) : account === null ? (
          <>
            <H2 style={applyStyle('py-4 text-center')}>{t('screens.switch-account.available-accounts')}</H2>
            <AccountList
              accounts={accounts.accounts}
              action={t('screens.switch-account.sign-in')}
              onAdd={addAccount}
              onChoose={signInTo}
            />
          </>
        ) : (
          <View style={applyStyle('gap-4 pt-4')}>
            <View style={applyStyle('items-center gap-2 mb-2')}>
              <Subtitle>{t('screens.last-login.last-logged-in')}</Subtitle>
              {account?.theme?.logo && (
                <Image
                  aria-hidden
                  resizeMode="contain"
                  source={{ uri: account.theme.logo }}
                  style={applyStyle('w-48 h-16')}
                />
              )}
              <H2 style={applyStyle('text-center')}>{account?.applicationName}</H2>
              <FieldErrorText error={error} style={applyStyle('text-center')} />
            </View>
            <Button disabled={!isUsable} onPress={continueAs}>
              {t('screens.last-login.continue-as', { name: account?.username })}
            </Button>
            <Button type="secondary" onPress={chooseAnother}>
              {t('screens.last-login.use-another')}
            </Button>
            {!isOnline && (
              <Alert
                subtitle={t(isUsable ? 'screens.login.offline-login' : 'screens.login.offline-login-unavailable')}
                title={t('screens.create-report.no-internet')}
                type="warning"
              />
            )}
          </View>
        )}
      </SignInFrame>
      <SwitchAccountSheet sheetRef={sheet} onAdd={addAccount} />
      {notice}
    </>
  )
})
