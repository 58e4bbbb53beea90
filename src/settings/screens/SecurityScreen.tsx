/*
 * Draws the rows for changing the password and for switching PIN or biometric login on and off.
 * The screen itself only renders; useQuickLogin reads the state from the current account and
 * carries out the changes. A switch goes through toggle to change, which turns the method off,
 * reports a missing sensor, sets the method up at once for a single sign-on account, or stores it
 * in `asked`. A stored method opens ConfirmPassword, and the confirmed password then reaches setUp
 * together with it.
 */
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'

import { track } from '@/analytics'
import { AnimatedSectionList, Dialog, H3, OnlyOnline, ScreenContainer, Subtitle } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { biometrics } from '@/platform/biometrics'
import { dialogs } from '@/platform/dialogs'
import { hasBiometrics, hasPin, useAccounts, useAuth, useUser } from '@/session'
import { useTheme } from '@/theme'

import { ConfirmPassword } from './ConfirmPassword'
import { renderSettingsRow, type SettingsRowProps } from './SettingsRow'

type Method = 'pin' | 'biometrics'
/** Where users choose how they get into their account on this device. */
export const SecurityScreen = observer(({ navigation }: ScreenProps<'Security'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isOfflineMode } = useOffline()
  const { isSSOAccountType } = useAccounts()
  const user = useUser()
  const { asked, hasPinLogin, hasBiometricLogin, stopAsking, setUp, toggle, changePin } = useQuickLogin(navigation)

  const changePassword: SettingsRowProps = {
    title: t('screens.security.change-password'),
    onPress: () => navigation.navigate('ChangePassword'),
  }
  // Each switch is disabled while the other method is on, so a user with a PIN has to turn it off
  // before the biometric switch can be pressed. Offline, both are disabled and the row for a new
  // PIN is left out.
  const quickLogin: SettingsRowProps[] = [
    {
      title: t('screens.security.pin-login'),
      rightElement: 'switch',
      rightElementValue: hasPinLogin,
      disabled: isOfflineMode || hasBiometricLogin,
      onPress: () => toggle('pin'),
    },
    ...(hasPinLogin && !isOfflineMode ? [{ title: t('screens.security.change-pin'), onPress: changePin }] : []),
    {
      title: t('screens.security.biometric-login'),
      rightElement: 'switch',
      rightElementValue: hasBiometricLogin,
      disabled: isOfflineMode || hasPinLogin,
      onPress: () => toggle('biometrics'),
    },
  ]
  // If one of the three conditions fails, the first section stays in place with an empty list.
  const canChangePassword = user.hasPermission('Account Write') && !isSSOAccountType && !isOfflineMode
  const sections = [
    { data: canChangePassword ? [changePassword] : [], renderSection: renderSettingsRow },
    {
      title: <H3 numberOfLines={1}>{t('screens.security.quick-login.title')}</H3>,
      subtitle: (
        <Subtitle style={applyStyle('text-grayscale-300')}>{t('screens.security.quick-login.description')}</Subtitle>
      ),
      data: quickLogin,
      renderSection: renderSettingsRow,
    },
  ]

  return (
    <>
      <ScreenContainer
        contentStyle={applyStyle('pt-4')}
        screenName={t('screens.security.title')}
        showBackButton
        // The kiosk's screen and the one for a new PIN lead here as well.
        onPressBack={() => navigation.navigate('Tabs', { screen: 'Settings' })}
      >
        <AnimatedSectionList
          ListHeaderComponent={isOfflineMode ? <OnlyOnline isRow style={applyStyle('mx-4')} /> : undefined}
          disableReset
          sections={sections}
        />
      </ScreenContainer>
      <ConfirmPassword
        confirmText={t('screens.security.confirm-password-confirm')}
        description={t('screens.security.confirm-password-description')}
        isVisible={asked !== null}
        label={t('screens.security.confirm-password-placeholder')}
        title={t('screens.security.confirm-password-title')}
        wrongText={t('screens.security.confirm-password-incorrect')}
        onClose={stopAsking}
        onConfirmed={async (password) => asked && setUp(asked, password)}
      >
        <Dialog>{t('screens.security.confirm-password-description2')}</Dialog>
      </ConfirmPassword>
    </>
  )
})

/**
 * A failed check counts as no sensor, since the catch turns it into the same null that the
 * comparison looks for.
 */
const hasSensor = async () => (await biometrics.available().catch(() => null)) !== null

/** What guards the account on this device: a PIN, or the device's sensor, and never both. */
function useQuickLogin(navigation: ScreenProps<'Security'>['navigation']) {
  const accounts = useAccounts()
  const auth = useAuth()
  const { t } = useTranslation()
  // The method that waits for a password, or null. It opens the dialog and also tells setUp what
  // to set up once the password is confirmed.
  const [asked, setAsked] = useState<Method | null>(null)
  // A ref, because a second press must see the new value at once; state would only show it after
  // the next render.
  const isChanging = useRef(false)
  const account = accounts.currentAccount
  // Worked out from the account on each render, so the switches show what is set up and not what
  // was pressed. Without an account both are off.
  const isOn = { pin: account !== null && hasPin(account), biometrics: account !== null && hasBiometrics(account) }

  // The account is kept first because the biometric setup needs the result. For a PIN, the work
  // here ends with opening the PIN screen. If keepAccount fails, neither happens. The password is
  // absent for single sign-on accounts.
  const setUp = async (method: Method, password?: string) => {
    const kept = await auth.keepAccount(password)
    if (method === 'biometrics') {
      await auth.setupBiometricLogin(kept)
    } else {
      track('Pin', { pinSetup: true })
      navigation.push('PIN', { screenStyle: 'setup' })
    }
  }

  const tellNoSensor = () => dialogs.alert(t('screens.security.biometric-login'), t('screens.security.no-sensor'))

  // Turning off is checked first, so it needs neither sensor nor password. The sensor is checked
  // before the password is asked for, so nobody types one in vain. With biometrics off, a sensor
  // present and an ordinary account, `asked` becomes 'biometrics' and this function ends; setUp
  // runs later, from the dialog.
  const change = async (method: Method) => {
    if (!account) return
    if (isOn[method]) await (method === 'pin' ? auth.disablePinLogin(account) : auth.disableBiometricLogin(account))
    else if (method === 'biometrics' && !(await hasSensor())) tellNoSensor()
    // A provider's users have no password here.
    else if (accounts.isSSOAccountType) await setUp(method)
    else setAsked(method)
  }

  return {
    asked,
    hasPinLogin: isOn.pin,
    hasBiometricLogin: isOn.biometrics,
    setUp,
    stopAsking: () => setAsked(null),

    // Drops presses on either switch while an earlier change is still awaited. The flag is cleared
    // after a failure too, or one rejected change would leave both switches dead while the screen
    // stays mounted.
    toggle: async (method: Method) => {
      if (isChanging.current) return
      isChanging.current = true
      await change(method).finally(() => {
        isChanging.current = false
      })
    },

    // Asks for no password and doesn't keep the account again: its row is only there while a PIN
    // is already set up.
    changePin: () => {
      track('Pin', { pinSetup: true })
      navigation.navigate('PIN', { screenStyle: 'setup' })
    },
  }
}
