import type { NavigatorScreenParams } from '@react-navigation/native'

import type { DateSelection, FormType, HierarchyOfTrust, LoginAction, ReportSettings } from '@/api'
import type { FormValues } from '@/forms/engine'
import type { FormOnScreen, KnownBleDevice, LinkingField, UnfinishedKey } from '@/storage'

/** What the maker's former apps hand over, passed on from screen to screen until the sign-in is complete. */
interface Handover {
  migration?: string
}

interface FormerMobileApp {
  cipher?: string
  iv?: string
}

export type TabRoutes = {
  /** The former app that the user came from. */
  Home: { migratedFrom?: string } | undefined
  FormList: FormListParams | undefined
  AthleteSelection: AthleteSelectionParams | undefined
  DashboardList: undefined
  ReportList: undefined
  RecentActivity: undefined
  Settings: undefined
}

export interface FormListParams {
  athleteIds?: number[]
}

export interface AthleteSelectionParams {
  formId?: number
  formName?: string
}

export interface FormViewParams {
  formId: number
  /** The title. Without it the form's own name is shown. */
  formName?: string
  /** An event form without it. */
  formType?: FormType
  formIsReadOnly?: boolean
  /** Absent for a new entry. */
  eventId?: number
  userId?: number
  /** A group entry when it holds more than one. */
  userIds?: number[]
  isOfflineEntry?: boolean
  /** Start of a new entry, milliseconds. */
  incomingDate?: number
  clickedThroughFrom?: 'dashboard' | 'report' | 'embeddedEvent' | 'embeddedReport'
  /** The opener learns of each save as soon as the entry is stored, also when nobody waits for it. A profile has no id. */
  triggerSubmit?: (savedEventId: number | undefined, values: FormValues) => void
  /** Of what the user had typed here before they had to leave it. */
  unfinishedKey?: UnfinishedKey
  /** Of a new entry that another form is to link. */
  linkedBy?: LinkingField
  /**
   * The field from which another form was opened, for when the user comes back: its table may be to open again, or a new
   * record that was left unfinished.
   */
  navigateToField?:
    | {
        fieldName: string
        recordId?: number | undefined
        openModal?: boolean
        record?: BegunForm
      }
    | undefined
}

/** A form that somebody goes on with. */
export interface BegunForm extends FormOnScreen, Pick<FormViewParams, 'navigateToField'> {
  unfinishedKey: UnfinishedKey
}

export interface DashboardViewParams {
  id: number
  dashboardName?: string
  /** It loads its page anew whenever the user comes back to it. */
  refreshOnLoad?: boolean
}

export interface ReportViewParams {
  id?: number
  name?: string
  /** Of a report that isn't saved yet. */
  settings?: ReportSettings
}

/** What has been chosen so far for a new report. */
export interface ReportDraft {
  selectedUserIds: number[]
  type?: FormType
  /** The columns, by the id of their form. */
  formIDToFieldName?: Record<string, string[]>
  filters?: readonly unknown[]
  customProperties?: Record<string, string>
  formName?: string
  dateSelection?: DateSelection
}

/** Whose app or device the server takes data from. */
export type ConnectedVendor = 'OuraRing' | 'GarminConnect' | 'Polar'

interface SessionEnd {
  /** The session of whoever was at work has ended, which they learn there. */
  offlineReconnecting?: boolean
}

/** Every route of the app's one stack, with its parameters. */
export type AppRoutes = {
  // Signing in
  LastLogin: (Handover & SessionEnd) | undefined
  AuthLoading:
    | (Handover &
        FormerMobileApp & {
          offlineLogin?: boolean
          offlineReconnecting?: boolean
          migratedFrom?: string
          encryptionKey?: string
          biometricLoginConfigured?: boolean
        })
    | undefined
  Migration: (Handover & FormerMobileApp & { app?: string }) | undefined
  Login:
    | (Handover &
        SessionEnd & {
          loginError?: string
          /** The form begins empty, whatever account is saved. */
          isNewAccount?: boolean
          /** Only the account's own user is let in, who can't show its PIN, finger or face. */
          forgotPin?: boolean
          server?: string
          site?: string
          token?: string
          code?: string
          state?: string
          username?: string
          password?: string
          sessionToken?: string
          persistentToken?: string
          suppliedDeviceId?: string
        })
    | undefined
  PIN: Handover & {
    screenStyle: 'setup' | 'verify' | 'confirm' | 'kiosk'
    offlineLogin?: boolean
    pinConfiguredOnLogin?: boolean
    /** Kiosk mode: the step that a correct PIN allows. */
    onSuccess?: () => void
  }
  TermsList: { acceptedTermId?: number; offlineLogin?: boolean } | undefined
  TermsView: {
    id: number | string
    title?: string
    terms?: string
    username?: string
    showRevoke?: boolean
    offlineLogin?: boolean
  }
  SSO: { rememberMe?: boolean; username?: string; accountId?: number; ssoURL?: string; forgotPin?: boolean }
  MFASelection: undefined
  MFASetupApp: undefined
  MFASetupEmail: undefined
  MFASetupSMS: undefined
  MFACode: { mode: HierarchyOfTrust; setup?: boolean }
  MFABackupCodes: { mode: HierarchyOfTrust; token: string }
  ForgotPassword: { url?: string } | undefined
  PasswordExpired: {
    passwordPolicy?: Extract<LoginAction, { type: 'passwordexpiryloginaction' }>['value']['policy']
    resetToken?: string
  }

  Tabs: NavigatorScreenParams<TabRoutes> | undefined

  // Home
  EditFavoriteEvents: undefined
  EditFavoriteDashboards: undefined
  EditWidgets: undefined

  // Forms
  FormList: FormListParams | undefined
  FormView: FormViewParams

  // Dashboards and reports
  DashboardView: DashboardViewParams
  ReportView: ReportViewParams
  ReportList: undefined
  CreateReportAthlete: Pick<ReportDraft, 'dateSelection'> | undefined
  CreateReportForm: ReportDraft
  CreateReportDate: ReportDraft

  // Settings
  Security: undefined
  KioskMode: undefined
  KioskFormSelection: undefined
  AppPreferences: undefined
  Bluetooth: undefined
  /** As it is when the screen opens. From then on the measuring devices say. */
  BluetoothDevice: { device: KnownBleDevice }
  SwitchAccount: undefined
  /** The form that somebody goes on with, if any. */
  ProfileScreen: { formId: number; unfinishedKey: UnfinishedKey } | undefined
  ChangePassword: undefined
  Privacy: undefined
  ConnectedApps: undefined
  OfflineUse: undefined
  OfflinePendingUploads: undefined
  HealthKitPermissionSetup: undefined
  HealthKitConfiguration: undefined
  HealthKitFormSelection: undefined
  /** Once the vendor's portal has answered, `setupSuccess` says how. */
  ConnectedAppAuth: { vendor: ConnectedVendor; setupSuccess?: boolean }
  ConnectedAppConfig: { vendor: ConnectedVendor }

  // Groups
  AthleteSelection: AthleteSelectionParams | undefined
  AthleteProfile: { userId: number; onBackPress?: () => void }
}

export type RouteName = keyof AppRoutes
