/*
 * Describes the services for people, roles, permissions, devices and sign-in settings. Most of
 * them are plain record services, whose whole table comes from `recordsOf`; the rest add rows of
 * their own or list all their rows. The name given to `recordsOf` is the service's name without
 * the leading "I" and the trailing "Service", starting in lower case, as `IRoleAdminService` goes
 * with 'roleAdmin'. Rows written after the spread win over rows of the same name in it, and
 * arguments are passed in the order of the names in a row.
 */
import { recordsOf, service } from './service'

export const IAdminLockRoleService = service('IAdminLockRoleService', recordsOf('adminLockRole'))
export const IAdminLockService = service('IAdminLockService', recordsOf('adminLock'))

export const IDataPermissionService = service('IDataPermissionService', {
  ...recordsOf('dataPermission'),
  getSummary: 'filter',
})

export const IDefaultRoleGroupService = service('IDefaultRoleGroupService', recordsOf('defaultRoleGroup'))
/**
 * The doubled "Role" is intended to stay: 'defaultRoleRole' is another record than the
 * 'defaultRole' of `IDefaultRoleService`, and dropping one half would name the wrong one.
 */
export const IDefaultRoleRoleService = service('IDefaultRoleRoleService', recordsOf('defaultRoleRole'))

/**
 * `delete` and `deleteMany` are written after the spread so that they apply even where `recordsOf`
 * has the same keys. Moving the spread below them would reverse that.
 */
export const IDefaultRoleService = service('IDefaultRoleService', {
  ...recordsOf('defaultRole'),
  delete: 'defaultRole',
  deleteMany: 'defaultRoles',
  getSummary: 'filter',
})

export const ILoggedInDeviceService = service('ILoggedInDeviceService', recordsOf('loggedInDevice'))

/**
 * The deleting rows call their parameters `policy` and `policies`, not `passwordPolicy` and
 * `passwordPolicies` like the spread. That is why they are written out here and can't simply be
 * derived from the record's name.
 */
export const IPasswordPolicyService = service('IPasswordPolicyService', {
  ...recordsOf('passwordPolicy', 'passwordPolicies'),
  delete: 'policy',
  deleteMany: 'policies',
})

export const IPermissionService = service('IPermissionService', {
  ...recordsOf('permission'),
  getSummary: 'filter',
})

export const IPersonLanguageSettingService = service(
  'IPersonLanguageSettingService',
  recordsOf('personLanguageSetting'),
)
export const IPersonLoggedInDeviceService = service('IPersonLoggedInDeviceService', recordsOf('personLoggedInDevice'))
/**
 * "Person" stands twice on purpose in both names, which keeps this service distinct from
 * `IPersonLanguageSettingService` and its record 'personLanguageSetting'.
 */
export const IPersonPersonLanguageSettingService = service(
  'IPersonPersonLanguageSettingService',
  recordsOf('personPersonLanguageSetting'),
)
export const IPersonRegisteredDeviceService = service(
  'IPersonRegisteredDeviceService',
  recordsOf('personRegisteredDevice'),
)
export const IPersonRoleService = service('IPersonRoleService', recordsOf('personRole'))

/**
 * `CalledOperations` also types `getById` and `getAllCacheFirst` for this service. Neither is
 * listed here, so within this table only the spread can supply them, and removing it would take
 * them away. In `mergeUsers` the actual user comes first and the duplicate second; swapped, the
 * call would name the wrong person as the duplicate. `importModel` has no `form` or `userMapping`,
 * so `dryRun` is its third argument, earlier than in the imports of entries and profiles.
 */
export const IPersonService = service('IPersonService', {
  ...recordsOf('person', 'people'),
  getSummary: 'filter',
  mergeUsers: 'actualUser, duplicateUser',
  userIsImportant: 'userId',
  importModel: 'dataImportModel, model, dryRun, allOrNothing, isEdit, blankUpdatesAllowed',
  getPeopleToResetPasswordsFor: 'filter',
  getPermissionsSummary: 'userId',
  getSiteNamesFor: 'applicationId, ids',
  userDataSummary: 'userId',
  userDataSummaryUntil: 'userId, lastFinishTime',
  userEnteredBySummary: 'userId',
  userEnteredBySummaryUntil: 'userId, lastFinishTime',
  userProfileSummary: 'userId',
  linkToApps: 'id, childSites',
  unlinkFromApps: 'id, childSites',
})

export const IPersonSystemMessageService = service('IPersonSystemMessageService', recordsOf('personSystemMessage'))
export const IRegisteredDeviceService = service('IRegisteredDeviceService', recordsOf('registeredDevice'))
/**
 * Passes the plural itself, since 'restrictionPolicy' with an "s" would not give
 * 'restrictionPolicies'.
 */
export const IRestrictionPolicyService = service(
  'IRestrictionPolicyService',
  recordsOf('restrictionPolicy', 'restrictionPolicies'),
)
export const IRoleAdminService = service('IRoleAdminService', recordsOf('roleAdmin'))
export const IRoleDataPermissionService = service('IRoleDataPermissionService', recordsOf('roleDataPermission'))
export const IRolePageLayoutService = service('IRolePageLayoutService', recordsOf('rolePageLayout'))

/**
 * The deleting rows use the shorter `rolePolicy` and `rolePolicies`, which differ both from the
 * names in the spread and from those in `IPasswordPolicyService`.
 */
export const IRolePasswordPolicyService = service('IRolePasswordPolicyService', {
  ...recordsOf('rolePasswordPolicy', 'rolePasswordPolicies'),
  delete: 'rolePolicy',
  deleteMany: 'rolePolicies',
})

export const IRolePermissionService = service('IRolePermissionService', recordsOf('rolePermission'))
export const IRoleRestrictionPolicyService = service(
  'IRoleRestrictionPolicyService',
  recordsOf('roleRestrictionPolicy', 'roleRestrictionPolicies'),
)
export const IRoleService = service('IRoleService', recordsOf('role'))
export const IRoleSystemMessageService = service('IRoleSystemMessageService', recordsOf('roleSystemMessage'))
export const IRoleTermsDocumentService = service('IRoleTermsDocumentService', recordsOf('roleTermsDocument'))

export const ISAMLService = service('ISAMLService', {
  getSAMLConfig: '',
  save: 'config',
})

export const ISecurityWhitelistService = service('ISecurityWhitelistService', recordsOf('securityWhitelist'))

export const ISmsAccountService = service('ISmsAccountService', {
  ...recordsOf('smsAccount'),
  getSummary: 'filter',
})

/**
 * `registerDevice` takes the device's token and then its type, while `deregisterDevice` needs the
 * token alone. `updateDeviceRegistration` takes the old token before the new one; as both are
 * tokens, a swap would be easy to miss. `IUserService` has a `registerDevice` too, with a device
 * id, a name and a platform, so the service matters as much as the operation's name.
 */
export const ISnsAppEndpointService = service('ISnsAppEndpointService', {
  createSubscription: 'topicArn, protocol, endpoint',
  createTopic: 'topicName',
  deleteSubscription: 'subscriptionArn',
  deleteTopic: 'topicArn',
  publishMessageToTopic: 'topicArn, message',
  deregisterDevice: 'token',
  registerDevice: 'deviceToken, deviceType',
  updateDeviceRegistration: 'oldToken, newToken',
})
