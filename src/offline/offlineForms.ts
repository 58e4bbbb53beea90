import type { DatabaseRecord, EventJSON, UserRecord } from '@/api'
import type { EntryToQueue, EventRecord, FormCategoryGroup } from '@/forms/engine'
import type { OfflineQueueEntry } from '@/storage'

/** What the device keeps of forms and entries for working without a connection. Still to be built: it keeps nothing. */
export interface OfflineForms {
  offlineEventForms: readonly FormCategoryGroup[]
  /** The schema as JSON text. */
  getOfflineForm: (formId: number) => { schema: string } | null
  isFormDownloaded: (formId: number) => boolean
  /** Whether it could be downloaded shows in what is kept. */
  saveOfflineFormData: (formId: number) => Promise<void>
  getDatabaseRecordById: (databaseId: number, recordId: number) => DatabaseRecord | undefined
  /** The pair of a copy on this device, for a file of a database's record. */
  fetchFileFromCachedFiles: (pair: string) => string | undefined
  getQueueItemFromId: (id: number) => (OfflineQueueEntry & { embeddedEventIds?: number[] }) | undefined
  formatOfflineQueueEntryAsEvent: {
    (entry: OfflineQueueEntry, asValues: true, withQueueId: boolean): EventRecord | undefined
    (entry: OfflineQueueEntry, asValues: false, withQueueId: boolean): EventJSON | undefined
  }
  saveEntryToQueue: (entry: EntryToQueue) => { id: number }
  /** Those that wait to be sent. */
  getEntriesToSync: () => readonly OfflineQueueEntry[]
  getAthleteFromOfflineGroup: (userId: number) => UserRecord | null
  getAthletesFromOfflineGroup: (userIds: readonly number[]) => UserRecord[] | null
}

export const NO_OFFLINE_FORMS: OfflineForms = {
  offlineEventForms: [],
  getOfflineForm: () => null,
  isFormDownloaded: () => false,
  saveOfflineFormData: () => Promise.resolve(),
  getDatabaseRecordById: () => undefined,
  fetchFileFromCachedFiles: () => undefined,
  getQueueItemFromId: () => undefined,
  formatOfflineQueueEntryAsEvent: () => undefined,
  saveEntryToQueue: () => {
    throw new Error('There is no queue for entries without a connection')
  },
  getEntriesToSync: () => [],
  getAthleteFromOfflineGroup: () => null,
  getAthletesFromOfflineGroup: () => null,
}

export const useOfflineForms = () => NO_OFFLINE_FORMS
