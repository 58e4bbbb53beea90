import type { DeviceType, FormType, HierarchyOfTrust, ReportSettingsPageType, Subgroups } from '../enumerations'
import type { Answer } from '../operations'
import type {
  ApplicationDetails,
  DashboardRecord,
  DatabaseRecord,
  DatabaseSuggestions,
  EmbeddedReportRequest,
  EntryFilters,
  EntrySummary,
  EventJSON,
  EventJSONValue,
  FormSchema,
  GroupMembers,
  GroupTreeReply,
  LoginAction,
  LoginProperties,
  LoginResult,
  PasswordPolicyRecord,
  PerformanceStandard,
  PhoneRecord,
  QueryFilter,
  QueryResult,
  ReportData,
  ReportSettings,
  SavedReportName,
  TermsDocument,
  UploadStatusReply,
  UserRecord,
} from '../records'

/** An answer that says no more than that the call worked. */
type Done = Promise<unknown>

/** Ids arrive as numbers or as their decimal text, and may go back either way. */
type Id = number | string

/** The operations that the app calls. Their parameters stand in the order of the services' tables. */
export interface CalledOperations {
  IUserService: {
    loginUser: (username: string, password: string, loginProperties: LoginProperties) => Answer<LoginResult>
    loginUserAndRegisterIfNecessary: (token: string, loginProperties: LoginProperties) => Answer<LoginResult>
    completeSSOLogin: (loginProperties: LoginProperties) => Answer<LoginResult>
    persistentUserLogin: (
      deviceId: string,
      deviceToken: string,
      loginProperties: LoginProperties,
    ) => Answer<LoginResult>
    /** "ssologinpagetype" means that this person has to use single sign-on. */
    checkLoginType: (username: string, isMobile: boolean) => Answer<{ type?: string }>
    /** Addresses by the name of the provider. */
    getSsoProviderRedirects: (isMobile: boolean) => Answer<Record<string, string | null>>
    getLoginActions: (deviceId: string, browser: string, operatingSystem: string) => Answer<LoginAction[]>
    logout: () => Done
    /** Without a user, no session is open. */
    isLoggedIn: () => Answer<{ user?: UserRecord | null }>
    ping: () => Done
    getLeastStrictAvailableMfaCommPreference: () => Answer<number | string>
    selectMfaSetupCommunicationChannel: (channel: HierarchyOfTrust) => Done
    getMultiFactorKeyForCurrentUser: () => Answer<string>
    initiateMultiFactorAuthentication: (firstTry: boolean) => Done
    /** A token when the code is right. */
    verifyMFA: (
      deviceId: string,
      browser: string,
      operatingSystem: string,
      verificationCode: number | string,
    ) => Answer<string>
    getBackupCodesDuringSetup: () => Answer<string[]>
    finalizeMfaSetup: (preference: HierarchyOfTrust, token: string) => Done
    getUsersObfuscatedEmailAndPhoneNumber: () => Answer<{ email?: string | null; number?: string | null }>
    mfaSetupUpdateCredentials: (emailAddress?: string, number?: PhoneRecord) => Done
    acceptTermsDocument: (username: string | undefined, documentId: number) => Done
    rejectSelectedTermsDocumentsForCurrentUser: (termsDocumentIds: number[]) => Done
    getAcceptedTermsDocsForCurrentUser: () => Answer<Record<string, TermsDocument> | TermsDocument[]>
    sendPassword: (email: string) => Done
    /** Fails when the password is wrong. */
    confirmPassword: (username: string, password: string) => Done
    getPasswordPolicyForUser: (userId: number) => Answer<PasswordPolicyRecord>
    /** The conditions that the password fails; empty when it is good. */
    serverSidePasswordValidation: (candidate: string, userId: number) => Answer<unknown>
    /** As `serverSidePasswordValidation`. */
    resetPasswordForUser: (email: string, password: string, token: string) => Answer<unknown>
    /** The token for signing in without a password. */
    registerDevice: (deviceId: string, deviceName: string, platform: string) => Answer<string>
    setFavoriteDashboardsForUser: (userId: number, dashboardIds: number[]) => Answer<UserRecord>
    setFavoriteEventsForUser: (userId: number, eventIds: number[]) => Answer<UserRecord>
    updateTimezoneForCurrentUser: (newTimezone: string) => Answer<unknown>
  }
  IPersonService: {
    getById: (id: Id) => Answer<UserRecord>
    /** In any order; people whom the server doesn't find are missing. */
    getAllCacheFirst: (ids: Id[]) => Answer<Record<string, UserRecord> | UserRecord[]>
  }
  /** An empty answer means that it worked. */
  ISnsAppEndpointService: {
    registerDevice: (deviceToken: string, deviceType: DeviceType) => Answer<unknown>
    deregisterDevice: (token: string) => Answer<unknown>
  }

  IEventService: {
    saveIEvent: (event: EventJSON) => Answer<{ id: Id }>
    /** In the order given. */
    saveAll: (events: { event: EventJSON }[], metadata: { type: string }) => Answer<{ id: Id }[]>
    findById: (id: Id) => Answer<EventJSON>
    getPrevious: (userId: Id, formId: Id, today: number) => Answer<EventJSON>
    /** In any order; people without an earlier entry are missing or null. */
    getPreviousWithMultipleUsers: (userIds: Id[], formId: Id, today: number) => Answer<(EventJSON | null)[]>
    findMostRecentDataWithCurrentEvents: (
      userIds: Id[],
      formId: number,
      today: number,
      currentEvents: EventJSON[],
    ) => Answer<unknown>
    findMostRecentProfileDataWithCurrentEvents: (
      userIds: Id[],
      formId: number,
      today: number,
      currentEvents: EventJSON[],
    ) => Answer<unknown>
    getSummariesOfIncomingRelatedEvents: (formDataId: Id) => Answer<EventJSON[]>
    findSummariesForUser: (
      currentUser: number,
      start: number,
      end: number,
      offset: number,
      limit: number,
    ) => Answer<EntrySummary[]>
    getEventsOnForm: (formId: Id) => Answer<EventJSON[]>
    getEventsOnFormInTimeRange: (formId: Id, start: number, end: number) => Answer<EventJSON[]>
    getEventsForUsersOnFormInTimeRange: (userIds: Id[], formId: Id, start: number, end: number) => Answer<EventJSON[]>
    /** Empty when none of these people may see the entry. */
    findEventsFor: (eventId: Id, availableUsers: number[]) => Answer<unknown>
    addRelationShip: (consequenceFormDataId: Id, antecendentFormDataId: Id) => Done
    addRelationShips: (consequenceFormDataIds: Id[], antecendentFormDataId: Id) => Done
    removeRelationShips: (consequenceFormDataIds: Id[], antecedentFormDataId: Id) => Done
    /** The dates are texts: "dd/MM/yyyy", directly followed by "HH:mm:ss:SSS". */
    findEventsThatCanBeLinkedAsRelatedEvents: (
      userId: Id,
      formId: Id,
      targetEventId: number,
      start: string,
      end: string,
      filters: EntryFilters,
    ) => Answer<EventJSON[]>
    runReportWithReportSettingsId: (reportSettingsId: number) => Answer<{ value: ReportData }>
    runReportAsUserForTime: (
      currentUser: Id,
      report: EmbeddedReportRequest,
      time: number,
    ) => Answer<{ value: ReportData }>
  }

  IFormService: {
    getById: (formType: FormType, formId: Id) => Answer<FormSchema>
    getSummaryList: (formType: FormType) => Answer<{ id: number }[]>
  }
  IProfileService: {
    find: (dataId: Id) => Answer<EventJSONValue>
    findAll: (userId: Id) => Answer<{ profiles?: EventJSONValue[] }>
    save: (formId: Id, formData: EventJSONValue) => Done
  }
  IUserDefinedDatabaseService: {
    getSuggestions: (
      request: { limit?: number; query?: string; offset?: number | null },
      formId: Id,
    ) => Answer<DatabaseSuggestions>
    findById: (id: Id) => Answer<DatabaseRecord>
    /** Of every database. */
    downloadAll: () => Answer<DatabaseRecord[]>
  }

  IApplicationService: {
    getApplicationDescriptionMobile: (
      clientTime: string,
      appName: string,
      mobile: boolean,
    ) => Answer<ApplicationDetails>
  }
  ITermsDocumentService: {
    getById: (id: number) => Answer<TermsDocument>
  }
  ITranslationService: {
    getAll: () => Answer<{ map?: Record<string, string> }>
    getForForm: (formType: FormType, formId: Id) => Answer<{ map?: Record<string, string> }>
  }
  IFileUploadService: {
    clearUploadStatus: () => Done
    getUploadStatus: () => Answer<UploadStatusReply>
    getFileForID: (type: number, dataId: Id, id: Id) => Answer<{ value?: { url?: string } }>
  }
  IMembershipService: {
    getCurrentGroupAndGroupList: () => Answer<GroupTreeReply>
    getGroupMembers: (groupId: number, subgroups: Subgroups) => Answer<GroupMembers>
    previewGroupMembers: (groupId: number, subgroups: Subgroups) => Answer<GroupMembers>
    /** The address of the person's onboarding page. */
    getAuthenticationToken: (userId: number) => Answer<string>
    updateAccountDetails: (saved: UserRecord, currentPassword: string) => Answer<UserRecord>
  }

  IReportService: {
    findNamesOfSavedReports: (
      userId: number,
      applicationId: number | undefined,
      page: ReportSettingsPageType,
    ) => Answer<SavedReportName[]>
    findSavedReport: (reportId: number) => Answer<ReportSettings>
    /** The id of the stored settings. */
    save: (settings: ReportSettings, page: ReportSettingsPageType) => Answer<number>
  }
  IPerformanceStandardService: {
    get: (filter: QueryFilter) => Answer<QueryResult<PerformanceStandard>>
  }
  ICustomDashboardService: {
    getById: (id: number) => Answer<DashboardRecord>
    getSummary: (filter: QueryFilter) => Answer<QueryResult<DashboardRecord>>
  }
  IDashboardBuilderService: {
    getDashboardForBuilder: (dbbId: number) => Answer<DashboardRecord>
  }
}
