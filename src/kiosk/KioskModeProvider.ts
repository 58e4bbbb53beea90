/*
 * Gives the screens one KioskModeStore, built from the hooks of the session, settings, groups,
 * forms, devices and offline modules. The holder starts the store through start(), and NO_KIOSK
 * stands in for it outside the provider.
 */
import { useBleManager } from '@/devices'
import { useForms } from '@/forms/entry'
import { useGroups } from '@/groups'
import { useOffline, useOfflineForms, useOfflineQueue } from '@/offline'
import { useAccounts, useAuth, useUser } from '@/session'
import { useSettings } from '@/settings'
import { createHolder } from '@/state'

import { KioskModeStore } from './KioskModeStore'
import type { KioskParts } from './KioskParts'

/**
 * Picking the public members leaves out the store's private fields, which a plain object like
 * NO_KIOSK could not supply. Starting is left to the holder.
 */
type KioskMode = Pick<KioskModeStore, Exclude<keyof KioskModeStore, 'start'>>

const nothing = async () => {}

const NO_KIOSK: KioskMode = {
  migrationData: null,
  expectedEntriesData: null,
  isKiosk: false,
  isUnguarded: false,
  // Without a kiosk there is nothing to guard, so the step is taken at once, as the store does.
  secureNavigation: (_navigation, step) => step(),
  fetchExpectedEntries: nothing,
  fetchExpectedEntriesOfUserForForm: nothing,
  setExpectedEntriesRule: nothing,
  removeExpectedEntriesRule: nothing,
  clearAllExpectedEntryRules: nothing,
  setMigrationData: nothing,
  handleKioskMigration: nothing,
  handleAthleteMigrationLogin: async () => false,
  handleAthleteMigration: nothing,
}

export const [KioskModeProvider, useKioskMode] = createHolder({
  outside: NO_KIOSK,
  useParts: (): KioskParts => ({
    accounts: useAccounts(),
    auth: useAuth(),
    forms: useForms(),
    groups: useGroups(),
    measuring: useBleManager(),
    offline: useOffline(),
    offlineForms: useOfflineForms(),
    queue: useOfflineQueue(),
    settings: useSettings(),
    user: useUser(),
  }),
  create: (parts) => new KioskModeStore(parts),
  start: (store) => store.start(),
})
