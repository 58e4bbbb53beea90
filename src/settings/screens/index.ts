/*
 * Maps route names to the screens reached from the settings, gathered from this folder and from
 * the devices, kiosk and offline modules. Each entry is a function that returns the component, so
 * an import is read only when its entry is called, and the map can be built even while modules
 * that import each other are still loading. SettingsScreen is exported by itself and is not in the
 * map.
 */
import {
  BluetoothDeviceScreen,
  BluetoothScreen,
  ConnectedAppAuthScreen,
  ConnectedAppConfigScreen,
  ConnectedAppsScreen,
  HealthKitConfigurationScreen,
  HealthKitFormSelectionScreen,
  HealthKitPermissionSetupScreen,
} from '@/devices/screens'
import { KioskFormSelectionScreen, KioskModeScreen } from '@/kiosk/screens'
import type { ScreenRegistry } from '@/navigation'
import { OfflinePendingUploadsScreen, OfflineUseScreen } from '@/offline/screens'

import { AppPreferencesScreen } from './AppPreferencesScreen'
import { ChangePasswordScreen } from './ChangePasswordScreen'
import { PrivacyScreen } from './PrivacyScreen'
import { ProfileScreen } from './ProfileScreen'
import { SecurityScreen } from './SecurityScreen'
import { SwitchAccountScreen } from './SwitchAccountScreen'

/** Everything that opens from the Settings tab, whichever room it belongs to. */
export const SettingsScreens = {
  // `satisfies` checks the entries against ScreenRegistry but keeps their exact keys and component
  // types, which a type annotation would widen.
  Security: () => SecurityScreen,
  KioskMode: () => KioskModeScreen,
  KioskFormSelection: () => KioskFormSelectionScreen,
  AppPreferences: () => AppPreferencesScreen,
  Bluetooth: () => BluetoothScreen,
  BluetoothDevice: () => BluetoothDeviceScreen,
  SwitchAccount: () => SwitchAccountScreen,
  // The one route name here that ends in Screen; navigation has to use it in full.
  ProfileScreen: () => ProfileScreen,
  ChangePassword: () => ChangePasswordScreen,
  Privacy: () => PrivacyScreen,
  ConnectedApps: () => ConnectedAppsScreen,
  OfflineUse: () => OfflineUseScreen,
  OfflinePendingUploads: () => OfflinePendingUploadsScreen,
  HealthKitPermissionSetup: () => HealthKitPermissionSetupScreen,
  HealthKitConfiguration: () => HealthKitConfigurationScreen,
  HealthKitFormSelection: () => HealthKitFormSelectionScreen,
  ConnectedAppAuth: () => ConnectedAppAuthScreen,
  ConnectedAppConfig: () => ConnectedAppConfigScreen,
} satisfies ScreenRegistry

export { SettingsScreen } from './SettingsScreen'
