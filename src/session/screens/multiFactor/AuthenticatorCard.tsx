import { useEffect, useState } from 'react'
import { View } from 'react-native'

import { logFailure } from '@/api'
import { Body, Button, Icon } from '@/components'
import { AppConfig } from '@/config'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { links } from '@/platform/links'
import { useTheme } from '@/theme'

import { SetupCard } from './SetupCard'

/** The address that authenticator apps open. */
const AUTHENTICATOR = 'totp://totp'

const useHasAuthenticator = () => {
  const [hasOne, setHasOne] = useState(false)
  useEffect(() => {
    links.canOpen(AUTHENTICATOR).then(setHasOne, (error: unknown) => logFailure('[MFA]', error))
  }, [])
  return hasOne
}

/** Leads to the authenticator app on this device, or to the store where there is one. */
export const AuthenticatorCard = ({ onOpen }: { onOpen: (address: string) => void }) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const { t } = useTranslation()
  if (useHasAuthenticator()) {
    return (
      <SetupCard
        description={t('screens.mfa-setup-app.authenticator-app-description')}
        title={t('screens.mfa-setup-app.authenticator-app-title')}
      >
        <Button type="secondary" onPress={() => onOpen(AUTHENTICATOR)}>
          {t('screens.mfa-setup-app.authenticator-app-open')}
        </Button>
      </SetupCard>
    )
  }

  const isApple = device.platform === 'ios'
  const { appStore, playStore } = AppConfig.authenticatorPages
  return (
    <SetupCard
      description={t('screens.mfa-setup-app.install-authenticator-description')}
      title={t('screens.mfa-setup-app.install-authenticator-title')}
    >
      <View style={applyStyle('flex-row items-center gap-2')}>
        <Icon color={getColor('text-brand-500')} name="check-decagram" size={getSize('text-xl')} />
        <Body style={applyStyle('flex-1 text-brand-500')}>{t('screens.mfa-setup-app.recommended')}</Body>
      </View>
      <Button type="secondary" onPress={() => onOpen(isApple ? appStore : playStore)}>
        {t(isApple ? 'screens.mfa-setup-app.open-app-store' : 'screens.mfa-setup-app.open-play-store')}
      </Button>
    </SetupCard>
  )
}
