/*
 * Builds the clients for a site's own matters: the application, its groups and members, customers,
 * files, messages, resources, themes and translations. Most operations are strings, from which
 * service derives a POST under the interface's name; those written as objects are passed on as
 * they stand, with their own method and path. A table that spreads recordsOf can replace one of
 * its operations by naming the key again further down. Nothing is sent while these tables are
 * built; a request can only leave when one of the resulting operations is called.
 */
import { recordsOf, service } from './service'

/**
 * The spelling of a member is part of the request, so subDomain in logoutOnWindowClose and
 * subdomain in isValidSubdomain are not interchangeable, nor are appId and applicationId.
 * getApplicationDescriptionMobile has the path that would be derived anyway; it is written out to
 * carry its answer. That name matches the site check in ANSWERS, which takes a record with at
 * least one of applicationName, buildNumber, headerImageUrl and timezoneOffset, so an empty record
 * doesn't pass.
 */
export const IApplicationService = service('IApplicationService', {
  ...recordsOf('application'),
  getSummary: 'filter',
  destroySessionOnLogout: 'subDomain',
  duplicateUser: 'userToDuplicate, fromDate, duplicationDetails',
  isSelfRegOff: '',
  isSubgroupAdmin: '',
  isValidApplicationName: 'applicationName',
  isValidSubdomain: 'subdomain',
  logoutOnWindowClose: 'subDomain',
  preserveUserCookies: 'subDomain',
  administerApplication: 'appName',
  buildApplication: 'appName',
  getApplication: 'appId',
  getApplicationForEntryModule: 'appName, entryModule',
  getCurrentApplication: 'appName',
  getMobileApplication: 'appName',
  getUnpopulatedApplication: 'applicationId',
  getApplicationDescription: 'currentDateOnClient, appName',
  getApplicationDescriptionMobile: {
    method: 'POST',
    path: '/api/v2/application/getApplicationDescriptionMobile',
    body: 'clientTime, appName, mobile',
    answer: 'site',
  },
  getDefaultPasswordPolicy: 'appName',
  getPasswordPolicyForCurrentUser: '',
  getUserState: 'userId',
  createAttachmentCategory: '',
  getMap: '',
  getSmsUsageReport: 'numberOfMonths',
  generateTranslationCSV: 'language',
  getSmsUsageAudit: '',
  printToPdf: 'document, filename',
  render: 'document',
  renderCalendar: 'users, start, finish',
  renderPlan: 'title, plan',
  isSchedulingMaintenance: '',
  isSchedulingMaintenanceAndUpdateClientTime: 'clientTime',
  getEventRegistrationForm: 'formName',
  getApplicationIdForSubstring: 'siteName',
  generateRandomPassword: '',
  getMinimumMobileVersion: '',
  loadLocaleFile: 'filename',
  getApplicationGroupIds: 'userId, applicationId',
  getApplicationRoleIds: 'userId, applicationId',
  getApplicationUsersIds: 'userId, applicationId, findLinkedUsers',
  getPasswordPoliciesForCurrentUser: '',
  getSubgroupAdminUserIds: 'userId, applicationId, findLinkedUsers',
  getSystemMessages: '',
  getUsersForSiteAndChildSites: 'userId, includeDuplicates',
  getUsersFullNameForSite: 'userId, includeDuplicates',
  detailsToResync: 'lastSyncTime',
  getPasswordValidationRegex: '',
  attachmentsAreNowResources: 'formId, author, userId',
  checkLegacyResources: '',
  copyApplication: 'applicationId, newApplicationName, subdomain',
  deleteById: 'applicationId',
  ensureAttachmentsAreNotResources: 'formId',
  install: 'formStoreId',
  removeCategoryFromExistingResources: 'categoryId',
  setUserState: 'userId, admin, builder',
  updateCategoryDataPermissions: 'categoryId, categoryName',
  updateVideoRepositoryDataPermissions: 'videoRepositoryId, videoRepositoryName',
})

/**
 * Only delete gets a member name of its own. deleteMany still sends objs, and saveMany sends the
 * default plural, applicationTranslations.
 */
export const IApplicationTranslationService = service('IApplicationTranslationService', {
  ...recordsOf('applicationTranslation'),
  delete: 'applicationTranslation',
  getSummary: 'filter',
})

export const IAthleteResourceService = service('IAthleteResourceService', recordsOf('athleteResource'))
export const ICustomerPermissionService = service('ICustomerPermissionService', recordsOf('customerPermission'))
export const ICustomerPlanService = service('ICustomerPlanService', recordsOf('customerPlan'))

export const ICustomerService = service('ICustomerService', {
  ...recordsOf('customer'),
  getSummary: 'filter',
})

export const IErrorService = service('IErrorService', {
  logError: 'candidateTitle, candidateMessage, document, ex',
})

/**
 * The keyed operations and their plain twins are separate requests: getKeyedUploadStatus sends a
 * key, getUploadStatus sends nothing to tell one upload from another. Mind the order of the ids as
 * well: getFileForID takes type, dataId, id, but getFilesForID takes type, id, ids, so the second
 * argument means something different in each.
 */
export const IFileUploadService = service('IFileUploadService', {
  browseOfflineFile: '',
  canAccessExternalVideo: 'repositoryId, uniqueIdentifier, categoryId',
  checkExternalVideoExists: 'repositoryId, uniqueIdentifier',
  isTranscodeJobFinished: 'type, dataId, id',
  getArraySummary: '',
  getKeyedArraySummary: 'key',
  getKeyedUploadStatus: 'key',
  getUploadStatus: '',
  getKeyedProcessedCSV: 'key',
  getProcessedCSV: '',
  getFileForID: 'type, dataId, id',
  downloadTranscodedFiles: 'wrapperFiles',
  getFilesForID: 'type, id, ids',
  getVideoFiles: 'type, dataId, id',
  getDataForCSVFileID: 'id, person',
  startTranscodeJob: 'sourceVideo',
  cancelTranscodeJob: 'type, dataId, id, wrapperFiles',
  clearKeyedUploadStatus: 'key',
  clearUploadStatus: '',
  deleteFile: 'file',
  saveResourceVideoFiles: 'videoFileIds, sourceFileId',
})

export const IFreeFormGroupService = service('IFreeFormGroupService', {
  ...recordsOf('freeFormGroup'),
  getSummary: 'filter',
})

/**
 * The path keeps no trace of the word boundaries: this one is /api/v2/groupadministrator. Changing
 * capitals in the interface name therefore leaves the path alone, while changing letters doesn't.
 */
export const IGroupAdministratorService = service('IGroupAdministratorService', recordsOf('groupAdministrator'))
export const IGroupAthleteService = service('IGroupAthleteService', recordsOf('groupAthlete'))
export const IGroupCoachingStaffService = service('IGroupCoachingStaffService', recordsOf('groupCoachingStaff'))
export const IGroupPageLayoutService = service('IGroupPageLayoutService', recordsOf('groupPageLayout'))

export const IGroupService = service('IGroupService', {
  ...recordsOf('group'),
  getSummary: 'filter',
})

export const IGroupSystemMessageService = service('IGroupSystemMessageService', recordsOf('groupSystemMessage'))

export const ILtiStoreService = service('ILtiStoreService', {
  ...recordsOf('ltiStore'),
  getSummary: 'filter',
})

/**
 * Parameters go by position, so the lists can't be reordered without their callers. search has
 * nine, with the profile's id and filters at the end, after those of the event. The audit models
 * look alike but aren't: getGroupingAuditModel starts with offset, while getLicenseAuditModel puts
 * clientTimeOffset before offset and pageSize.
 */
export const IMembershipService = service('IMembershipService', {
  sendAuthenticationToken: 'userId',
  getMobileLoginElements: 'lastSyncTime, clientTime',
  search:
    'userSearch, groupId, coachId, eventId, eventFilters, mainDateSelection, additional, profileId, profileFilters',
  downloadGroupingAudit: '',
  downloadLicenseAudit: 'clientTimeOffset',
  downloadUserList: '',
  getAudit: 'tables, since',
  getOwnedPeople: 'filter, userId',
  getCurrentGroupAndGroupList: '',
  getPhoneCurrentGroupAndGroupList: '',
  getGroupMembers: 'groupId, subgroups',
  getGroupMembersWithLoadPageLayouts: 'groupId, subgroups, loadPageLayouts',
  previewGroupMembers: 'groupId, subgroups',
  updateAccountDetails: 'saved, currentPassword',
  countOwnedPeople: 'filter, userId',
  getGroupingAuditTotalEntriesCount: '',
  getLicenseAuditTotalEntriesCount: '',
  getAuthenticationToken: 'userId',
  getGroupingAuditModel: 'offset, pageSize',
  getLicenseAuditModel: 'clientTimeOffset, offset, pageSize',
  getUserListModel: 'offset, pageSize',
  getAuditTables: '',
  checkRoles: '',
  getAccessibleFormsForUser: 'userId',
  getAccessibleUsersForUser: 'userId',
  getGroupAndSubgroupMembersByName: 'groupName',
  getGroupsForApplication: '',
  archiveGroup: 'archiveGroupId, groupsContainingAthletesToArchive',
  setBuilderUserGroupAccess: '',
})

/**
 * These aren't the operations of recordsOf: delete sends its object as message, not as obj, and
 * the operation for several is deleteAll, not deleteMany.
 */
export const IMessageService = service('IMessageService', {
  getInbox: 'offset, maxResults',
  deleteAll: 'messages',
  markAllRead: 'messages',
  read: 'message',
  unreadMessages: '',
  delete: 'message',
  send: 'message',
  testPhone: 'phoneNumber',
})

export const IPageLayoutService = service('IPageLayoutService', {
  ...recordsOf('pageLayout'),
  getSummary: 'filter',
})

export const IPlanPermissionService = service('IPlanPermissionService', recordsOf('planPermission'))
export const IPlanService = service('IPlanService', recordsOf('plan'))

/**
 * getResourceSummaries is an object because neither its method nor its path can be derived: as a
 * string it would become a POST to /api/v2/resource/getResourceSummaries. The comment operations
 * take the commentable first, then the comment.
 */
export const IResourceService = service('IResourceService', {
  ...recordsOf('resource'),
  getSummary: 'filter',
  isSubscribed: 'video',
  getNumberOfComments: 'commentableId',
  getResourceSummaries: { method: 'GET', path: '/api/v2/resource/resource-summaries' },
  resourcesAndCommentsMatchSearch: 'clientComparisons',
  resourcesAndCountsOfComments: '',
  resourcesForAttachments: 'formIds, attachmentIds',
  deleteComment: 'commentable, comment',
  getComments: 'commentable',
  saveComment: 'commentable, comment',
  subscribe: 'video, subscribe',
})

export const ISubgroupService = service('ISubgroupService', recordsOf('subgroup'))

export const ISystemMessageService = service('ISystemMessageService', {
  ...recordsOf('systemMessage'),
  getSummary: 'filter',
})

export const ITermsDocumentService = service('ITermsDocumentService', {
  ...recordsOf('termsDocument'),
  downloadAudit: 'documentId, fullList',
  createAuditTableModel: 'documentId, fullList',
})

/**
 * One table can mix both forms: save becomes a POST to /api/v2/theme/save, while get is a GET with
 * the name as a part of its path and no body.
 */
export const IThemeService = service('IThemeService', {
  save: 'theme',
  get: { method: 'GET', path: '/api/v2/theme/get/:name' },
})

/**
 * Each of these is a GET without a body, so whatever varies has to stand in the path. The variants
 * for one language append it as the last segment: form/:formType/:formId becomes
 * form/:formType/:formId/:language. Fixed and variable segments share a place, too: formname/all
 * and formname/:formType would be the same path for a form type called "all".
 */
export const ITranslationService = service('ITranslationService', {
  getAll: { method: 'GET', path: '/api/v2/translation/all' },
  getAllFormNames: { method: 'GET', path: '/api/v2/translation/formname/all' },
  getForCategories: { method: 'GET', path: '/api/v2/translation/categories' },
  getForPerformanceExplanations: { method: 'GET', path: '/api/v2/translation/pe' },
  getForPerformanceStandards: { method: 'GET', path: '/api/v2/translation/ps' },
  getAllFormNamesByLanguage: { method: 'GET', path: '/api/v2/translation/formname/all/:language' },
  getForCategoriesAndLanguage: { method: 'GET', path: '/api/v2/translation/categories/:language' },
  getForPerformanceExplanationsAndLanguage: { method: 'GET', path: '/api/v2/translation/pe/:language' },
  getForPerformanceStandardsAndLanguage: { method: 'GET', path: '/api/v2/translation/ps/:language' },
  getFormNamesByType: { method: 'GET', path: '/api/v2/translation/formname/:formType' },
  getForForm: { method: 'GET', path: '/api/v2/translation/form/:formType/:formId' },
  getFormNamesByTypeAndLanguage: { method: 'GET', path: '/api/v2/translation/formname/:formType/:language' },
  getForFormAndLanguage: { method: 'GET', path: '/api/v2/translation/form/:formType/:formId/:language' },
})

/**
 * The plural is given because the default would be videoRepositorys. delete and deleteMany are
 * named again below the spread to send videoRepository and videoRepositories instead of obj and
 * objs; above it, the spread would win.
 */
export const IVideoRepositoryService = service('IVideoRepositoryService', {
  ...recordsOf('videoRepository', 'videoRepositories'),
  delete: 'videoRepository',
  deleteMany: 'videoRepositories',
  getSummary: 'filter',
  getSiteNamesFor: 'applicationId, ids',
  linkToApps: 'id, childSites',
  unlinkFromApps: 'id, childSites',
})
