/*
 * Tells whether a vendor's app is connected, and leads to its set-up or lets the user disconnect
 * it. The state is read on each focus and whenever `useFresh` calls for it. The portal's result
 * arrives separately, as `setupSuccess` in the route's params, and only brings up a notice: what
 * the screen offers depends on the state that was read.
 */
import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useEffectEvent } from 'react'
import { ScrollView } from 'react-native'

import { Body, Busy, Button, FailedFetch, H1, ScreenContainer, useNotice } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useFresh, useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { INTEGRATIONS, useConnectedApps } from '../apps'
import { ConnectionSwitch } from './connectedApps/ConnectionSwitch'

const RESULT_STAYS = 10_000

/** Whether a vendor's app is connected, and the way to change that. The vendor's portal leads back here with its result. */
export const ConnectedAppAuthScreen = observer(({ navigation, route: { params } }: ScreenProps<'ConnectedAppAuth'>) => {
  const { setupSuccess } = params
  const vendor = INTEGRATIONS[params.vendor].integrationName
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isOnline } = useOffline()
  const { hide, notice, show } = useNotice(RESULT_STAYS)
  const app = useConnectedApps(params.vendor)
  // The portal, another screen, changes it.
  useFocusEffect(useCallback(() => void app.read(), [app]))
  // So do the vendor's own pages, and other devices.
  useFresh(() => void app.read())

  // Compared with true and false because it is undefined when the user comes from the list of
  // apps, and then nothing is shown. As an effect event it uses the latest texts without a change
  // of language showing the result again.
  const showResult = useEffectEvent(() => {
    if (setupSuccess === true) {
      show(t('screens.connected-app-auth-setup-permissions-screen.auth-success', { vendor }), 'success')
    } else if (setupSuccess === false) {
      show(t('screens.connected-app-auth-setup-permissions-screen.auth-failure', { vendor }))
    }
  })
  // Hangs on the params object rather than on the result in it, so new params with the same
  // outcome show their notice too.
  useEffect(() => showResult(), [params])

  // The old result goes first, or a message of success could still stand beside an app that is
  // being disconnected.
  const disable = () => {
    hide()
    return app.disableConnectedApp()
  }
  // The order matters. A failure comes before the wait, so that a failed read offers another try
  // instead of a lasting spinner. The wait comes before the connection, so that a state not yet
  // read isn't taken for a missing connection and offered a set-up.
  const connection = () => {
    if (app.failure) {
      return <FailedFetch failure={app.failure} title={t('errors.profile-not-loaded')} onTryAgain={() => app.read()} />
    }
    if (!app.isKnown) return <Busy text={t('screens.form.loading')} />
    if (app.isAppConnected) return <ConnectionSwitch vendor={vendor} onDisable={disable} />
    return (
      <Button
        disabled={!isOnline}
        testID="connectedAppSetupButton"
        onPress={() => navigation.push('ConnectedAppConfig', { vendor: params.vendor })}
      >
        {t('screens.connected-app-auth-setup.setup-button', { vendor })}
      </Button>
    )
  }

  return (
    <>
      <ScreenContainer
        contentStyle={applyStyle('gap-4 p-4')}
        screenName={t('screens.connected-app-auth-setup-permissions-screen.title', { vendor })}
        showBackButton
      >
        <ScrollView>
          <H1>{t('screens.connected-app-auth-setup-permissions-screen.screen-title', { vendor })}</H1>
          <Body>{t('screens.connected-app-auth-setup-permissions-screen.description', { vendor })}</Body>
          {connection()}
        </ScrollView>
      </ScreenContainer>
      {notice}
    </>
  )
})
