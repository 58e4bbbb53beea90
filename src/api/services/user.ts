/*
 * Builds the client for everything about the signed-in user: sign-in, session checks,
 * registration, multi-factor authentication, passwords, devices and favourites. Most entries are
 * strings that service turns into a POST under /api/v2/user. The two session checks go through
 * within, which writes out the same method and path that would be derived and adds a time limit,
 * as a string has no place for one. The favourites are written out because they use PATCH and have
 * the user's id inside the path.
 */
import { PATIENCE } from '../inTime'
import { service } from './service'

/**
 * For what is asked again and again while a server is silent. Each question that the device still waited for would take one
 * of the few places that it has for a server, until nothing else could leave.
 */
const within = (timeout: number, name: string) =>
  ({ method: 'POST', path: `/api/v2/user/${name}`, body: '', timeout }) as const

/**
 * Similar keys are separate requests with lists of their own. verifyMFA and
 * verifyMultiFactorAuthentication take the same four members but differ in path; sendPasswordReset
 * has sendEmail second, where sendPasswordResetLink has message. needsRelogin is a plain string,
 * so it sets no time limit here, unlike isLoggedIn and ping. For the favourites, userId stands in
 * the path and in the body's list. getUploadStatus and clearUploadStatus also exist in
 * IFileUploadService, but there they go to /api/v2/fileupload.
 */
export const IUserService = service('IUserService', {
  // Sign-in and sign-out
  loginUser: 'username, password, loginProperties',
  loginUserAndRegisterIfNecessary: 'token, loginProperties',
  completeSSOLogin: 'loginProperties',
  persistentUserLogin: 'deviceId, deviceToken, loginProperties',
  checkLoginType: 'username, isMobile',
  getSsoProviderRedirects: 'isMobile',
  getLoginActions: 'deviceId, browser, operatingSystem',
  logout: '',
  login: 'username, password',
  loginAndRegisterIfNecessary: 'token',
  persistentLogin: 'deviceId, deviceToken',
  getLoginActionsForUser: 'usernameAndDeviceId',
  logoutAndCheckRedirect: '',

  // Session checks
  isLoggedIn: within(60_000, 'isLoggedIn'),
  ping: within(PATIENCE, 'ping'),
  needsRelogin: '',

  // Registration and login restrictions
  register: 'details, defaultRole',
  getDefaultRoleNames: '',
  isValidNewEmail: 'email',
  isValidNewUsername: 'username',
  isValidNewUuid: 'uuid',
  getInvalidEmailsInSet: 'emails',
  getWhitelistUserForNoLoginRestrictions: 'userId',
  changeWhitelistUserForNoLoginRestrictions: 'userId, newValue',

  // Multi-factor authentication
  getLeastStrictAvailableMfaCommPreference: '',
  selectMfaSetupCommunicationChannel: 'channel',
  getMultiFactorKeyForCurrentUser: '',
  initiateMultiFactorAuthentication: 'firstTry',
  verifyMFA: 'deviceId, browser, operatingSystem, verificationCode',
  getBackupCodesDuringSetup: '',
  finalizeMfaSetup: 'preference, token',
  getUsersObfuscatedEmailAndPhoneNumber: '',
  mfaSetupUpdateCredentials: 'emailAddress, number',
  verifyMultiFactorAuthentication: 'deviceId, browser, operatingSystem, verificationCode',
  getUsersCurrentMfaCommPreference: '',
  getMfaQrCode: '',
  getAdminBackupCodesForUser: 'userId',
  getEstablishedMfaChannels: '',
  regenerateBackupCodes: 'password',
  resetMultiFactorAuthentication: 'userIds',
  resetMultiFactorKeys: 'userIds',
  updateMfaCommunicationPreferenceForUser: 'usersCommPreference',

  // Terms documents
  acceptTermsDocument: 'username, documentId',
  rejectSelectedTermsDocumentsForCurrentUser: 'termsDocumentIds',
  getAcceptedTermsDocsForCurrentUser: '',

  // Passwords
  sendPassword: 'email',
  confirmPassword: 'username, password',
  getPasswordPolicyForUser: 'userId',
  serverSidePasswordValidation: 'candidate, userId',
  resetPasswordForUser: 'email, password, token',
  sendPasswordReset: 'email, sendEmail, sendSms, token, timeToLive',
  sendPasswordResetLink: 'email, message, sendEmail, sendSms, timeToLive',
  sendPasswordResetForUsers: 'emailAddresses, sendEmail, sendSms, token, timeToLive',
  getPasswordPolicyUsingEmail: 'email',
  getRegistrationPasswordPolicies: '',
  serverSideRegistrationPasswordValidation: 'candidatePassword, defaultRoleId',

  // Devices
  registerDevice: 'deviceId, deviceName, platform',
  clearRegisteredDevicesForLoggedInUser: '',

  // Favourites
  setFavoriteDashboardsForUser: {
    method: 'PATCH',
    path: '/api/v2/user/:userId/favorite-dashboards',
    body: 'userId, dashboardIds',
  },
  setFavoriteEventsForUser: { method: 'PATCH', path: '/api/v2/user/:userId/favorite-events', body: 'userId, eventIds' },

  // Profile and other
  updateTimezoneForCurrentUser: 'newTimezone',
  getUploadStatus: '',
  clearUploadStatus: '',
  sendContactMail: 'subject, email, body',
})
