/**
 * What an open form asks of rooms that are still to be built, in the words that those will use. Until then there is no
 * offline copy, no group, no kiosk and no dashboard. A room that has its part takes it from here.
 */
import type { DatabaseRecord, EventJSON, GroupAthlete, UserRecord } from '@/api'
import type { EntryToQueue, EventRecord } from '@/forms/engine'
import type { OfflineQueueEntry } from '@/storage'

import type { FormCategoryGroup } from './lists'

export interface OfflineForms {
  offlineEventForms: readonly FormCategoryGroup[]
  /** The schema as JSON text. */
  getOfflineForm: (formId: number) => { schema: string } | null
  getDatabaseRecordById: (databaseId: number, recordId: number) => DatabaseRecord | undefined
  getQueueItemFromId: (id: number) => (OfflineQueueEntry & { embeddedEventIds?: number[] }) | undefined
  formatOfflineQueueEntryAsEvent: {
    (entry: OfflineQueueEntry, asValues: true, withQueueId: boolean): EventRecord | undefined
    (entry: OfflineQueueEntry, asValues: false, withQueueId: boolean): EventJSON | undefined
  }
  saveEntryToQueue: (entry: EntryToQueue) => { id: number }
  getAthleteFromOfflineGroup: (userId: number) => UserRecord | null
  getAthletesFromOfflineGroup: (userIds: readonly number[]) => UserRecord[] | null
}

export const NO_OFFLINE_FORMS: OfflineForms = {
  offlineEventForms: [],
  getOfflineForm: () => null,
  getDatabaseRecordById: () => undefined,
  getQueueItemFromId: () => undefined,
  formatOfflineQueueEntryAsEvent: () => undefined,
  saveEntryToQueue: () => {
    throw new Error('There is no queue for entries without a connection')
  },
  getAthleteFromOfflineGroup: () => null,
  getAthletesFromOfflineGroup: () => null,
}

export const useOfflineForms = () => NO_OFFLINE_FORMS

interface Groups {
  athletesInCurrentGroup: readonly GroupAthlete[]
}

const NO_GROUPS: Groups = { athletesInCurrentGroup: [] }

export const useGroups = () => NO_GROUPS

interface KioskMode {
  isExpectedEntriesEnabled: boolean
  expectedEntriesData: readonly { formId: number; users: readonly { id: number; completed: number }[] }[]
  fetchExpectedEntriesOfUserForForm: (userId: number, formId: number) => Promise<void>
}

const NO_KIOSK: KioskMode = {
  isExpectedEntriesEnabled: false,
  expectedEntriesData: [],
  fetchExpectedEntriesOfUserForForm: () => Promise.resolve(),
}

export const useKioskMode = () => NO_KIOSK

interface Dashboards {
  getDashboardById: (id: number | string) => { id: number; name: string } | undefined
}

const NO_DASHBOARDS: Dashboards = { getDashboardById: () => undefined }

export const useDashboards = () => NO_DASHBOARDS

interface Uploads {
  cancelAllUploads: () => void
}

const NO_UPLOADS: Uploads = { cancelAllUploads: () => {} }

export const useUploads = () => NO_UPLOADS
