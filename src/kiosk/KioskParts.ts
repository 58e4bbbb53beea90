import type { useAccounts, useAuth, useUser } from '@/session'
import type { useSettings } from '@/settings'

/** What kiosk mode works on. */
export interface KioskParts {
  readonly accounts: Pick<ReturnType<typeof useAccounts>, 'currentAccount'>
  readonly auth: Pick<
    ReturnType<typeof useAuth>,
    'biometricsCheck' | 'fetchApplicationDetails' | 'loginActions' | 'persistentLogin'
  >
  readonly settings: Pick<ReturnType<typeof useSettings>, 'setSetting' | 'settings'>
  readonly user: Pick<ReturnType<typeof useUser>, 'userTypeCheck'>
}
