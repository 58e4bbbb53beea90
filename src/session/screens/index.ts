/*
 * Ties the route names of the sign-in to their screens, for the navigator to look up, and passes
 * `TermsListItem` on to other folders.
 */
import type { ScreenRegistry } from '@/navigation'

import { AuthLoadingScreen } from './AuthLoadingScreen'
import { ForgotPasswordScreen } from './ForgotPasswordScreen'
import { LastLoginScreen } from './LastLoginScreen'
import { LoginScreen } from './LoginScreen'
import { MFABackupCodesScreen } from './MFABackupCodesScreen'
import { MFACodeScreen } from './MFACodeScreen'
import { MFASelectionScreen } from './MFASelectionScreen'
import { MFASetupAppScreen } from './MFASetupAppScreen'
import { MFASetupEmailScreen } from './MFASetupEmailScreen'
import { MFASetupSMSScreen } from './MFASetupSMSScreen'
import { MigrationScreen } from './MigrationScreen'
import { PINScreen } from './PINScreen'
import { PasswordExpiredScreen } from './PasswordExpiredScreen'
import { SSOScreen } from './SSOScreen'
import { TermsListScreen } from './TermsListScreen'
import { TermsViewScreen } from './TermsViewScreen'

export { TermsListItem } from './terms/TermsListItem'

/**
 * The keys are the names that `navigate` and `push` are called with, so renaming one means
 * changing those calls too. Each value is a function, so a component is looked up when it is
 * called and not while this object is being built. `satisfies` checks the entries against the
 * registry's type and still keeps the exact keys.
 */
export const AuthScreens = {
  LastLogin: () => LastLoginScreen,
  AuthLoading: () => AuthLoadingScreen,
  Migration: () => MigrationScreen,
  Login: () => LoginScreen,
  PIN: () => PINScreen,
  TermsList: () => TermsListScreen,
  TermsView: () => TermsViewScreen,
  SSO: () => SSOScreen,
  MFASelection: () => MFASelectionScreen,
  MFASetupApp: () => MFASetupAppScreen,
  MFASetupEmail: () => MFASetupEmailScreen,
  MFASetupSMS: () => MFASetupSMSScreen,
  MFACode: () => MFACodeScreen,
  MFABackupCodes: () => MFABackupCodesScreen,
  ForgotPassword: () => ForgotPasswordScreen,
  PasswordExpired: () => PasswordExpiredScreen,
} satisfies ScreenRegistry
