import type { FormCategoryGroup } from '@/forms/engine'
import { useOffline, useOfflineForms } from '@/offline'

import { useForms } from './FormsProvider'

const NO_GROUPS: readonly FormCategoryGroup[] = []

/** The forms to choose from: the server's list, or what the device keeps until that is there. */
export function useFormsOnHand() {
  const [forms, { isOfflineMode }, copies] = [useForms(), useOffline(), useOfflineForms()]
  const areCopies = isOfflineMode || !forms.areEventFormsKnown
  return {
    areCopies,
    all: areCopies ? copies.allOfflineEventForms : forms.allEventForms,
    /** By category, those that can be filled in by hand. */
    groups: (areCopies ? copies.offlineEventForms : forms.eventForms) ?? NO_GROUPS,
    /** Why the server's list isn't there; nothing while it can't be asked. */
    failure: isOfflineMode ? null : forms.eventFailure,
  }
}
