/** The records that the organisation's server sends and takes, as far as the app reads them. */

import type { Comparator, FormType, HierarchyOfTrust, JoinOp, Sex, SortDirection } from './enumerations'

/** What every failed server call rejects with. Nothing in it comes from the request. */
export interface RequestError {
  success: false
  type: 'KelvoraException' | 'NotOkayResponse' | 'NoResponse' | 'NetworkException' | 'UnknownError' | 'AppException'
  /** Names the failure within its type. */
  subType?: string | undefined
  status?: number
  response?: { status: number; body: unknown }
  /** The server's own account of the failure. */
  exception?: unknown
  message?: string | undefined
  /** The failure as it came. */
  error?: unknown
}

/** The answer with which an operation reports that it failed. */
export interface RpcExceptionBody {
  __is_rpc_exception__: true
  type?: string
  value?: { detailMessage?: string }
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

export interface AddressRecord {
  /** 0 the main one, 1 to 3 others. */
  type: number
  address?: string
  suburb?: string
  city?: string
  country?: string
  postcode?: string
}

export interface UserRecord {
  id: number
  username: string
  emailAddress?: string
  firstName?: string
  middleNames?: string
  lastName?: string
  knownAs?: string
  sex?: Sex
  /** "yyyy-MM-dd". */
  dateOfBirth?: string | null
  /** An English language name ("German"). */
  language?: string
  addresses?: AddressRecord[]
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
  | { type: 'termsdocumentloginaction'; value: { documentId: number; username?: string } }
  | { type: 'mfasetuploginaction'; value?: unknown }
  | { type: 'multifactorauthenticationloginaction'; value: { channel: HierarchyOfTrust } }
  | { type: 'passwordexpiryloginaction'; value: { policy: PasswordPolicyRecord; resetPasswordToken: string } }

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

/** What every way of signing in tells the server about the app. */
export interface LoginProperties extends DeviceInfo {
  /** The site. */
  appName: string
  entryModule: string
  clientTime: string
}

export interface TermsDocument {
  id: number
  /** The title. */
  name: string
  terms: string
  /** "always-accept" with the text "true" marks a document that has to be accepted every time. */
  properties?: Record<string, string> | undefined
}

export interface PasswordPolicyRecord {
  minimumLength?: number
  maximumLength?: number
  minimumLowercaseCharacters?: number
  minimumUppercaseCharacters?: number
  minimumNumericCharacters?: number
  minimumSpecialCharacters?: number
  prohibitCommonPatterns?: boolean
  [member: string]: unknown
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

/** Numbers arrive as decimal text or as numbers. */
export interface EventJSONValue {
  /** Row "0" holds the plain fields, further rows those of tables. */
  rows: Record<string, Record<string, string | null>>
  /** "-1" for an entry that the server doesn't have yet. */
  id: string | number
  userId: string | number
  formId: string | number
  applicationId?: string | number
  /** Milliseconds since the epoch, in the server's time like the other times. */
  startTime?: string | number
  finishTime?: string | number
  updatedAt?: string | number
  enteredOnTime?: string | number
  enteredBy?: string | number
  entryMode?: string | number
  uuid?: string | null
  groupId?: string | null
  changed?: boolean
  locked?: boolean
  [member: string]: unknown
}

/** An entry in a list of what was entered for a person. */
export interface EntrySummary {
  id: number
  /** The form's name. */
  name: string
  formId: number
  userId: number
  startTime: number | string
  endTime: number | string
  eventSummary?: unknown
  isReadOnly?: boolean
  [member: string]: unknown
}

/** A record of a database form. Row "0" maps each column to its text. */
export interface DatabaseRecord {
  id: number
  rows: Record<string, Record<string, string | null>>
  [member: string]: unknown
}

export interface DatabaseSuggestions {
  suggestions?: { value: { id: number; displayString: string; [member: string]: unknown } }[]
}

export interface UploadStatusReply {
  uploadStatus?: { finished?: boolean; error?: unknown; message?: string }
  data?: { value?: { id?: number; name?: string; url?: string } }[]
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

/** A person of a group: an athlete or one of the staff. */
export interface GroupAthlete {
  id: number
  firstName: string
  lastName: string
  username?: string
  uuid?: string
  avatarId?: number
  avatarUrl?: string
  [member: string]: unknown
}

export interface GroupRecord {
  id: number
  name: string
  athleteCount?: number
  /** Their ids. */
  athletes?: number[]
  [member: string]: unknown
}

export interface GroupMembers {
  athletes?: GroupAthlete[]
  coachingStaff?: GroupAthlete[]
  defaults?: { formIdToDefaultPerformanceStandardId?: Record<string, number> }
}

/** A group of the tree that older servers send whole. */
export interface GroupTreeNode {
  group: { id: number; name: string }
  children?: GroupTreeNode[]
  athleteIds: number[]
  athleteCount: number
  allSubgroupsCount: number
}

export interface GroupTreeReply {
  groups: GroupTreeNode[]
  /** Of the current group. */
  members: GroupMembers & { groupId: number | string }
}

/** An athlete as the group resources list them: the names are written in lower case. */
export interface SimpleAthlete {
  id: number
  firstname: string
  lastname: string
  /** -1 without a picture. */
  avatarId?: number | string
}

export interface GroupAthletesReply {
  groups: (GroupRecord & { subgroups?: GroupRecord[] })[]
  /** By athlete id. It may be missing when there are none. */
  athleteMap?: Record<string, SimpleAthlete> | null
}

/** Which records a list operation gives; -1 as limit and offset asks for all. */
export interface QueryFilter {
  comparisons?: { branches: { leaf: QueryCondition }[]; op: JoinOp }
  limit: number
  offset: number
  sortOrder?: { name: string; dir: SortDirection }[]
}

export interface QueryCondition {
  comp: Comparator
  fieldName: string
  negated: boolean
  valueBoolean: boolean[]
}

export interface QueryResult<Item> {
  totalCount?: number | string
  objects?: Item[]
}

export interface DashboardRecord {
  id: number
  /** May end in "~~~" and the main category. */
  name: string
  [member: string]: unknown
}

export interface PerformanceStandard {
  id: number
  description: string
  formId: number
  applicationId?: number
  ownerId?: number
  /** By the name of the field. */
  rules: Record<string, PerformanceStandardRule>
  [member: string]: unknown
}

export interface PerformanceStandardRule {
  key: 'categorical' | 'numeric'
  value: {
    defaultResult: string
    categoryResultMap?: Record<string, string> | null
    /** The bands of numbers, in the order in which they apply; a list, or a record with keys of no meaning. */
    upperLimResultPairs?: ResultBand[] | Record<string, ResultBand> | null
  }
}

export interface ResultBand {
  upperLimit: string
  result: string
}

export interface SavedReportName {
  id: number
  name: string
  [member: string]: unknown
}

/** Which dates a report covers. What is in `value` depends on the type. */
export interface DateSelection {
  type: string
  value: Record<string, unknown>
}

/** Which entries of a form count, by their fields and by the people they are about. */
export interface EntryFilters {
  filters: unknown[]
  formId: number
  formType: FormType
  groupIds: number[]
  matchAll: boolean
  maximumAge: number
  minimumAge: number
  sex?: number | null
}

/** Goes back to the server whole, whatever else the server put in. */
export interface ReportSettings {
  /** -1 for settings that aren't a saved report. */
  id: number
  reportName: string
  saved: boolean
  applicationId?: number
  userId?: number
  /** Nobody means the whole current group. */
  selectedUserIds?: number[]
  /** By form id. The first form is the report's own. */
  /** By the form's id. The server may know none of its fields. */
  formIDToFieldName?: Record<string, string[] | null>
  dateSelection?: DateSelection
  filters?: EntryFilters
  properties: Record<string, string>
  sortBy?: { columnName: string; ascending: boolean }[]
  [member: string]: unknown
}

/** The report that a form shows inside an entry. */
export interface EmbeddedReportRequest {
  formId: unknown
  applicableWhen: unknown
  appliesTo: unknown
  dateSelection: unknown
  fieldNames: unknown
  type: { type: 'FormReport' }
  properties: Record<string, unknown>
}

export interface ReportData {
  /** A column may have no name. */
  indexToName: Record<string, string | null>
  nameToIndex: Record<string, number>
  /** The texts of the cells. */
  rows: string[][]
  /** The record behind each row. */
  ids: number[]
  /** Of the whole report, not only of this page. */
  totalRowCount?: number
}
