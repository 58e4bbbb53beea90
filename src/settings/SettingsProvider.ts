/*
 * Shares one `SettingsStore` with the screens and has it open whichever account's store is
 * current. Outside the provider, readers get the defaults.
 */
import { reaction } from 'mobx'

import { createHolder } from '@/state'
import { useSecureStorage } from '@/storage'

import { DEFAULT_ACCOUNT_SETTINGS, DEFAULT_APP_SETTINGS } from './defaults'
import { SettingsStore } from './SettingsStore'
import { useWidgets } from './widgets'

type Settings = Pick<SettingsStore, 'settings' | 'setSetting' | 'setMultipleSettings'>

const defaults: Settings = {
  settings: { app: DEFAULT_APP_SETTINGS, account: DEFAULT_ACCOUNT_SETTINGS },
  // False means here, as in the store, that the device hasn't kept the change.
  setSetting: () => false,
  setMultipleSettings: () => false,
}

export const [SettingsProvider, useSettings] = createHolder({
  outside: defaults,
  useParts: () => ({ current: useSecureStorage(), getDefaultWidgets: useWidgets().getDefaultWidgets }),
  create: ({ getDefaultWidgets }) => new SettingsStore(getDefaultWidgets),
  start: (store, { current }) => {
    current.setOpenSettings(store)
    // Firing at once opens a store that was current before the reaction began; later ones follow
    // as they change.
    return reaction(
      () => current.storage,
      (storage) => store.openAccount(storage),
      { fireImmediately: true },
    )
  },
})
