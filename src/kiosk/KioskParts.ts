/*
 * Names the slices of the app's stores that kiosk mode may use, and decides from three of them
 * whether the device is a kiosk. The store, the entry counts and the pinger all take the same
 * KioskParts and ask isKiosk, so they agree on the answer.
 */
import type { useBleManager } from '@/devices'
import type { useForms } from '@/forms/entry'
import type { useGroups } from '@/groups'
import type { useOffline, useOfflineForms, useOfflineQueue } from '@/offline'
import { isKioskAccount, type useAccounts, type useAuth, type useUser } from '@/session'
import type { useSettings } from '@/settings'

/**
 * Takes the type from what the hook returns, so a member renamed there fails to compile here.
 */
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
  readonly queue: From<typeof useOfflineQueue, 'unsent'>
  readonly settings: From<typeof useSettings, 'setMultipleSettings' | 'setSetting' | 'settings'>
  readonly user: From<typeof useUser, 'setFavoriteDashboards' | 'getRole'>
}

/**
 * Whether a coach's device is in the hands of the team, also while its session has ended. An athlete's own never is.
 */
export function isKiosk({ accounts, settings, user }: Pick<KioskParts, 'accounts' | 'settings' | 'user'>) {
  // Until the account's settings are initialised, kioskMode isn't consulted and the saved account
  // decides; with no account the answer is false. Afterwards kioskMode counts only for a coach, so
  // an athlete gets false even when it is on.
  const { initialised, kioskMode } = settings.settings.account
  if (initialised) return kioskMode && user.getRole() === 'coach'
  return accounts.currentAccount !== null && isKioskAccount(accounts.currentAccount.id)
}
