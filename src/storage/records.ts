import type { FormSchema, GroupAthlete, GroupRecord, LoginResult, TermsDocument } from '@/api/records'
import type { AppTheme } from '@/config'

/** The records that the device keeps. */

/** "session" is an account that is not remembered. */
export type AccountType = 'password' | 'session' | 'pinLogin' | 'biometricLogin' | 'SSO' | 'oAuth' | 'persistent'

export interface SavedAccount {
  id: number
  type: AccountType
  active: boolean
  /** "https://", host, "/", site. */
  url: string
  username: string
  applicationName?: string | undefined
  /** The server's build number. */
  kelvoraVersion?: string | undefined
  terms?: string | undefined
  /** Milliseconds between the device's time and the server's. */
  timezoneOffset?: number
  preferredDateFormat?: string | undefined
  pinEnabled?: boolean
  biometricEnabled?: boolean
  theme?: AppTheme
}

/** A saved account's entry in the system's credential store. */
export interface ProfileCredentials {
  url: string
  username: string
  sessionToken?: string
  persistentToken?: string
  pinCode?: string
  /** In a row. */
  wrongPins?: number
  /** When the last of them was entered. */
  lastWrongPin?: number
  /** The stored password must not be used without asking the person. */
  passwordRequired?: boolean
  suppliedDeviceId?: string
  password?: string
}

/** An enciphered value with the random bytes that it began with, both as base64. */
export interface EncryptedPayload {
  cipher: string
  iv: string
}

export interface KnownBleDevice {
  name: string
  id: string
  rssi: number
  connected: boolean
  known: boolean
}

export interface AppSettings {
  calendarSortChronological: boolean
  appFeedbackOptIn: boolean
  athleteSelectionFirst: boolean
  displayListsAsGrid: boolean
  bluetoothEnabled: boolean
}

export interface ExpectedEntryRule {
  formId: number
  frequency: 'day' | 'week' | 'month'
  quantity: number
}

/** An entry made without a connection. `data` is its JSON text. */
export interface OfflineQueueEntry {
  id: number
  data: string
  formSchema: string
  formId: number
  formName: string
  synced?: boolean
  error?: 'saveError' | 'noPermission' | 'schemaMismatch'
  [member: string]: unknown
}

/** A terms document that the user has accepted, kept for signing in without a connection. */
export interface OfflineTerm extends TermsDocument {
  accepted: boolean
  /** Has to be accepted at every sign-in. */
  alwaysAccept: boolean
}

export interface AccountSettings {
  activeWidgets: string[]
  kioskMode: boolean
  kioskFormIds?: string[] | undefined
  kioskExpectedEntryRules: ExpectedEntryRule[]
  offlineMobileDataDisabled: boolean
  offlineFiles: Record<string, unknown>
  offlineFormData: { schema?: FormSchema; [member: string]: unknown }[]
  offlineDatabases: unknown[]
  offlineTerms?: OfflineTerm[] | undefined
  offlineQueue?: OfflineQueueEntry[] | undefined
  offlineUser?: LoginResult | undefined
  offlineOSIICSDatabase?: unknown
  offlineCurrentGroup: GroupRecord | null
  offlineAthletesInCurrentGroup: GroupAthlete[] | null
  initialised?: boolean | undefined
  hasHealthKitAccess: boolean
  lastHealthKitSyncTime?: number | undefined
  healthKitEnabledForms: string[]
  /** Spelt as it is stored. */
  heathKitBackgroundDeliveryEnabled: boolean
}
