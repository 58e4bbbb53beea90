import type { LoginResult } from '@/api'
import { SettingsStore } from '@/settings/SettingsStore'
import { accountStorage, CurrentStorage } from '@/storage'

import { OfflineForms } from './copies/OfflineForms'
import { OfflineStore } from './OfflineStore'
import { EntryQueue } from './queue/EntryQueue'
import { QueueSync } from './queue/QueueSync'

/** The app starts on a device that keeps what it has, with somebody signed in. */
export function startOffline(login: LoginResult, accountId = 1) {
  const current = new CurrentStorage()
  const settings = new SettingsStore(() => [])
  current.setOpenSettings(settings)
  const offline = new OfflineStore(current)
  const forms = new OfflineForms(current, offline)
  const queue = new EntryQueue(current)
  const sync = new QueueSync(queue, offline, forms)
  offline.setUser(login)
  offline.setSession({ isAuthed: true, timezoneOffset: 0, setIsAuthed: () => {} })
  // So the site itself tells whether there is a connection.
  offline.setIsAuthedOffline(true)
  const stops = [offline.start(), queue.start(), sync.start(), forms.start(() => !sync.isRunning)]
  settings.openAccount(accountStorage(accountId))
  const stop = () => {
    stops.forEach((end) => end())
    // What is still to be written gets to the device.
    settings.openAccount(null)
  }
  return { offline, forms, queue, settings, sync, stop }
}

/** For what real requests lead to. */
export async function until(holds: () => unknown) {
  const begin = Date.now()
  while (!holds()) {
    if (Date.now() - begin > 4000) throw new Error(`Never came: ${String(holds)}`)
    await new Promise((resolve) => setTimeout(resolve, 5))
  }
}
