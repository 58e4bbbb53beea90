/*
 * Switches kiosk mode in the account's settings and leads to the choice of forms. Switching it on
 * needs a PIN or biometrics on the current account; without them a dialog offers the way to the
 * security settings.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ScrollView } from 'react-native'

import { Button, Dialog, ListItem, Modal, ScreenContainer, Toggle } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { hasBiometrics, hasPin, useAccounts } from '@/session'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

/** Where a coach hands the device to the team, and takes it back. */
export const KioskModeScreen = observer(({ navigation }: ScreenProps<'KioskMode'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { currentAccount } = useAccounts()
  const { setSetting, settings } = useSettings()
  const [asksForSecurity, setAsksForSecurity] = useState(false)
  // The switch shows the setting itself and no copy of it, so it also moves when something else
  // changes the mode.
  const { kioskMode } = settings.account

  const toggle = () => {
    // Without a PIN or a fingerprint there would be no way back to the coach's own work.
    const isGuarded = currentAccount !== null && (hasPin(currentAccount) || hasBiometrics(currentAccount))
    // The guard counts for switching on alone. A kiosk can be switched off here even if the
    // account has lost its PIN, while without an account it can't be switched on.
    if (kioskMode || isGuarded) setSetting('kioskMode', !kioskMode)
    else setAsksForSecurity(true)
  }

  // The dialog is closed first, so that it doesn't stay open behind the next screen. Nothing is
  // switched on afterwards: the coach comes back and presses the switch again.
  const openSecurity = () => {
    setAsksForSecurity(false)
    navigation.navigate('Security')
  }

  return (
    <ScreenContainer
      contentStyle={applyStyle('gap-4 p-4')}
      description={t('screens.kiosk-mode.description')}
      screenName={t('screens.kiosk-mode.title')}
      showBackButton
    >
      <ScrollView>
        <Toggle enabled={kioskMode} title={t('screens.kiosk-mode.enable-kiosk-mode')} onPress={toggle} />
        <ListItem
          description={t('screens.kiosk-mode.choose-event-forms')}
          title={t('screens.kiosk-mode.event-forms')}
          onPress={() => navigation.navigate('KioskFormSelection')}
        />
      </ScrollView>
      <Modal
        handleClose={() => setAsksForSecurity(false)}
        isVisible={asksForSecurity}
        title={t('screens.kiosk-mode.security-required')}
      >
        <Dialog style={applyStyle('mb-2')}>{t('screens.kiosk-mode.security-description')}</Dialog>
        <Button type="secondary" onPress={openSecurity}>
          {t('screens.kiosk-mode.security-settings')}
        </Button>
      </Modal>
    </ScreenContainer>
  )
})
