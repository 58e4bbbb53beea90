/** The records that the organisation's server sends and takes, as far as the app reads them. */

/** What every failed server call rejects with. */
export interface RequestError {
  success: false
  type: 'KelvoraException' | 'NotOkayResponse' | 'NoResponse' | 'UnknownError' | 'AppException'
  subType?: string
  status?: number
  response?: { status: number; body: unknown }
  exception?: unknown
  message?: string
  error?: unknown
}

export type PermissionName =
  | 'Account Write'
  | 'Enter Data'
  | 'Enter Data For Group'
  | 'Groups'
  | 'Reports'
  | 'Dashboards Read'
  | 'Profile Data'
  | 'User Onboarding'
  | 'Recent Entries'
  | 'Athlete History'

export interface PhoneRecord {
  /** 1 mobile, 4 other. */
  type: number
  countryCode: string
  prefix: string
  number: string
}

export interface UserRecord {
  id: number
  username: string
  emailAddress?: string
  firstName?: string
  middleNames?: string
  lastName?: string
  knownAs?: string
  sex?: number | string
  dateOfBirth?: number | null
  /** An English language name ("German"). */
  language?: string
  phoneNumbers?: PhoneRecord[]
  /** -1 without a picture. */
  avatarId?: number
  /** Carries the token that file addresses and uploads need. */
  skypeName?: string
  favoriteEvents?: number[]
  favoriteDashboards?: number[]
  uuid?: string
  [field: string]: unknown
}

/** A step that the server wants done before it lets the user in. */
export type LoginAction =
  | { type: 'termsdocumentloginaction'; value: { documentId: number; username: string } }
  | { type: 'mfasetuploginaction'; value?: unknown }
  | { type: 'multifactorauthenticationloginaction'; value: { channel: number } }
  | { type: 'passwordexpiryloginaction'; value: { policy: unknown; resetPasswordToken: string } }

export interface LoginResult {
  user: UserRecord
  permissions: string[]
  loginActions?: LoginAction[]
  isAthlete: boolean
  isCoach: boolean
  isAdmin: boolean
  restrictionPolicyIds?: number[]
  applicationId?: number
}

/** What the server says of a site before and after sign-in. */
export interface ApplicationDetails {
  applicationName?: string
  buildNumber?: string
  terms?: string
  timezoneOffset?: number
  preferredDateFormat?: string
  samlConfigAvailable?: boolean
  ssoOrgName?: string
  oAuthAvailable?: boolean
  oAuthOrgName?: string
  links?: Record<string, string>
  headerImageUrl?: string
}

export interface DeviceInfo {
  deviceId: string
  browser: 'qpxapp'
  operatingSystem: string
}

/** The server's definition of a form of any kind. The forms engine reads what is inside. */
export interface FormSchema {
  id: number
  name: string
  instructions?: string
  mainCategory?: string
  category?: string
  purpose?: string
  locked?: boolean
  properties?: Record<string, string | null>
  clickableCriteria?: unknown
  children?: unknown[]
  [member: string]: unknown
}

/** An entry as the server exchanges it. */
export interface EventJSON {
  type: 'event'
  value: EventJSONValue
}

export interface EventJSONValue {
  /** Row "0" holds the plain fields, further rows those of tables. */
  rows: Record<string, Record<string, string | null>>
  /** "-1" for an entry that the server doesn't have yet. */
  id: string | number
  userId: string | number
  formId: string | number
  applicationId?: string | number
  startTime?: string | number
  finishTime?: string | number
  uuid?: string | null
  locked?: boolean
  [member: string]: unknown
}

/** One form of the lists that the server gives. */
export interface FormSummary {
  id: number
  name: string
  namePlural?: string
  mainCategory?: string
  categoryIcon?: string
  isReadOnly?: boolean
  groupEntryEnabled?: boolean
  [member: string]: unknown
}

export interface GroupAthlete {
  id: number
  firstName: string
  lastName: string
  avatarUrl?: string
  [member: string]: unknown
}

export interface GroupRecord {
  id: number
  name: string
  athleteCount?: number
  athletes?: GroupAthlete[]
}
