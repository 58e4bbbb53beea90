/*
 * Leads somebody from a sign-in into the app. While the screen has the focus it runs the steps of
 * `usePostLogin`, and once `auth` counts the person as signed in and the settings are initialised,
 * it enters the app. An error replaces the spinner with a message, from which one can try again or
 * go back to signing in. A popup on top tells of a renewal that is under way.
 */
import { useIsFocused } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'
import { View } from 'react-native'

import { logFailure } from '@/api'
import { Button, BusySpinner, Dialog, Modal, WayBack } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { getTranslatedErrorMessage } from '../errorTexts'
import { useAuth } from '../KelvoraAuthProvider'
import { usePostLogin } from './authLoading/usePostLogin'
import { SignInFrame } from './parts/SignInFrame'

/** Long enough to be read. */
const POPUP_STAYS = 1000

/** Says that the connection is back, while the sign-in is renewed. */
const RenewalPopup = observer(({ isReconnecting }: { isReconnecting: boolean }) => {
  const { isRenewingLogin } = useOffline()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const [isVisible, setIsVisible] = useState(isReconnecting)
  // When a renewal ends, the popup stays for another 1000 ms. If the next one begins within that
  // time, the cleanup stops the timer, which would otherwise close the popup in the middle of it.
  // Opened with `isReconnecting` but no renewal running, it shows for that one second.
  useEffect(() => {
    if (isRenewingLogin) setIsVisible(true)
    const timer = isRenewingLogin ? undefined : setTimeout(() => setIsVisible(false), POPUP_STAYS)
    return () => clearTimeout(timer)
  }, [isRenewingLogin])

  return (
    <Modal
      description={t('components.screen-container.renewing-auth-modal-body')}
      handleClose={() => setIsVisible(false)}
      isVisible={isVisible}
      title={t('components.screen-container.renewing-auth-modal-title')}
    >
      <View style={applyStyle('items-center')}>
        <BusySpinner size={32} />
      </View>
    </Modal>
  )
})

/** Stands between every sign-in and the app: it opens what the server still wants, one step after the other. */
export const AuthLoadingScreen = observer((props: ScreenProps<'AuthLoading'>) => {
  const { navigation, route } = props
  const auth = useAuth()
  const { isOnline } = useOffline()
  const { settings } = useSettings()
  const { t } = useTranslation()
  const { applyStyle, getColor } = useTheme()
  const isFocused = useIsFocused()
  const postLogin = usePostLogin(props)
  // Counted up only to run the effect below once more, since trying again changes nothing else
  // that it depends on.
  const [attempt, setAttempt] = useState(0)
  const [failure, setFailure] = useState('')
  const isReconnecting = route.params?.offlineReconnecting ?? false
  const isReady = isFocused && auth.isSignedIn && settings.account.initialised === true

  const proceed = useEffectEvent(async (isWanted: () => boolean) => {
    setFailure('')
    try {
      await postLogin.proceed(isWanted)
    } catch (error) {
      logFailure('[AUTH]', error)
      // An error of a run that has been replaced is logged but not shown, or it would cover the
      // progress of the run after it.
      if (isWanted()) setFailure(getTranslatedErrorMessage(error))
    }
  })
  // Leaving the screen, a change of the connection or another attempt ends the old run by way of
  // its own `isWanted`, and starts a new one if the screen has the focus. Each run has a variable
  // of its own, so a late answer can't pass for a wanted one.
  useEffect(() => {
    if (!isFocused) return undefined
    let isWanted = true
    void proceed(() => isWanted)
    return () => {
      isWanted = false
    }
  }, [attempt, isFocused, isOnline, isReconnecting])

  const enterApp = useEffectEvent(() => postLogin.enterApp())
  // Runs when `isReady` turns true, not on each render. It is an effect of its own because the
  // sign-in and the settings may become ready after `proceed` has been called.
  useEffect(() => {
    if (isReady) enterApp()
  }, [isReady])

  /** To the account, or to the form for one that isn't saved. */
  const leave = async () => navigation.navigate(await auth.requireSignIn())

  return (
    <SignInFrame name="AuthLoading">
      {failure ? (
        <View style={applyStyle('gap-4 py-8')}>
          <Dialog role="alert" style={applyStyle('text-center')}>
            {failure}
          </Dialog>
          <Button onPress={() => setAttempt(attempt + 1)}>{t('errors.try-again')}</Button>
          <Button type="secondary" onPress={leave}>
            {t('errors.go-back')}
          </Button>
        </View>
      ) : (
        <View style={applyStyle('items-center py-8')}>
          <BusySpinner color={getColor('text-brand-500')} size={56} />
          <WayBack onPress={leave} />
        </View>
      )}
      {isFocused && <RenewalPopup isReconnecting={isReconnecting} />}
    </SignInFrame>
  )
})
