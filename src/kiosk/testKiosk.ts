/*
 * Starts a `KioskModeStore` for a test, with a real `SettingsStore` already in kiosk mode and
 * simple doubles of the other parts.
 */
import { observable } from 'mobx'

import { SettingsStore } from '@/settings/SettingsStore'
import { accountStorage, type SavedAccount } from '@/storage'

import { KioskModeStore } from './KioskModeStore'
import type { KioskParts } from './KioskParts'

const account: SavedAccount = {
  active: true,
  id: 7,
  type: 'pinLogin',
  url: 'https://demo.example.com/northside',
  username: 'anna',
}

/**
 * Answers false to each attempt to sign in or check biometrics, unless a test gives its own
 * `auth`.
 */
const refused = async () => false as const

/** A coach's device in the hands of the team. What a test gives takes the place of its parts. */
export function startKiosk(given: Partial<KioskParts> = {}) {
  const settings = new SettingsStore(() => [])
  settings.openAccount(accountStorage(account.id))
  settings.setSetting('kioskMode', true)
  // What is given replaces a whole part: a test that gives `auth` has to bring all of its fields,
  // as none of these are kept.
  const parts = {
    accounts: observable({ currentAccount: account }),
    auth: {
      biometricsCheck: refused,
      fetchApplicationDetails: async () => null,
      loginActions: null,
      persistentLogin: refused,
    },
    settings,
    user: { userTypeCheck: () => 'coach' as const },
    ...given,
  }
  // Comes after the settings are opened and switched to the kiosk, so that the store starts as
  // one.
  const kiosk = new KioskModeStore(parts)
  return { ...parts, kiosk, stop: kiosk.start() }
}
