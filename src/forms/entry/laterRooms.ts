/**
 * What an open form asks of rooms that are still to be built, in the words that those will use. Until then there is no
 * offline copy, no group, no kiosk, no dashboard and no measuring device. A room that has its part takes it from here.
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

interface BleManager {
  readonly bleManagerIsStarted: boolean
  readonly bleManagerStatus: BleManagerState | null
  /** The latest reading of each kind, by the name that a form gives it. */
  readonly fieldOutput: Readonly<Record<string, string>>
  clearFieldOutput(): void
  scanForDevices(): Promise<void>
  stopScan(): Promise<void>
  getConnectedDevicesByType(names: readonly string[]): readonly BleDevice[]
  getKnownDevicesByType(names: readonly string[]): readonly BleDevice[]
  /** The names under which the devices announce themselves that give such a reading. */
  getDeviceName(reading: string): { deviceName: readonly string[] | null }
}

interface BleDevice {
  id: string
  name: string
}

export const BleManagerState = { IDLE: 0, SCANNING: 1, PERMISSION_DENIED: 2, OFF: 3, STOPPED: 4 } as const
export type BleManagerState = (typeof BleManagerState)[keyof typeof BleManagerState]

const NO_DEVICES: BleManager = {
  bleManagerIsStarted: false,
  bleManagerStatus: null,
  fieldOutput: {},
  clearFieldOutput: () => {},
  scanForDevices: () => Promise.resolve(),
  stopScan: () => Promise.resolve(),
  getConnectedDevicesByType: () => [],
  getKnownDevicesByType: () => [],
  getDeviceName: () => ({ deviceName: null }),
}

export const useBleManager = () => NO_DEVICES
