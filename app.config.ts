import type { ExpoConfig } from 'expo/config'

import permissions from './src/i18n/catalogues/permissions.json'

const bundleId = process.env['APP_BUNDLE_ID'] ?? 'com.example.qpx'
const buildNumber = process.env['APP_BUILD_NUMBER'] || '1'
const appleTeamId = process.env['APP_APPLE_TEAM']
const exportComplianceCode = process.env['APP_EXPORT_COMPLIANCE_CODE']
const signInOrigin = process.env['EXPO_PUBLIC_SIGN_IN_ORIGIN']
const signInHost = signInOrigin && new URL(signInOrigin).host
const updatesUrl = process.env['APP_UPDATES_URL']
const googleServicesFile = process.env['APP_GOOGLE_SERVICES_FILE']
const googleServiceInfo = process.env['APP_GOOGLE_SERVICE_INFO']
const sharedCredentials = process.env['EXPO_PUBLIC_ACCESS_GROUP']

const signedUpdates = (url: string) => {
  const codeSigningCertificate = process.env['APP_UPDATES_CERTIFICATE']
  if (!codeSigningCertificate) {
    throw new Error(
      'APP_UPDATES_URL needs APP_UPDATES_CERTIFICATE: with unsigned updates, whoever controls that host could replace the whole app.',
    )
  }
  return {
    url,
    fallbackToCacheTimeout: 0,
    codeSigningCertificate,
    codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' as const },
  }
}

/**
 * What leaves the device, and what for: the user's work with the organisation's server, or the maker's knowledge of how
 * the app does. The App Store shows it to everybody, and asks for the same once more in its form "App Privacy".
 */
const COLLECTED = {
  AppFunctionality: [
    'Name',
    'EmailAddress',
    'PhoneNumber',
    'Health',
    'Fitness',
    'PhotosorVideos',
    'OtherUserContent',
    'OtherDataTypes',
    'UserID',
    'DeviceID',
  ],
  Analytics: ['UserID', 'DeviceID', 'ProductInteraction', 'CrashData', 'PerformanceData', 'OtherDiagnosticData'],
}

const collected = (type: string) => ({
  NSPrivacyCollectedDataType: `NSPrivacyCollectedDataType${type}`,
  NSPrivacyCollectedDataTypeLinked: true,
  NSPrivacyCollectedDataTypeTracking: false,
  NSPrivacyCollectedDataTypePurposes: Object.entries(COLLECTED).flatMap(([purpose, types]) =>
    types.includes(type) ? [`NSPrivacyCollectedDataTypePurpose${purpose}`] : [],
  ),
})

/**
 * What Apple wants a reason for, as it could tell devices apart, with its names for the reasons. Packages give theirs in
 * files of their own, but where they become part of the app, only the app's counts.
 */
const REASONS = {
  DiskSpace: ['E174.1'],
  FileTimestamp: ['C617.1', '3B52.1'],
  SystemBootTime: ['35F9.1'],
  UserDefaults: ['CA92.1'],
}

/** Phones tell whether an app opens an address only for those that are named here. */
const AUTHENTICATOR_SCHEME = 'totp'

const config: ExpoConfig = {
  name: 'Varnholt QPX',
  slug: 'qpx-app',
  version: process.env['APP_VERSION'] || '1.0.0',
  scheme: 'kelvora',
  orientation: 'default',
  // What shows before the first screen, behind a turning one and in the system's own dialogs.
  backgroundColor: '#000000',
  userInterfaceStyle: 'dark',
  // An iPhone shows its camera and its own dialogs in the first of these languages that the user reads.
  locales: Object.fromEntries(Object.entries(permissions).map(([language, ios]) => [language, { ios }])),
  icon: './src/assets/icon.png',
  platforms: ['ios', 'android', 'web'],
  runtimeVersion: { policy: 'appVersion' },
  updates: updatesUrl ? signedUpdates(updatesUrl) : { enabled: false },
  web: { bundler: 'metro', favicon: './src/assets/icon.png', output: 'single' },
  ios: {
    supportsTablet: true,
    bundleIdentifier: bundleId,
    buildNumber,
    ...(googleServiceInfo && { googleServicesFile: googleServiceInfo }),
    ...(appleTeamId && { appleTeamId }),
    // Apple signs this only for teams that pay, so a first try on a phone goes without.
    ...(signInHost && { associatedDomains: [`applinks:${signInHost}`, `webcredentials:${signInHost}`] }),
    privacyManifests: {
      NSPrivacyTracking: false,
      NSPrivacyAccessedAPITypes: Object.entries(REASONS).map(([type, reasons]) => ({
        NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${type}`,
        NSPrivacyAccessedAPITypeReasons: reasons,
      })),
      NSPrivacyCollectedDataTypes: [...new Set(Object.values(COLLECTED).flat())].map(collected),
    },
    infoPlist: {
      // The app encrypts what it keeps on the device. Only France wants that declared, and Apple gives a code for it.
      ITSAppUsesNonExemptEncryption: Boolean(exportComplianceCode),
      ...(exportComplianceCode && { ITSEncryptionExportComplianceCode: exportComplianceCode }),
      // For "Save to Photos" in a web page.
      NSPhotoLibraryAddUsageDescription: permissions.en.NSPhotoLibraryAddUsageDescription,
      LSApplicationQueriesSchemes: [AUTHENTICATOR_SCHEME, 'x-apple-health'],
      UIBackgroundModes: ['fetch'],
      // The name under which react-native-background-fetch asks to be woken.
      BGTaskSchedulerPermittedIdentifiers: ['com.transistorsoft.fetch'],
    },
    // New credentials go into the first group, so that is the app's own.
    ...(sharedCredentials && {
      entitlements: { 'keychain-access-groups': [`$(AppIdentifierPrefix)${bundleId}`, sharedCredentials] },
    }),
  },
  android: {
    package: bundleId,
    versionCode: Number(buildNumber),
    // The template and the packages ask for these, and nothing here uses them.
    blockedPermissions: [
      'android.permission.READ_EXTERNAL_STORAGE',
      'android.permission.RECORD_AUDIO',
      'android.permission.SYSTEM_ALERT_WINDOW',
      'android.permission.VIBRATE',
    ],
    adaptiveIcon: { backgroundColor: '#000000', foregroundImage: './src/assets/icon_android.png' },
    ...(googleServicesFile && { googleServicesFile }),
    ...(signInHost && {
      intentFilters: [
        {
          action: 'VIEW',
          autoVerify: true,
          data: [{ scheme: 'https', host: signInHost }],
          category: ['BROWSABLE', 'DEFAULT'],
        },
      ],
    }),
  },
  plugins: [
    ['./plugins/withRootName', 'QPXApp'],
    './plugins/withPrivateRecents',
    './plugins/withNewestLink',
    './plugins/withOwnTask',
    './plugins/withLastingScreens',
    './plugins/withSafeRequests',
    './plugins/withoutDiskCache',
    './plugins/withoutLocalNetwork',
    './plugins/withStorageForOldCameras',
    './plugins/withOptionalHardware',
    './plugins/withUploadKey',
    ...(googleServiceInfo ? ['./plugins/withFirebaseToken'] : []),
    'expo-font',
    'expo-localization',
    'expo-secure-store',
    'expo-updates',
    'expo-web-browser',
    ['expo-splash-screen', { image: './src/assets/kl_logo.png', imageWidth: 160, backgroundColor: '#000000' }],
    [
      'expo-build-properties',
      {
        ios: { deploymentTarget: '16.4' },
        android: {
          minSdkVersion: 26,
          // Packages write links into the device's log, with the sign-in tokens that they carry.
          extraProguardRules: '-assumenosideeffects class android.util.Log { int v(...); int d(...); int i(...); }',
          manifestQueries: { intent: [{ action: 'VIEW', data: { scheme: AUTHENTICATOR_SCHEME } }] },
        },
      },
    ],
    [
      'expo-image-picker',
      {
        cameraPermission: permissions.en.NSCameraUsageDescription,
        photosPermission: permissions.en.NSPhotoLibraryUsageDescription,
        // An iPhone ends the app without a word when a web page offers to take a video and this is missing.
        microphonePermission: permissions.en.NSMicrophoneUsageDescription,
      },
    ],
    ['expo-local-authentication', { faceIDPermission: permissions.en.NSFaceIDUsageDescription }],
    [
      'expo-notifications',
      {
        icon: './src/assets/ic_notification.png',
        color: '#0A8560',
        defaultChannel: 'kelvora',
        // This, too, Apple signs only for teams that pay.
        enableRemoteNotifications: Boolean(googleServiceInfo),
        enableBackgroundRemoteNotifications: Boolean(googleServiceInfo),
      },
    ],
    [
      'react-native-ble-manager',
      // Without the flag, Android 12 finds devices only for apps that may know where the phone is.
      { bluetoothAlwaysPermission: permissions.en.NSBluetoothAlwaysUsageDescription, neverForLocation: true },
    ],
    [
      '@kingstinct/react-native-healthkit',
      {
        NSHealthShareUsageDescription: permissions.en.NSHealthShareUsageDescription,
        // The app never asks for this. The App Store wants the text from whoever could.
        NSHealthUpdateUsageDescription: permissions.en.NSHealthUpdateUsageDescription,
      },
    ],
    ['expo-screen-orientation', { initialOrientation: 'DEFAULT' }],
  ],
}

export default config
