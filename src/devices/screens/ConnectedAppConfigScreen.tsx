import { useState } from 'react'
import { SafeAreaView } from 'react-native-safe-area-context'

import { track } from '@/analytics'
import { logFailure } from '@/api'
import { BusyPage, RefreshButton, ScreenContainer, useSessionCover } from '@/components'
import { AppConfig, IS_DEV_MODE } from '@/config'
import { useTranslation } from '@/i18n'
import { type ConnectedVendor, type ScreenProps, useAppNavigation } from '@/navigation'
import { PageWebView } from '@/platform/web-view'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { INTEGRATIONS, isFromPortal, isSetUp, oauthDomain, portalAddress } from '../apps'

/** Has the user connect a vendor's app, and goes on to how that went. */
export const ConnectedAppConfigScreen = ({ navigation, route: { params } }: ScreenProps<'ConnectedAppConfig'>) => {
  const { vendor } = params
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const [attempt, setAttempt] = useState(1)

  const onResult = (setupSuccess: boolean) => {
    track('Connected App Set up', { setupSuccess, vendor })
    // Whoever goes back then finds the list after a success, and the portal, for another try, after a failure.
    if (setupSuccess) navigation.navigate('ConnectedApps')
    navigation.push('ConnectedAppAuth', { setupSuccess, vendor })
  }

  return (
    <ScreenContainer
      // A page that the portal failed to make may be empty.
      headerRight={<RefreshButton isRefreshing={false} onPress={() => setAttempt(attempt + 1)} />}
      screenName={t('screens.connected-app-configuration-screen.title', {
        vendor: INTEGRATIONS[vendor].integrationName,
      })}
      showBackButton
    >
      <SafeAreaView edges={['bottom']} style={applyStyle('flex-1')}>
        <Portal key={attempt} vendor={vendor} onResult={onResult} />
      </SafeAreaView>
    </ScreenContainer>
  )
}

interface PortalProps {
  vendor: ConnectedVendor
  onResult: (setupSuccess: boolean) => void
}

/** Leads the user through a vendor's own sign-in. */
const Portal = ({ vendor, onResult }: PortalProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  const { applicationId, user } = useUser()
  const { cover, onLoad } = useSessionCover(INTEGRATIONS[vendor].integrationName)
  const [portal] = useState(() => oauthDomain())
  // Another address, such as one with a renewed session token, would begin the set-up anew.
  const [address] = useState(() => portalAddress(portal, vendor, { applicationId, uuid: user?.uuid }))
  return (
    <>
      <PageWebView
        address={address}
        isInspectable={IS_DEV_MODE}
        isPrivate
        renderLoading={() => <BusyPage text={t('screens.form.loading')} onGiveUp={navigation.goBack} />}
        shouldOpen={(page) => /^(https|about):/i.test(page)}
        style={applyStyle('bg-accent-900')}
        testID="connected-app-page"
        userAgentAddition={AppConfig.USER_AGENT_ADDITION}
        onLoad={onLoad}
        // What the system says of a page can quote its address, and with it the session token.
        onError={() => logFailure('[CONNECTED APPS]', 'A page could not be loaded')}
        onMessage={(message, sender) => isFromPortal(sender, portal) && onResult(isSetUp(message, vendor))}
      />
      {cover}
    </>
  )
}
