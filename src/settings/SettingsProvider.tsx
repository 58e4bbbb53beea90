/*
 * Creates one `SettingsStore` for the provider's lifetime and hands it to the screens by context.
 * Effects register it with the storage and let it follow the current account, so the first render
 * still shows the default account settings.
 */
import { reaction } from 'mobx'
import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react'

import { useSecureStorage } from '@/storage'

import { DEFAULT_ACCOUNT_SETTINGS, DEFAULT_APP_SETTINGS } from './defaults'
import { SettingsStore } from './SettingsStore'
import { useWidgets } from './widgets'

type Settings = Pick<SettingsStore, 'settings' | 'setSetting' | 'setMultipleSettings'>

const SettingsContext = createContext<Settings>({
  settings: { app: DEFAULT_APP_SETTINGS, account: DEFAULT_ACCOUNT_SETTINGS },
  setSetting: () => false,
  setMultipleSettings: () => false,
})

export const useSettings = () => useContext(SettingsContext)

export const SettingsProvider = ({ children }: PropsWithChildren) => {
  const current = useSecureStorage()
  const { getDefaultWidgets } = useWidgets()
  // Built in the initialiser, as the constructor reads and writes the device's settings, which
  // must not happen on each render.
  const [store] = useState(() => new SettingsStore(getDefaultWidgets))
  useEffect(() => current.setOpenSettings(store), [current, store])
  // The effect returns the reaction's disposer, so an unmounted provider stops opening accounts.
  useEffect(
    () =>
      reaction(
        () => current.storage,
        (storage) => store.openAccount(storage),
        { fireImmediately: true },
      ),
    [current, store],
  )
  return <SettingsContext value={store}>{children}</SettingsContext>
}
