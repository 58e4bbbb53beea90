import { createHolder } from '@/state'
import { CurrentStorage, useSecureStorage } from '@/storage'

import { OfflineForms } from './copies/OfflineForms'
import { OfflineStore } from './OfflineStore'
import { EntryQueue } from './queue/EntryQueue'
import { QueueSync } from './queue/QueueSync'

function createOffline(current: CurrentStorage) {
  const offline = new OfflineStore(current)
  const forms = new OfflineForms(current, offline)
  const queue = new EntryQueue(current)
  const sync = new QueueSync(queue, offline, forms)
  return { offline, forms, queue, sync }
}

const [OfflineProvider, useOfflineHolding] = createHolder({
  outside: createOffline(new CurrentStorage()),
  useParts: useSecureStorage,
  create: createOffline,
  start: ({ offline, forms, queue, sync }) => {
    // What people have entered goes before what the device keeps for them.
    const stops = [offline.start(), queue.start(), sync.start(), forms.start(() => !sync.isRunning)]
    return () => stops.forEach((stop) => stop())
  },
})

export { OfflineProvider }

/** Whether there is a connection, and what the device knows of the user for working without one. */
export const useOffline = () => useOfflineHolding().offline

/** The forms that the device keeps for working without a connection. */
export const useOfflineForms = () => useOfflineHolding().forms

/** The entries that wait for the server. */
export const useOfflineQueue = () => useOfflineHolding().queue
