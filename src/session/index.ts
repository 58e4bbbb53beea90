export { rebaseAccountChanges } from './accountChanges'
export { AccountsProvider, useAccounts } from './AccountsProvider'
export { hasBiometrics, hasPin } from './AccountsStore'
export { removeLeftoverCredentials, updateProfilePassword } from './credentials'
export { isKioskAccount } from './dropQuickLogin'
export { getTranslatedErrorMessage } from './errorTexts'
export {
  handleAthleteMigrationLogin,
  type KioskMigrationPayload,
  readAthleteHandover,
  readKioskHandover,
} from './formerApps'
export { hasSessionEnded } from './hasSessionEnded'
export { KelvoraAuthProvider, useAuth } from './KelvoraAuthProvider'
export { isEmailAddress } from './isEmailAddress'
export { readKioskCredentials, removeKioskCredentials } from './kioskCredentials'
export { NativeAuthWrapper } from './NativeAuthWrapper'
export { checkPasswordCondition, formatPasswordPolicy, meetsPasswordPolicy } from './passwordPolicy'
export { useDateFormat } from './useDateFormat'
export { useUser, UserProvider } from './UserProvider'
export { useHelpLinks } from './useHelpLinks'
export { type GuardedPart, isOffered, maySee, type Viewer } from './viewers'
