import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { useIsFocused } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import type { ComponentProps, ComponentType, PropsWithChildren } from 'react'
import { Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { AboveTabsContext, Icon, keepsSize, useConcealed } from '@/components'
import { FormListScreen } from '@/forms/entry/screens'
import { AthleteSelectionScreen, RecentActivityScreen } from '@/groups/screens'
import { HomeScreen } from '@/home/screens'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import type { TabRoutes } from '@/navigation'
import { device } from '@/platform/device'
import { DashboardListScreen, ReportListScreen } from '@/reports/screens'
import { useUser } from '@/session'
import { useSettings } from '@/settings'
import { SettingsScreen } from '@/settings/screens'
import { useTheme } from '@/theme'

import { ScreenBoundary } from './ScreenBoundary'
import { tabsFor } from './tabs'

const Tabs = createBottomTabNavigator<TabRoutes>()

const SCREENS = {
  AthleteSelection: () => AthleteSelectionScreen,
  DashboardList: () => DashboardListScreen,
  FormList: () => FormListScreen,
  Home: () => HomeScreen,
  RecentActivity: () => RecentActivityScreen,
  ReportList: () => ReportListScreen,
  Settings: () => SettingsScreen,
} as { [Name in keyof TabRoutes]: () => ComponentType<object> }

interface TabState {
  focused: boolean
  color: string
  position: 'beside-icon' | 'below-icon'
}

/**
 * Up to six labels stand side by side, so there is no room for text of twice the size. An iPhone shows a label large
 * while it's held down; elsewhere it grows as far as it fits.
 */
const LABEL_GROWTH = {
  adjustsFontSizeToFit: true,
  allowFontScaling: device.platform !== 'ios',
  maxFontSizeMultiplier: 1.3,
}

const TabLabel = observer(({ text, state }: { text: string; state: TabState }) => {
  const { getColor } = useTheme()
  const isBeside = state.position === 'beside-icon'
  const besideSize = device.isTablet ? 16 : 12
  return (
    <View
      style={{ borderBottomColor: getColor(state.focused ? 'bg-brand-500' : 'bg-accent-800'), borderBottomWidth: 2 }}
    >
      <Text
        {...LABEL_GROWTH}
        numberOfLines={1}
        style={[
          keepsSize,
          { color: state.color, fontSize: isBeside ? besideSize : 10, lineHeight: isBeside ? 24 : 10 },
        ]}
      >
        {text}
      </Text>
    </View>
  )
})

/** A browser keeps the other tabs beneath this one, where they could still be reached. */
const OnlyWhenShown = ({ children }: PropsWithChildren) => (
  <View {...useConcealed(!useIsFocused())} style={{ flex: 1 }}>
    {children}
  </View>
)

const TabFrame = (screen: ComponentProps<typeof ScreenBoundary>) => (
  <OnlyWhenShown>
    <AboveTabsContext value>
      <ScreenBoundary {...screen} />
    </AboveTabsContext>
  </OnlyWhenShown>
)

/** The tabs at the bottom. They follow the user's role and rights, and the settings, at once. */
export const KelvoraTabs = observer(() => {
  const user = useUser()
  const kiosk = useKioskMode()
  const { settings } = useSettings()
  const { t } = useTranslation()
  const { getColor } = useTheme()
  const { bottom } = useSafeAreaInsets()
  const barColor = getColor('bg-accent-800')
  const barPadding = device.platform !== 'android' && bottom > 0 ? { paddingBottom: bottom - 10 } : undefined

  return (
    <Tabs.Navigator
      screenLayout={TabFrame}
      screenOptions={{
        headerShown: false,
        tabBarActiveBackgroundColor: barColor,
        tabBarActiveTintColor: getColor('text-brand-500'),
        tabBarInactiveBackgroundColor: barColor,
        tabBarInactiveTintColor: getColor('text-grayscale-200'),
        // A tab is as wide as its label needs: equal shares would cut off the long ones of some languages.
        tabBarItemStyle: { flexBasis: 'auto', minWidth: 44 },
        tabBarStyle: [{ backgroundColor: barColor, borderTopWidth: 0 }, barPadding],
      }}
    >
      {tabsFor(user, kiosk, settings.app).map(({ name, label, icon }) => (
        <Tabs.Screen
          key={name}
          getComponent={SCREENS[name]}
          name={name}
          options={{
            // What is shown large.
            title: t(`navigation.tab.${label}`),
            tabBarIcon: ({ color }) => <Icon color={color} name={icon} size={24} style={{ marginBottom: 2 }} />,
            tabBarLabel: (state) => <TabLabel state={state} text={t(`navigation.tab.${label}`)} />,
          }}
        />
      ))}
    </Tabs.Navigator>
  )
})
