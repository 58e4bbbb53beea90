/*
 * Holds default values for the settings of the app and for those of an account. The mapped type of
 * the account's defaults makes each key obligatory while its value may still be undefined, so a
 * setting added to AccountSettings without an entry here doesn't compile.
 */
import type { AccountSettings, AppSettings } from '@/storage'

/**
 * These hold for the device, whoever signs in.
 */
export const DEFAULT_APP_SETTINGS: AppSettings = {
  calendarSortChronological: false,
  appFeedbackOptIn: false,
  athleteSelectionFirst: true,
  displayListsAsGrid: false,
  bluetoothEnabled: false,
}

/** Every key stands here, also those without a value: `setSetting` finds the part of a setting by them. */
export const DEFAULT_ACCOUNT_SETTINGS: { [Key in keyof Required<AccountSettings>]: AccountSettings[Key] } = {
  activeWidgets: [],
  kioskMode: false,
  kioskFormIds: undefined,
  kioskExpectedEntryRules: [],
  offlineMobileDataDisabled: false,
  offlineFiles: {},
  offlineFormData: [],
  offlineSingleEntryFormIds: [],
  offlineReadOnlyFormIds: [],
  offlineDatabases: [],
  offlineTerms: undefined,
  offlineQueue: undefined,
  offlineUser: undefined,
  offlineOSIICSDatabase: undefined,
  offlineCurrentGroup: null,
  offlineAthletesInCurrentGroup: null,
  initialised: undefined,
  hasHealthKitAccess: false,
  lastHealthKitSyncTime: undefined,
  healthKitEnabledForms: [],
  healthKitSyncedForms: [],
  heathKitBackgroundDeliveryEnabled: false,
}
