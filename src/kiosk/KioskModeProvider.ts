import { useAccounts, useAuth, useUser } from '@/session'
import { useSettings } from '@/settings'
import { createHolder } from '@/state'

import { KioskModeStore } from './KioskModeStore'
import type { KioskParts } from './KioskParts'

type KioskMode = Pick<KioskModeStore, keyof KioskModeStore>

const nothing = async () => {}

const NO_KIOSK: KioskMode = {
  migrationData: null,
  expectedEntriesData: [],
  isExpectedEntriesEnabled: false,
  disableKioskMode() {},
  secureNavigation: (_navigation, step) => step(),
  fetchExpectedEntriesOfUserForForm: nothing,
  setMigrationData() {},
  handleKioskMigration: nothing,
  handleAthleteMigrationLogin: async () => false,
  handleAthleteMigration: nothing,
  start: () => () => {},
}

export const [KioskModeProvider, useKioskMode] = createHolder({
  outside: NO_KIOSK,
  useParts: (): KioskParts => ({
    accounts: useAccounts(),
    auth: useAuth(),
    settings: useSettings(),
    user: useUser(),
  }),
  create: (parts) => new KioskModeStore(parts),
  start: (store) => store.start(),
})
