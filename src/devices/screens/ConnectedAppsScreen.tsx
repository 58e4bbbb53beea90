/*
 * Lists the sources of data that can be connected, and leads to the screen for each. In offline
 * mode a notice takes the place of the whole list. Otherwise Apple Health comes first, except on
 * Android, followed by the vendors from a fixed table. Each vendor's row finds out for itself
 * whether it is available, so the screen maps over the table without knowing which rows will show.
 */
import { observer } from 'mobx-react-lite'
import { ScrollView } from 'react-native'

import { FormType } from '@/api'
import { FailedFetch, type IconName, ListItem, OnlyOnline, ScreenContainer } from '@/components'
import { useForms } from '@/forms/entry'
import { type TranslationKey, useTranslation } from '@/i18n'
import { type ConnectedVendor, type ScreenProps, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { useConnectedApps } from '../apps'
import { useHealthKit } from '../health'

/**
 * The order here is the order on the screen. The Record type demands an entry for each
 * `ConnectedVendor`, so a new one doesn't compile until it has a title and an icon.
 */
const VENDORS: Readonly<Record<ConnectedVendor, { title: TranslationKey; icon: IconName }>> = {
  OuraRing: { title: 'screens.connected-apps.oura', icon: 'ring' },
  GarminConnect: { title: 'screens.connected-apps.garmin', icon: 'watch-variant' },
  Polar: { title: 'screens.connected-apps.polar', icon: 'heart-pulse' },
}
/**
 * `Object.keys` gives plain strings. This narrows them to vendors for the rows, and drops none of
 * the table's keys.
 */
const isVendor = (name: string): name is ConnectedVendor => name in VENDORS

/** The apps and services from which data can come to the site. */
export const ConnectedAppsScreen = observer(({ navigation }: ScreenProps<'ConnectedApps'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isOfflineMode } = useOffline()
  // Back goes to the Settings tab by name, whichever screen led here.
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
          <OnlyOnline
            style={applyStyle('m-0')}
            subtitle={t('screens.connected-apps.offline-alert-subtitle')}
            title={t('screens.connected-apps.offline-alert-title')}
          />
        ) : (
          <>
            {device.platform !== 'android' && <AppleHealthRow />}
            {Object.keys(VENDORS)
              .filter(isVendor)
              .map((vendor) => (
                <VendorRow key={vendor} vendor={vendor} />
              ))}
            <MissingVendors />
          </>
        )}
      </ScrollView>
    </ScreenContainer>
  )
})

/**
 * With access the row goes straight to the sync. Without it the user passes the screen that asks,
 * which goes on to the same place once access is granted.
 */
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

/**
 * A component for each vendor, because each needs its own call of the `useConnectedApps` hook. The
 * hooks all run before the early return, as React needs the same calls on every render.
 */
const VendorRow = observer(({ vendor }: { vendor: ConnectedVendor }) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isConnectionAvailable } = useConnectedApps(vendor)
  if (!isConnectionAvailable) return null
  const { title, icon } = VENDORS[vendor]
  return (
    <ListItem iconName={icon} title={t(title)} onPress={() => navigation.navigate('ConnectedAppAuth', { vendor })} />
  )
})

/** Whom the site works with stands in its profile forms. */
const MissingVendors = observer(() => {
  // The failure stands below the rows and not in their place, so Apple Health stays within reach
  // while the profile forms can't be loaded.
  const forms = useForms()
  if (!forms.profileFailure) return null
  return <FailedFetch failure={forms.profileFailure} isRow onTryAgain={() => forms.fetchForms(FormType.PROFILE)} />
})
