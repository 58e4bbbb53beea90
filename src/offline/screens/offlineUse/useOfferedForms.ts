import { type FormSummary, isForEntry, sortStrings } from '@/forms/engine'
import { useFormsOnHand } from '@/forms/entry'
import { maySee, useUser } from '@/session'

import { useOffline, useOfflineForms } from '../../OfflineProvider'

const sortForms = (first: FormSummary, second: FormSummary) => sortStrings(first.displayName, second.displayName)

/** The user's forms, those on the device apart from those that can be downloaded. */
export function useOfferedForms() {
  const [{ all, areCopies }, offlineForms, user] = [useFormsOnHand(), useOfflineForms(), useUser()]
  if (!maySee(user, 'dataEntry')) return { downloaded: [], available: [], areSomeMissing: false }
  const forms = all.filter(({ isReadOnly }) => !isReadOnly).toSorted(sortForms)
  return {
    downloaded: forms.filter(({ id }) => offlineForms.isFormDownloaded(id)),
    available: areCopies ? [] : forms.filter((form) => isForEntry(form) && !offlineForms.isFormDownloaded(form.id)),
    /** Only the server knows which others there are. */
    areSomeMissing: areCopies,
  }
}

/** Whether anything can be downloaded now. */
export function useCanDownload() {
  const [{ mayDownload }, offlineForms] = [useOffline(), useOfflineForms()]
  return mayDownload && !offlineForms.isOfflineFormLoading()
}
