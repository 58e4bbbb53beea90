import { useState } from 'react'
import { SafeAreaView } from 'react-native-safe-area-context'

import { track } from '@/analytics'
import { logFailure } from '@/api'
import { BusyPage, ScreenContainer } from '@/components'
import { AppConfig, IS_DEV_MODE } from '@/config'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { PageWebView } from '@/platform/web-view'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { INTEGRATIONS, isFromPortal, isSetUp, oauthDomain, portalAddress } from '../apps'

/** The portal that leads the user through a vendor's own sign-in, and tells how that went. */
export const ConnectedAppConfigScreen = ({ navigation, route: { params } }: ScreenProps<'ConnectedAppConfig'>) => {
  const { vendor } = params
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { applicationId, user } = useUser()
  const [portal] = useState(() => oauthDomain())
  // Another address, such as one with a renewed session token, would begin the set-up anew.
  const [address] = useState(() => portalAddress(portal, vendor, { applicationId, uuid: user?.uuid }))

  const onMessage = (message: string, sender: string) => {
    if (!isFromPortal(sender, portal)) return
    const setupSuccess = isSetUp(message, vendor)
    track('Connected App Set up', { setupSuccess, vendor })
    navigation.push('ConnectedAppAuth', { setupSuccess, vendor })
  }

  return (
    <ScreenContainer
      screenName={t('screens.connected-app-configuration-screen.title', {
        vendor: INTEGRATIONS[vendor].integrationName,
      })}
      showBackButton
    >
      <SafeAreaView edges={['bottom']} style={applyStyle('flex-1')}>
        <PageWebView
          address={address}
          isInspectable={IS_DEV_MODE}
          isPrivate
          renderLoading={() => <BusyPage text={t('screens.form.loading')} onGiveUp={navigation.goBack} />}
          shouldOpen={(page) => /^(https|about):/i.test(page)}
          style={applyStyle('bg-accent-900')}
          testID="connected-app-page"
          userAgentAddition={AppConfig.USER_AGENT_ADDITION}
          // What the system says of a page can quote its address, and with it the session token.
          onError={() => logFailure('[CONNECTED APPS]', 'A page could not be loaded')}
          onMessage={onMessage}
        />
      </SafeAreaView>
    </ScreenContainer>
  )
}
