import { service } from './service'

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
  isLoggedIn: '',
  ping: '',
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
