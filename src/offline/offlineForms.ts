import type { DatabaseRecord, UserRecord } from '@/api'
import type { FormCategoryGroup, FormSummary } from '@/forms/engine'

/** What the device keeps of forms for working without a connection. Still to be built: it keeps nothing. */
export interface OfflineForms {
  offlineEventForms: readonly FormCategoryGroup[]
  /** The user's favourites, in their order. */
  offlineFavoriteEvents: readonly FormSummary[]
  /** The forms of kiosk mode, in their order; null while it is off or has none. */
  offlineKioskEvents: readonly FormSummary[] | null
  /** The schema as JSON text. */
  getOfflineForm: (formId: number) => { schema: string } | null
  isFormDownloaded: (formId: number) => boolean
  /** Whether it could be downloaded shows in what is kept. */
  saveOfflineFormData: (formId: number) => Promise<void>
  getDatabaseRecordById: (databaseId: number, recordId: number) => DatabaseRecord | undefined
  /** The pair of a copy on this device, for a file of a database's record. */
  fetchFileFromCachedFiles: (pair: string) => string | undefined
  getAthleteFromOfflineGroup: (userId: number) => UserRecord | null
  getAthletesFromOfflineGroup: (userIds: readonly number[]) => UserRecord[] | null
}

export const NO_OFFLINE_FORMS: OfflineForms = {
  offlineEventForms: [],
  offlineFavoriteEvents: [],
  offlineKioskEvents: null,
  getOfflineForm: () => null,
  isFormDownloaded: () => false,
  saveOfflineFormData: () => Promise.resolve(),
  getDatabaseRecordById: () => undefined,
  fetchFileFromCachedFiles: () => undefined,
  getAthleteFromOfflineGroup: () => null,
  getAthletesFromOfflineGroup: () => null,
}

export const useOfflineForms = () => NO_OFFLINE_FORMS
