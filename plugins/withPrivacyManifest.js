/**
 * What leaves the device, and what for: the user's work with the organisation's server, or the maker's knowledge of how
 * the app does. The forms "App Privacy" and "Data safety" of the stores want the same answers, and show them to everybody.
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

const collected = (type) => ({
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

const privacyManifests = {
  NSPrivacyTracking: false,
  NSPrivacyAccessedAPITypes: Object.entries(REASONS).map(([type, reasons]) => ({
    NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${type}`,
    NSPrivacyAccessedAPITypeReasons: reasons,
  })),
  NSPrivacyCollectedDataTypes: [...new Set(Object.values(COLLECTED).flat())].map(collected),
}

module.exports = (config) => ({ ...config, ios: { ...config.ios, privacyManifests } })
