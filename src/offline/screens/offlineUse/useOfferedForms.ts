import type { FormSummary } from '@/forms/engine'
import { useForms } from '@/forms/entry'
import { useUser } from '@/session'
import { useSettings } from '@/settings'

import { useOffline, useOfflineForms } from '../../OfflineProvider'

/** "Set 10" comes after "Set 9". */
const { compare } = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' })
const sortForms = (first: FormSummary, second: FormSummary) => compare(first.displayName, second.displayName)

/** The user's forms, those on the device apart from those that can be downloaded. */
export function useOfferedForms() {
  const [{ allEventForms }, offline, offlineForms] = [useForms(), useOffline(), useOfflineForms()]
  const user = useUser()
  if (!user.hasPermission('Enter Data')) return { downloaded: [], available: [] }
  const known = offline.isOfflineMode ? offlineForms.allOfflineEventForms : allEventForms
  const forms = known.filter(({ isReadOnly }) => !isReadOnly).toSorted(sortForms)
  return {
    downloaded: forms.filter(({ id }) => offlineForms.isFormDownloaded(id)),
    available: offline.isOfflineMode ? [] : forms.filter(({ id }) => !offlineForms.isFormDownloaded(id)),
  }
}

/** Whether anything can be downloaded now. */
export function useCanDownload() {
  const [offline, offlineForms, { settings }] = [useOffline(), useOfflineForms(), useSettings()]
  const isAffordable = !offline.isUsingMobileData || !settings.account.offlineMobileDataDisabled
  return offline.isOnline && isAffordable && !offlineForms.isOfflineFormLoading()
}
