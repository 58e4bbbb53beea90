/*
 * Lists the profile card, the ways to the individual settings, and the rows for privacy, help and
 * version. Fixed row descriptions become list items in toRoute, which looks up their texts and
 * wraps their navigation. The card and those rows go through kiosk.secureNavigation, while help
 * and version act directly. The profile sheet sits beside the list and is opened through a ref;
 * signing out there calls leaveAccount, whose notice shares a zero-height view with the toast for
 * a copied version.
 */
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { View } from 'react-native'

import {
  AnimatedSectionList,
  Avatar,
  type BottomSheetModal,
  Card,
  Icon,
  type IconName,
  openURL,
  ScreenContainer,
  ToastieModal,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { clipboard } from '@/platform/clipboard'
import { device } from '@/platform/device'
import { useAccounts, useHelpLinks, useUser } from '@/session'
import { useTheme } from '@/theme'

import { displayName } from './settings/displayName'
import { ProfileSheet } from './settings/ProfileSheet'
import { useLeaveAccount } from './useLeaveAccount'
import { renderSettingsRow, type SettingsRowProps } from './SettingsRow'

/**
 * `name` is part of the translation keys and `route` is the navigation target, and the two can
 * differ: 'kiosk' opens 'KioskMode'. A new name needs both a title and a description text.
 */
interface RouteRow {
  name: 'security' | 'app-preferences' | 'offline-use' | 'bluetooth' | 'connected-apps' | 'kiosk' | 'privacy'
  icon: IconName
  route: 'Security' | 'AppPreferences' | 'OfflineUse' | 'Bluetooth' | 'ConnectedApps' | 'KioskMode' | 'Privacy'
  isForCoaches?: boolean
}

/**
 * The order here is the order on the screen.
 */
const ROWS: readonly RouteRow[] = [
  { name: 'security', icon: 'security', route: 'Security' },
  { name: 'app-preferences', icon: 'cellphone-cog', route: 'AppPreferences' },
  { name: 'offline-use', icon: 'download-circle-outline', route: 'OfflineUse' },
  { name: 'bluetooth', icon: 'bluetooth', route: 'Bluetooth' },
  { name: 'connected-apps', icon: 'connection', route: 'ConnectedApps' },
  { name: 'kiosk', icon: 'account-group', route: 'KioskMode', isForCoaches: true },
]
/**
 * Kept out of ROWS because it belongs to the last section, though it is built by toRoute as well.
 */
const PRIVACY: RouteRow = { name: 'privacy', icon: 'shield-account-variant-outline', route: 'Privacy' }

/** Who is signed in, and the way to everything that can be set. */
export const SettingsScreen = observer(() => {
  const navigation = useAppNavigation()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const kiosk = useKioskMode()
  const { isOfflineMode } = useOffline()
  const { helpUrl } = useHelpLinks()
  // Decides whether rows marked isForCoaches stay: a coach sees all six of ROWS, any other role
  // five.
  const isCoach = useUser().getRole() === 'coach'
  const { leaveAccount, notice } = useLeaveAccount()
  const [isCopied, setIsCopied] = useState(false)
  const sheet = useRef<BottomSheetModal>(null)
  // The same text is shown and copied. Version 2.1.0 with build 34 would give "2.1.0 [34]".
  const version = `${device.version} [${device.buildNumber}]`

  const toRoute = ({ name, icon, route }: RouteRow): SettingsRowProps => ({
    title: t(`screens.settings.${name}.title`),
    description: t(`screens.settings.${name}.description`),
    iconName: icon,
    // The navigation is handed over as a callback, so it happens when secureNavigation calls it
    // and not directly on the press.
    onPress: () => kiosk.secureNavigation(navigation, () => navigation.navigate(route)),
  })
  const openSheet = () => sheet.current?.present()
  // Leads to a web page, so the sections leave it out while offline.
  const help: SettingsRowProps = {
    title: t('screens.settings.help-and-support.title'),
    description: t('screens.settings.help-and-support.description'),
    iconName: 'help-circle-outline',
    rightElement: 'icon',
    rightElementValue: 'open-in-new',
    onPress: () => void openURL(helpUrl),
  }
  const about: SettingsRowProps = {
    title: t('screens.settings.version.title'),
    description: version,
    iconName: 'information-outline',
    rightElement: 'icon',
    rightElementValue: 'content-copy',
    // The toast waits for the write to succeed; a failed one must not be reported as copied.
    onPress: () => void clipboard.write(version).then(() => setIsCopied(true)),
  }
  const sections = [
    {
      data: [null],
      // The single null in `data` makes the list render this section once. The card takes what it
      // shows from hooks, so the item itself is ignored.
      renderSection: () => (
        <ProfileCard
          onPress={() =>
            kiosk.secureNavigation(navigation, openSheet, () => {
              // The sheet belongs to this screen, so this callback goes back to the Settings tab
              // before presenting it. The plain openSheet before it does no navigation.
              navigation.navigate('Tabs', { screen: 'Settings' })
              openSheet()
            })
          }
        />
      ),
    },
    {
      title: t('screens.settings.settings'),
      data: ROWS.filter(({ isForCoaches }) => isCoach || !isForCoaches).map(toRoute),
      renderSection: renderSettingsRow,
    },
    {
      title: t('screens.settings.about'),
      data: [toRoute(PRIVACY), ...(isOfflineMode ? [] : [help]), about],
      renderSection: renderSettingsRow,
    },
  ]

  return (
    <>
      <ScreenContainer collapsible screenName={t('screens.settings.title')}>
        <AnimatedSectionList disableReset sections={sections} />
      </ScreenContainer>
      <View style={applyStyle('w-full h-0')}>
        {notice}
        <ToastieModal
          dismissable
          duration={2000}
          screenHasTabs
          setVisible={setIsCopied}
          title={t('screens.settings.version.copied')}
          type="success"
          visible={isCopied}
        />
      </View>
      <ProfileSheet sheet={sheet} onSignOut={() => leaveAccount({ forgetsPin: true })} />
    </>
  )
})

/**
 * In kiosk mode the card is faded and loses its chevron, but it still reacts to a press, which
 * onPress passes to secureNavigation. The user can be missing, hence the optional avatar.
 */
const ProfileCard = observer(({ onPress }: { onPress: () => void }) => {
  const { currentAccount } = useAccounts()
  const { isKiosk } = useKioskMode()
  const { user } = useUser()
  const { applyStyle, getColor, getSize } = useTheme()
  return (
    <Card
      aria-haspopup="dialog"
      rightSideRender={
        isKiosk ? undefined : <Icon color={getColor('bg-accent-200')} name="chevron-down" style={applyStyle('mr-4')} />
      }
      leftSideRender={<Avatar avatarId={user?.avatarId} size={getSize('w-11')} style={applyStyle('m-2 mr-0')} />}
      showIcon={false}
      style={applyStyle(isKiosk ? 'mx-4 my-2 opacity-50' : 'mx-4 my-2')}
      subtitle={currentAccount?.applicationName}
      title={displayName(user)}
      onPress={onPress}
    />
  )
})
