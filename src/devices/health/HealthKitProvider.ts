import { useForms } from '@/forms/entry'
import { useOffline } from '@/offline'
import { useAccounts, useAuth, useUser } from '@/session'
import { useSettings } from '@/settings'
import { createHolder } from '@/state'
import { useSecureStorage } from '@/storage'

import { createHealthKit, type HealthKit } from './createHealthKit'

/** Nothing can be read, and nothing is synced. */
const none: HealthKit = {
  hasHealthKitAccess: false,
  enabledForms: [],
  availableHealthKitForms: [],
  lastSyncTime: undefined,
  errors: [],
  isSyncing: false,
  syncEventsCompleted: 0,
  syncEventsTotal: { current: 0 },
  initializeHealthKit: async () => false,
  setEnabledForms: () => {},
  switchForm: async () => false,
  switchAllForms: async () => false,
  syncAll: async () => {},
}

const [Provider, useHolding] = createHolder({
  outside: { healthKit: none, start: () => () => {} },
  useParts: () => ({
    accounts: useAccounts(),
    auth: useAuth(),
    forms: useForms(),
    offline: useOffline(),
    settings: useSettings(),
    storage: useSecureStorage(),
    user: useUser(),
  }),
  create: createHealthKit,
  start: ({ start }) => start(),
})

export const HealthKitProvider = Provider

export const useHealthKit = () => useHolding().healthKit
