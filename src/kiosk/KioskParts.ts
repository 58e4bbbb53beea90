import type { useBleManager } from '@/devices'
import type { useForms } from '@/forms/entry'
import type { useGroups } from '@/groups'
import type { useOffline, useOfflineForms, useOfflineQueue } from '@/offline'
import type { useAccounts, useAuth, useUser } from '@/session'
import type { useSettings } from '@/settings'

type From<Accessor extends () => object, Names extends keyof ReturnType<Accessor>> = Pick<ReturnType<Accessor>, Names>

/** What kiosk mode works on. */
export interface KioskParts {
  readonly accounts: From<typeof useAccounts, 'currentAccount' | 'guardWith'>
  readonly auth: From<
    typeof useAuth,
    | 'biometricsCheck'
    | 'fetchApplicationDetails'
    | 'isAuthed'
    | 'isSignedIn'
    | 'loginActions'
    | 'persistentLogin'
    | 'requireSignIn'
    | 'setupPinLogin'
  >
  readonly forms: From<typeof useForms, 'allEventForms' | 'eventFailure' | 'fetchForms' | 'isEventRefreshing'>
  readonly groups: From<typeof useGroups, 'athletesInCurrentGroup'>
  readonly measuring: From<typeof useBleManager, 'addKnownDevice' | 'initBleManager'>
  readonly offline: From<typeof useOffline, 'isOfflineMode' | 'whileOnline'>
  readonly offlineForms: From<typeof useOfflineForms, 'isFormDownloaded' | 'saveOfflineFormData'>
  readonly queue: From<typeof useOfflineQueue, 'getEntriesToSync'>
  readonly settings: From<typeof useSettings, 'setMultipleSettings' | 'setSetting' | 'settings'>
  readonly user: From<typeof useUser, 'setFavoriteDashboards' | 'getRole'>
}

/** Whether a coach's device is in the hands of the team. An athlete's own never is. */
export const isKiosk = ({ settings, user }: Pick<KioskParts, 'settings' | 'user'>) =>
  settings.settings.account.kioskMode && user.getRole() === 'coach'
