/*
 * Gives a test a running `KioskModeStore` around a real `SettingsStore` and doubles of the other
 * parts. The API gets its server, site and app id first, then the account's settings are opened
 * and put into kiosk mode, and the store is built and started last. The test gets the same parts
 * that the store works with, so it can change one and see how the store responds.
 */
import { observable } from 'mobx'

import { kelvoraAPI } from '@/api'
import { SettingsStore } from '@/settings/SettingsStore'
import { accountStorage, type SavedAccount } from '@/storage'

import { KioskModeStore } from './KioskModeStore'
import type { KioskParts } from './KioskParts'

/**
 * Its id also picks the storage of the settings, which stays that of account 7 when a test gives
 * another current account.
 */
const account: SavedAccount = {
  active: true,
  id: 7,
  type: 'pinLogin',
  url: 'https://demo.example.com/northside',
  username: 'anna',
}

/**
 * Stands for each sign-in, PIN or request that isn't granted unless a test says so.
 */
const refused = async () => false as const

/**
 * A part may be given in pieces: `{ auth: { isAuthed: false } }` changes that one field and keeps
 * the other defaults of `auth`.
 */
type Given = { [Name in keyof KioskParts]?: Partial<KioskParts[Name]> }

/** A coach's device in the hands of the team. What a test gives takes the place of its parts. */
export function startKiosk(given: Given = {}) {
  kelvoraAPI.setServer('demo.example.com')
  kelvoraAPI.setSite('northside')
  kelvoraAPI.setAppId('app')
  const settings = new SettingsStore(() => [])
  settings.openAccount(accountStorage(account.id))
  // Written before the store starts, so that the store finds the kiosk switched on.
  settings.setSetting('kioskMode', true)
  // What is given is spread last in each part and so wins over the default. With `deep: false`
  // MobX tracks that a field is replaced, but leaves the value in it as it is, so changes inside
  // an account or a list go unnoticed. `satisfies` checks the parts against `KioskParts` and keeps
  // their narrower types for the tests.
  const parts = {
    accounts: observable({ currentAccount: account, guardWith() {}, ...given.accounts }, {}, { deep: false }),
    auth: observable(
      {
        biometricsCheck: refused,
        fetchApplicationDetails: async () => null,
        isAuthed: true,
        isSignedIn: true,
        loginActions: null,
        persistentLogin: refused,
        requireSignIn: async () => 'LastLogin' as const,
        setupPinLogin: refused,
        ...given.auth,
      },
      {},
      { deep: false },
    ),
    forms: { allEventForms: [], eventFailure: null, fetchForms() {}, isEventRefreshing: false, ...given.forms },
    groups: observable({ athletesInCurrentGroup: null, ...given.groups }, {}, { deep: false }),
    measuring: { addKnownDevice() {}, initBleManager: async () => {}, ...given.measuring },
    offline: observable(
      { isOfflineMode: false, whileOnline: <Answer>(answer: Promise<Answer>) => answer, ...given.offline },
      {},
      { deep: false },
    ),
    offlineForms: { isFormDownloaded: () => false, saveOfflineFormData: async () => {}, ...given.offlineForms },
    queue: observable({ unsent: [], ...given.queue }, {}, { deep: false }),
    settings,
    user: { setFavoriteDashboards: refused, getRole: () => 'coach' as const, ...given.user },
  } satisfies KioskParts
  const kiosk = new KioskModeStore(parts)
  // `stop` is what `start` returned, for the test to call when it is done.
  return { ...parts, kiosk, stop: kiosk.start() }
}
