import { readAthleteHandover } from '@/session'
import type { EncryptedPayload } from '@/storage'

import type { KioskParts } from '../KioskParts'

/**
 * Sets this app up as its user had the former one. They are signed in already, and at work while their forms arrive.
 * The site's colours come with every sign-in.
 */
export async function takeOverAthlete(parts: KioskParts, handover: EncryptedPayload, pin: string) {
  const { accounts, auth, offlineForms, settings, user } = parts
  const account = accounts.currentAccount
  if (!account) return
  const { pin: formerPin, settings: former = {} } = await readAthleteHandover(handover, pin)
  const isWanted = () => accounts.currentAccount?.id === account.id
  if (!isWanted()) return

  if (former.biometricLoginEnabled) accounts.guardWith('biometricLogin', account)
  else if (formerPin) await auth.setupPinLogin(account, formerPin)
  if (!isWanted()) return

  const { calendarSortChronological, healthKitEnabledForms, offlineMobileDataEnabled } = former
  settings.setMultipleSettings({
    account: {
      lastHealthKitSyncTime: undefined,
      ...(healthKitEnabledForms && { healthKitEnabledForms }),
      ...(typeof offlineMobileDataEnabled === 'boolean' && { offlineMobileDataDisabled: !offlineMobileDataEnabled }),
    },
    app: typeof calendarSortChronological === 'boolean' ? { calendarSortChronological } : {},
  })
  if (former.favoriteDashboards?.length) void user.setFavoriteDashboards(former.favoriteDashboards)
  for (const formId of former.offlineFormIds ?? []) {
    if (isWanted() && !offlineForms.isFormDownloaded(formId)) await offlineForms.saveOfflineFormData(formId)
  }
}
