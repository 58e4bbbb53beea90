/*
 * Wraps the app in the providers and companions that stay mounted whatever screen is open. One
 * list fixes how they nest, and Holders folds it into a single tree around the children. The order
 * is a matter of dependencies: Uploads reads the storage, the session and the user, and Messages
 * reads the kiosk, so each must stand below the providers of these.
 */
import { observer } from 'mobx-react-lite'
import type { ComponentType, PropsWithChildren } from 'react'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { KeyboardProvider } from 'react-native-keyboard-controller'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { FlagsProvider, MonitoringProvider } from '@/analytics'
import { BottomSheetModalProvider } from '@/components'
import { BleProvider, ConnectionErrorDialog, HealthKitProvider } from '@/devices'
import { UploadManagerProvider } from '@/files'
import { CalculationsProvider, FormsProvider } from '@/forms/entry'
import { EventSummaryProvider, GroupsProvider } from '@/groups'
import { KioskModeProvider, useKioskMode } from '@/kiosk'
import { OfflineProvider } from '@/offline'
import { DashboardsProvider, ReportsProvider } from '@/reports'
import { AccountsProvider, KelvoraAuthProvider, NativeAuthWrapper, useAuth, UserProvider, useUser } from '@/session'
import { SettingsProvider } from '@/settings'
import { StorageProvider, useSecureStorage } from '@/storage'
import { ThemeProvider } from '@/theme'

import { NotificationsController, PushNotificationProvider } from '@/push'
import { SplashScreen } from './SplashScreen'
import { SpokenConnection } from './SpokenConnection'

type Holder = ComponentType<PropsWithChildren>

/**
 * Lets a component that takes no children stand in the list. It's drawn after the children as
 * their sibling, so it sees the contexts above its own place but none that begin further down.
 */
const beside =
  (Companion: ComponentType): Holder =>
  ({ children }) => (
    <>
      {children}
      <Companion />
    </>
  )

const Gestures: Holder = ({ children }) => (
  <GestureHandlerRootView style={{ flex: 1 }}>{children}</GestureHandlerRootView>
)

/** Tells scrolling views how high the keyboard stands. */
const Keyboard: Holder = ({ children }) => <KeyboardProvider>{children}</KeyboardProvider>

/** Files go to the server in the name of whoever is at work. */
const Uploads: Holder = ({ children }) => {
  const [storage, auth, user] = [useSecureStorage(), useAuth(), useUser()]
  const uploader = {
    // A getter, so the account is looked up each time it's read and not fixed when the object is
    // made. It's null while nobody is signed in.
    get account() {
      return auth.isSignedIn ? storage.storage : null
    },
    // Asks for the token anew at each call, and keeps `user` as the receiver of the method.
    getApiToken: () => user.getApiToken(),
  }
  return <UploadManagerProvider uploader={uploader}>{children}</UploadManagerProvider>
}

/** A team that shares its coach's device sees none of the coach's messages. */
const Messages = observer(() => <NotificationsController isShared={useKioskMode().isKiosk} />)

/** Everything that outlives a screen, outermost first. A holder sees those above it and none below. */
const HOLDERS: readonly Holder[] = [
  MonitoringProvider,
  FlagsProvider,
  Gestures,
  Keyboard,
  StorageProvider,
  OfflineProvider,
  beside(SpokenConnection),
  ThemeProvider,
  beside(SplashScreen),
  AccountsProvider,
  PushNotificationProvider,
  KelvoraAuthProvider,
  NativeAuthWrapper,
  UserProvider,
  SettingsProvider,
  GroupsProvider,
  FormsProvider,
  EventSummaryProvider,
  HealthKitProvider,
  Uploads,
  BleProvider,
  KioskModeProvider,
  beside(Messages),
  DashboardsProvider,
  ReportsProvider,
  SafeAreaProvider,
  beside(ConnectionErrorDialog),
  BottomSheetModalProvider,
  CalculationsProvider,
]

/**
 * Folds from the end: of [A, B, C], C goes around the children first, then B, and A ends up
 * outermost. The list is built once, outside of rendering: a call of `beside` in here would make a
 * new component type each time, and React would mount everything below it anew.
 */
export const Holders = ({ children }: PropsWithChildren) =>
  HOLDERS.reduceRight((inside, Holder) => <Holder>{inside}</Holder>, <>{children}</>)
