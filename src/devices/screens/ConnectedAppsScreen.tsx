import { observer } from 'mobx-react-lite'
import { ScrollView } from 'react-native'

import { FormType } from '@/api'
import { Alert, FailedFetch, ListItem, ScreenContainer } from '@/components'
import { useForms } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { useConnectedApps } from '../apps'
import { useHealthKit } from '../health'

const VENDORS = [
  { vendor: 'OuraRing', name: 'oura', icon: 'ring' },
  { vendor: 'GarminConnect', name: 'garmin', icon: 'watch-variant' },
  { vendor: 'Polar', name: 'polar', icon: 'heart-pulse' },
] as const

/** The apps and services from which data can come to the site. */
export const ConnectedAppsScreen = observer(({ navigation }: ScreenProps<'ConnectedApps'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isOfflineMode } = useOffline()
  return (
    <ScreenContainer
      contentStyle={applyStyle('gap-2 p-4')}
      description={t('screens.connected-apps.description')}
      screenName={t('screens.connected-apps.title')}
      showBackButton
      onPressBack={() => navigation.navigate('Tabs', { screen: 'Settings' })}
    >
      <ScrollView>
        {isOfflineMode ? (
          <Alert
            subtitle={t('screens.connected-apps.offline-alert-subtitle')}
            title={t('screens.connected-apps.offline-alert-title')}
            type="warning"
          />
        ) : (
          <>
            {device.platform !== 'android' && <AppleHealthRow />}
            {VENDORS.map((row) => (
              <VendorRow key={row.vendor} {...row} />
            ))}
            <MissingVendors />
          </>
        )}
      </ScrollView>
    </ScreenContainer>
  )
})

const AppleHealthRow = observer(() => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { hasHealthKitAccess } = useHealthKit()
  return (
    <ListItem
      iconName="heart"
      title={t('screens.connected-apps.apple-health')}
      onPress={() => navigation.navigate(hasHealthKitAccess ? 'HealthKitConfiguration' : 'HealthKitPermissionSetup')}
    />
  )
})

const VendorRow = observer(({ vendor, name, icon }: (typeof VENDORS)[number]) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isConnectionAvailable } = useConnectedApps(vendor)
  if (!isConnectionAvailable) return null
  return (
    <ListItem
      iconName={icon}
      title={t(`screens.connected-apps.${name}`)}
      onPress={() => navigation.navigate('ConnectedAppAuth', { vendor })}
    />
  )
})

/** Whom the site works with stands in its profile forms. */
const MissingVendors = observer(() => {
  const forms = useForms()
  if (!forms.profileFailure) return null
  return <FailedFetch failure={forms.profileFailure} isRow onTryAgain={() => forms.fetchForms(FormType.PROFILE)} />
})
