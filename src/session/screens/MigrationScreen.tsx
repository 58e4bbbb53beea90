/*
 * Receives what another app hands over and ends either inside this app or with a reason why not.
 * There are two ways: kiosk data is taken over at once for somebody signed in, while an athlete's
 * encrypted handover first needs the PIN typed in the dialog. Gaining focus starts the choice
 * between them. Both run under one busy state, and the PIN dialog is visible only while nothing
 * runs.
 */
import { useIsFocused } from '@react-navigation/native'
import { useEffect, useEffectEvent, useState } from 'react'

import { isForNobody, logFailure } from '@/api'
import { Busy, Button, LabeledInput, Modal, TextArea } from '@/components'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'

import { useAccounts } from '../AccountsProvider'
import { getTranslatedErrorMessage } from '../errorTexts'
import { useAuth } from '../KelvoraAuthProvider'
import { PIN_LENGTH } from '../pinTries'
import { stackAfterSignIn } from './authLoading/stackAfterSignIn'
import { SignInFrame } from './parts/SignInFrame'
import { useBusyStep } from './parts/useBusyStep'

/** Takes over what one of the maker's former apps hands on: a kiosk's settings, or an athlete with all of theirs. */
export const MigrationScreen = ({ navigation, route }: ScreenProps<'Migration'>) => {
  const { app, cipher, iv } = route.params ?? {}
  // All three parameters must be there and not empty. Null therefore means either a kiosk's
  // handover or an incomplete link, and the kiosk's data tells which.
  const handover = app === 'athlete' && cipher && iv ? { cipher, iv } : null
  const accounts = useAccounts()
  const auth = useAuth()
  const kiosk = useKioskMode()
  const offline = useOffline()
  const { t } = useTranslation()
  const isFocused = useIsFocused()
  const { giveUp: stopWaiting, isBusy, run, whileWanted } = useBusyStep()
  // Undefined until the first key, so no error greets the user. After typing and deleting it is
  // '', whose length of 0 is below PIN_LENGTH, and the error shows.
  const [pin, setPin] = useState<string>()
  const isTooShort = pin !== undefined && pin.length < PIN_LENGTH

  const giveUp = (reason: TranslationKey) => {
    if (auth.isSignedIn) {
      // The link was opened by somebody who is at work.
      dialogs.alert(t(reason))
      navigation.goBack()
    } else {
      // The reason travels as a parameter, since Login and not this screen has to show it.
      navigation.navigate('Login', { loginError: t(reason) })
    }
  }

  // The reset replaces the whole stack, so going back from the app doesn't return to the
  // migration.
  const enterApp = (migratedFrom?: 'kiosk') =>
    navigation.reset(stackAfterSignIn(navigation.getState(), accounts.currentAccount?.id, migratedFrom))

  /** The app works without what a kiosk hands over, and all of it can be set there. */
  const goWithout = () => {
    // Cleared before the app opens; data left behind would be taken over again the next time this
    // screen gains focus.
    kiosk.setMigrationData(null)
    enterApp()
  }

  const takeKiosk = async () => {
    try {
      // whileWanted wraps the whole takeover and is also handed in, so that the steps inside can
      // use it as well.
      await whileWanted(kiosk.handleKioskMigration(whileWanted))
      enterApp('kiosk')
    } catch (error) {
      logFailure('[MIGRATION]', error)
      // Such failures are logged but raise no dialog, and the app isn't entered either.
      if (isForNobody(error)) return
      dialogs.alert(getTranslatedErrorMessage(error), undefined, [
        { text: t('screens.login.cancel'), style: 'cancel', onPress: goWithout },
        { text: t('errors.try-again'), onPress: () => void run(takeKiosk) },
      ])
    }
  }

  // Three cases: kiosk data with somebody signed in is taken over, an athlete's handover waits for
  // the PIN, and anything else ends with the message about missing parameters. As an effect event
  // it sees current values although the effect depends on focus alone.
  const open = useEffectEvent(() => {
    // While a sign-in still waits for a step, a link that comes here must not end it.
    if (kiosk.migrationData && auth.isSignedIn) void run(takeKiosk)
    else if (!handover) giveUp('screens.login.athlete-migration-missing-params')
  })
  useEffect(() => {
    if (isFocused) open()
  }, [isFocused])

  const takeAthlete = () =>
    run(async () => {
      if (!handover || !pin) return
      // Read once before the wait, so the reason given below matches the state on which the
      // sign-in was decided, even if the connection changes meanwhile.
      const { isOnline } = offline
      // Without a connection whoever is at work would be signed out for nothing.
      const signIn = () => kiosk.handleAthleteMigrationLogin(handover.cipher, handover.iv, pin, whileWanted)
      // Offline this is false without signIn being called, and the user reads of the network.
      // Online, an empty result is reported as a failed login.
      const loginActions = isOnline && (await whileWanted(signIn()))
      // AuthLoading gets the encrypted data together with the PIN as its key.
      if (loginActions) navigation.push('AuthLoading', { ...handover, encryptionKey: pin, migratedFrom: 'athlete' })
      else giveUp(isOnline ? 'screens.login.athlete-migration-login-failed' : 'errors.network')
    })

  /** To the PIN, or into the app. */
  const stop = () => {
    // Ending the busy state brings the PIN dialog back when there is a handover. Without one there
    // is no dialog to return to, so the kiosk's data is dropped and the app opens.
    stopWaiting()
    if (!handover) goWithout()
  }

  return (
    <SignInFrame name="Migration">
      {isBusy && <Busy text={t('screens.login.loading')} onGiveUp={stop} />}
      <Modal
        description={t('screens.migration.pin-description')}
        handleClose={() => giveUp('screens.login.athlete-migration-login-failed')}
        isVisible={isFocused && handover !== null && !isBusy}
        title={t('screens.migration.pin-title')}
      >
        <LabeledInput
          hidesLabel
          error={isTooShort ? t('screens.migration.errors.pin-length') : undefined}
          label={t('screens.migration.pin-placeholder')}
        >
          <TextArea
            autoFocus
            keyboardType="number-pad"
            placeholder={t('screens.migration.pin-placeholder')}
            secureTextEntry
            testID="migration-pin"
            value={pin ?? ''}
            onChangeText={setPin}
          />
        </LabeledInput>
        <Button disabled={!pin || isTooShort} onPress={takeAthlete}>
          {t('screens.migration.pin-button')}
        </Button>
      </Modal>
    </SignInFrame>
  )
}
