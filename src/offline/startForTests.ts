import type { LoginResult } from '@/api'
import { SettingsStore } from '@/settings/SettingsStore'
import { accountStorage, CurrentStorage } from '@/storage'

import { createOffline } from './createOffline'

/** The app starts on a device that keeps what it has, with somebody signed in. */
export function startOffline(login: LoginResult, accountId = 1) {
  const current = new CurrentStorage()
  const settings = new SettingsStore(() => [])
  current.setOpenSettings(settings)
  const { start, ...stores } = createOffline(current)
  stores.offline.setUser(login)
  stores.offline.setSession({
    isAuthed: true,
    timezoneOffset: 0,
    learnOffset: () => Promise.resolve(undefined),
    setIsAuthed: () => {},
  })
  // So the site itself tells whether there is a connection.
  stores.offline.setIsAuthedOffline(true)
  const end = start()
  settings.openAccount(accountStorage(accountId))
  const stop = () => {
    end()
    // What is still to be written gets to the device.
    settings.openAccount(null)
  }
  return { ...stores, settings, stop, storage: current }
}

/** For what real requests lead to. */
export async function until(holds: () => unknown) {
  const begin = Date.now()
  while (!holds()) {
    if (Date.now() - begin > 15_000) throw new Error(`Never came: ${String(holds)}`)
    await new Promise((resolve) => setTimeout(resolve, 5))
  }
}
